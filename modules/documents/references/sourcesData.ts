import { queryOptions } from '@tanstack/react-query'
import { type CitationSource, readSource } from '~/modules/documents/schema/citations/sources'
import { backendClient } from '~/packages/db/backendClient'
import { requireChanged } from '~/shared/records/requireChanged'

async function readSources(workspaceId: string, signal: AbortSignal): Promise<CitationSource[]> {
  const { data } = await backendClient
    .from('document_sources')
    .select('tag, details')
    .eq('workspace_id', workspaceId)
    .order('tag')
    .abortSignal(signal)
    .throwOnError()
  return data.map(({ tag, details }) => ({ ...readSource(details), tag }))
}

/** The sources that all documents of a workspace share. */
export const masterSourcesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['document-sources', workspaceId],
    queryFn: ({ signal }) => readSources(workspaceId, signal),
    enabled: workspaceId !== '',
  })

/** Stores a source of the shared list, in the place of the one that had the name `before`. */
export async function storeMasterSource(workspace_id: string, source: CitationSource, before?: string): Promise<void> {
  const { tag, ...details } = source
  const table = backendClient.from('document_sources')
  if (before === undefined) {
    await table.insert({ workspace_id, tag, details }).throwOnError()
    return
  }
  const { data } = await table.update({ tag, details }).match({ workspace_id, tag: before }).select('id').throwOnError()
  requireChanged(data)
}

export async function deleteMasterSource(workspace_id: string, tag: string): Promise<void> {
  const { data } = await backendClient
    .from('document_sources')
    .delete()
    .match({ workspace_id, tag })
    .select('id')
    .throwOnError()
  requireChanged(data)
}
