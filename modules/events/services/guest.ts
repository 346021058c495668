import { createObservable, useObservable } from '~/shared/editor/observable'
import { localText, readJson } from '~/packages/db/textStore'

/**
 * Who looks at the pages for people outside, the same on all pages of this browser. Others who are there know it by `id`. The
 * server alone is told `key`, and by that knows again what was added here: with it others could speak for this guest.
 * `toldEvents` are those whose hosts have the address: a guest gave it to each of them, and not to all. `untoldLinks` lead to
 * those among them that will hear it once there is a connection.
 */
export type Guest = {
  id: string
  key: string
  name: string
  email?: string
  toldEvents?: string[]
  untoldLinks?: string[]
}

const storageKey = 'zorvex:guest'

function firstGuest(): Guest {
  const known = readJson<Guest>(localText.get(storageKey))
  if (known?.key) return known
  const guest = { id: crypto.randomUUID(), key: crypto.randomUUID(), name: '' }
  localText.set(storageKey, JSON.stringify(guest))
  return guest
}

const guest = createObservable<Guest | undefined>(undefined)

export function readGuest(): Guest {
  const known = guest.get() ?? firstGuest()
  guest.set(known)
  return known
}

/** What somebody says of themselves, for this and all later pages. */
export function rememberGuest(said: Partial<Omit<Guest, 'id' | 'key'>>): void {
  const next = { ...readGuest(), ...said }
  localText.set(storageKey, JSON.stringify(next))
  guest.set(next)
}

export const useGuest = (): Guest => useObservable(guest) ?? readGuest()
