import { getOmnarSession } from '~/packages/db/sessionStore'
import { localText, readJson } from '~/packages/db/textStore'

export type ListEntry = { label: string }

/** Signing out empties both, by how they begin. */
const sharedKey = 'recent-search:chat'
const keyOf = (userId: string | undefined) => (userId ? `${sharedKey}:${userId}` : sharedKey)

/** What a person looked for last, the latest first. A list from before it was theirs alone becomes theirs. */
export function readUserScopedList(userId = getOmnarSession()?.user_id): ListEntry[] {
  const key = keyOf(userId)
  const before = localText.get(sharedKey)
  if (userId && before !== null && localText.get(key) === null && localText.set(key, before)) {
    localText.remove(sharedKey)
  }
  const stored = readJson<Partial<ListEntry>[]>(localText.get(key))
  if (!Array.isArray(stored)) return []
  const entries = stored.flatMap((entry) => (entry?.label?.trim() ? [{ label: entry.label }] : []))
  if (entries.length < stored.length) writeUserScopedList(entries, userId)
  return entries
}

export function writeUserScopedList(entries: ListEntry[], userId = getOmnarSession()?.user_id): void {
  localText.set(keyOf(userId), JSON.stringify(entries))
}
