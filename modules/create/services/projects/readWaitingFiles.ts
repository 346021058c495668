import { backendClient } from '~/packages/db/backendClient'
import { projectOffer } from '~/shared/editor/projects/projectOffer'

/** Makes the pages or the text of projects whose imported file nobody has opened yet, before others are to see them. */
export async function readWaitingFiles(ids: string[]): Promise<void> {
  const [designs, documents] = await Promise.all([
    backendClient
      .from('workspace_design_projects')
      .select('id')
      .in('id', ids)
      .not('content->designMetadata->pending_import', 'is', null)
      .throwOnError(),
    backendClient
      .from('workspace_document_projects')
      .select('id')
      .in('id', ids)
      .is('content_storage_key', null)
      .not('import_storage_key', 'is', null)
      .throwOnError(),
  ])
  // Whoever draws a design reads all of it.
  const draw = designs.data.length > 0 ? await projectOffer('design')?.picture?.() : undefined
  // oxlint-disable-next-line no-await-in-loop -- each may be a long file
  for (const { id } of designs.data) await draw?.(id)
  const store = documents.data.length > 0 ? await projectOffer('document')?.readWaiting?.() : undefined
  // oxlint-disable-next-line no-await-in-loop
  for (const { id } of documents.data) await store?.(id)
}
