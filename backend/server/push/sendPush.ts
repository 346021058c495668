import { isPublicAddress, openPublic } from '~/backend/functions/core/fetching/openPublic'
import type { Backend } from '~/backend/server/backend'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import { pushAuthorization } from './pushKey'
import { type PushKeys, sealPush } from './sealPush'

/** What a device shows, and where a click leads. */
export type PushMessage = { title: string; body: string; tag: string; url: string }

const day = 86_400
/** Services take four kilobytes; a device shows a few lines. */
const [longestTitle, longestBody] = [120, 600]
export const shortened = ({ title, body, ...more }: PushMessage): PushMessage => ({
  ...more,
  title: title.slice(0, longestTitle),
  body: body.slice(0, longestBody),
})

/** Hands a message to the service of a browser. Answers false when nobody is subscribed there any more. */
export async function sendPush(
  backend: Backend,
  { endpoint, keys }: { endpoint: string; keys: PushKeys },
  message: PushMessage,
): Promise<boolean> {
  const text = JSON.stringify(shortened(message))
  const address = outsideAddress(endpoint)
  const headers = {
    authorization: pushAuthorization(backend, endpoint),
    'content-encoding': 'aes128gcm',
    'content-type': 'application/octet-stream',
    ttl: String(day),
  }
  const ask = { method: 'POST', headers, body: sealPush(text, keys) }
  // Anybody may name any address as that of their browser.
  const answer = await openPublic(new URL(address), ask, address === endpoint ? isPublicAddress : () => true)
  answer.resume()
  const status = answer.statusCode ?? 0
  if (status === 404 || status === 410) return false
  if (status < 200 || status >= 300) throw new Error(`The push service answered ${status}`)
  return true
}
