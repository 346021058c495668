import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'

/** Messages as they stood before a change. */
export type FoundStates = Json

/** Undo: puts them back there. */
export async function restoreMail(states: FoundStates): Promise<void> {
  await backendClient.rpc('restore_mail', { p_states: states }).throwOnError()
}
