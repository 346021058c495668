import { queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'

async function readFacts(workspaceId: string, today: string, signal: AbortSignal) {
  const scope = { p_workspace_id: workspaceId, p_today: today }
  const { data } = await backendClient.rpc('get_home_facts', scope, { get: true }).abortSignal(signal).throwOnError()
  return data
}

export function homeFactsQuery(workspaceId: string, today: string) {
  return queryOptions({
    queryKey: ['home-facts', workspaceId, today],
    queryFn: ({ signal, queryKey }) =>
      keepForOffline(`home-facts:${workspaceId}`, queryKey, readFacts(workspaceId, today, signal)),
    enabled: workspaceId !== '',
  })
}
