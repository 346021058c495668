import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

export type HubspotPipeline = NonNullable<FunctionAnswer<'hubspot-lists'>['pipelines']>[number]

/** The ways that deals go at HubSpot, with their stages. */
export function useHubspotPipelines(isEnabled = true) {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: ['hubspot-pipelines', workspaceId],
    queryFn: () => callFunction('hubspot-lists', { workspaceId, action: 'get_pipelines' }, 'pipelines'),
    enabled: isEnabled && workspaceId !== '',
    staleTime: 300_000,
    retry: 1,
  })
}
