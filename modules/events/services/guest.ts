import { createObservable, useObservable } from '~/shared/editor/observable'
import { localText, readJson } from '~/packages/db/textStore'

/** Who looks at the pages for people outside. The id is by chance, and the same on all pages of this browser. */
export type Guest = { id: string; name: string; email?: string }

const storageKey = 'zorvex:guest'

function firstGuest(): Guest {
  const known = readJson<Guest>(localText.get(storageKey))
  if (known?.id) return known
  const guest = { id: crypto.randomUUID(), name: '' }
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
export function rememberGuest(said: Partial<Omit<Guest, 'id'>>): void {
  const next = { ...readGuest(), ...said }
  localText.set(storageKey, JSON.stringify(next))
  guest.set(next)
}

export const useGuest = (): Guest => useObservable(guest) ?? readGuest()
