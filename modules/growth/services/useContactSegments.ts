import { queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

function segmentsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['contact-segments', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('contact_segments')
        .select('id, name, is_dynamic, filter_criteria, contact_count')
        .eq('workspace_id', workspaceId)
        .order('name')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })
}

/** The lists of contacts that people have made, fixed ones and those that keep themselves by conditions. */
export function useContactSegments() {
  const { data: segments = [], isPending } = useQuery(segmentsQuery(useWorkspaceId()))
  return { segments, isLoading: isPending }
}
