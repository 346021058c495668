import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'

/** Messages as they stood before a change. */
export type FoundStates = Json

/** Undo: puts them back there. */
export async function restoreMail(states: FoundStates): Promise<void> {
  const all = Array.isArray(states) ? states : []
  for (let from = 0; from < all.length; from += 1000)
    // oxlint-disable-next-line no-await-in-loop -- the server is not asked for all of a large mailbox at once
    await backendClient.rpc('restore_mail', { p_states: all.slice(from, from + 1000) }).throwOnError()
}
