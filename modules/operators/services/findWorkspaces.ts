import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'

/** Up to eight workspaces to choose from, for those who run the platform. */
export async function findWorkspaces(text: string, signal: AbortSignal): Promise<Option[]> {
  const { data } = await backendClient
    .from('workspaces')
    .select('id, name, slug')
    .is('deleted_at', null)
    .ilike('name', `%${literal(text.trim())}%`)
    .order('name')
    .limit(8)
    .abortSignal(signal)
    .throwOnError()
  return data.map(({ id, name, slug }) => ({ value: id, label: name, note: slug ?? undefined }))
}

export const workspaceNamesQuery = (ids: string[]) => ({
  ...backendQuery(['workspace-names', ids.join()], () =>
    backendClient.from('workspaces').select('id, name').in('id', ids),
  ),
  staleTime: Infinity,
})
