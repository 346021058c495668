import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'

/** Up to eight workspaces to choose from, for those who run the platform. */
export async function findWorkspaces(text: string, signal: AbortSignal): Promise<Option[]> {
  const found = backendClient.rpc('workspace_names', { p_search: literal(text.trim()) })
  const { data } = await found.abortSignal(signal).throwOnError()
  return data.map(({ id, name, slug }) => ({ value: id, label: name, note: slug ?? undefined }))
}

export const workspaceNamesQuery = (ids: string[]) =>
  backendQuery(['workspace-names', ids.join()], () => backendClient.rpc('workspace_names', { p_ids: ids }), {
    staleTime: Infinity,
  })
