import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { queryInBatches } from '~/packages/db/queryInBatches'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'

/** Up to eight workspaces to choose from, for those who run the platform. */
export async function findWorkspaces(text: string, signal: AbortSignal): Promise<Option[]> {
  const found = backendClient.rpc('workspace_names', { p_search: literal(text.trim()) })
  const { data } = await found.abortSignal(signal).throwOnError()
  return data.map(({ id, name, slug }) => ({ value: id, label: name, note: slug ?? undefined }))
}

/** The names of workspaces by their ids. Whatever belongs to them is worth showing without them, too. */
export async function readWorkspaceNames(ids: (string | null)[], signal?: AbortSignal): Promise<Map<string, string>> {
  const known = ids.filter((id) => id !== null)
  const read = (p_ids: string[]) => backendClient.rpc('workspace_names', { p_ids })
  const named = await queryInBatches(known, read, { size: 1000, signal }).catch(() => undefined)
  return new Map(named?.data.map(({ id, name }) => [id, name]))
}

export const workspaceNamesQuery = (ids: string[]) =>
  backendQuery(['workspace-names', ids.join()], () => backendClient.rpc('workspace_names', { p_ids: ids }), {
    staleTime: Infinity,
  })
