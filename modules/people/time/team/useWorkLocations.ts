import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

/** Where people last worked from, by their id. */
export function useWorkLocations(userIds: string[]) {
  const workspaceId = useWorkspaceId()
  const ids = [...new Set(userIds)].filter(Boolean).toSorted()
  const { data = [] } = useQuery({
    queryKey: ['work-locations', workspaceId, ids.join()],
    queryFn: async ({ signal }) => {
      const { data: rows } = await backendClient
        .from('user_work_locations')
        .select()
        .eq('workspace_id', workspaceId)
        .abortSignal(signal)
        .throwOnError()
      return rows
    },
    enabled: ids.length > 0,
    staleTime: 60_000,
  })
  return new Map(data.map((row) => [row.user_id, row]))
}
