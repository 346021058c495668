import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export function homeFactsQuery(workspaceId: string, today: string) {
  return queryOptions({
    queryKey: ['home-facts', workspaceId, today],
    queryFn: async ({ signal }) => {
      const scope = { p_workspace_id: workspaceId, p_today: today }
      const { data } = await backendClient.rpc('get_home_facts', scope).abortSignal(signal).throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
}
