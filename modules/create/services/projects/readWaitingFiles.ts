import { backendClient } from '~/packages/db/backendClient'
import { projectOffer } from './projectOffer'

/** Makes the pages of designs whose imported file nobody has opened yet, before others are to see them. */
export async function readWaitingFiles(ids: string[]): Promise<void> {
  const waiting = backendClient
    .from('workspace_design_projects')
    .select('id')
    .in('id', ids)
    .not('content->designMetadata->pending_import', 'is', null)
  const { data } = await waiting.throwOnError()
  // Whoever draws a design reads all of it.
  const draw = data.length > 0 ? await projectOffer('design')?.picture?.() : undefined
  // oxlint-disable-next-line no-await-in-loop -- each may be a long file
  for (const { id } of data) await draw?.(id)
}
