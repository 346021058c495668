import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

function segmentsQuery(workspaceId: string) {
  return backendQuery(
    ['contact-segments', workspaceId],
    () =>
      backendClient
        .from('contact_segments')
        .select('id, name, is_dynamic, filter_criteria, contact_count')
        .eq('workspace_id', workspaceId)
        .order('name'),
    { staleTime: 60_000 },
  )
}

/** The lists of contacts that people have made, fixed ones and those that keep themselves by conditions. */
export function useContactSegments() {
  const { data: segments = [], isPending } = useQuery(segmentsQuery(useWorkspaceId()))
  return { segments, isLoading: isPending }
}
