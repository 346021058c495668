import { localText } from '~/packages/db/textStore'

const key = 'zorvex:browser_secret'
let held = ''

/** Known to this browser and the backend: whoever agrees at an outside service has to come back to the browser they left. */
export function browserSecret(): string {
  held = localText.get(key) ?? (held || crypto.randomUUID())
  localText.set(key, held)
  return held
}
