import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'

export type HubspotPipeline = { id: string; label: string; stages: { id: string; label: string }[] }

/** The ways that deals go at HubSpot, with their stages. */
export function useHubspotPipelines(isEnabled = true) {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: ['hubspot-pipelines', workspaceId],
    queryFn: async () => {
      const asked = { workspaceId, action: 'get_pipelines' }
      return (await callFunction<{ pipelines?: HubspotPipeline[] }>('hubspot-lists', asked)).pipelines ?? []
    },
    enabled: isEnabled && workspaceId !== '',
    staleTime: 300_000,
    retry: 1,
  })
}
