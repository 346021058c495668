import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The requests from which the work of a project came. */
export function useProjectEscalationLinks(projectId: string | undefined) {
  const { data: links = [], ...query } = useQuery({
    queryKey: ['project-requests', projectId],
    queryFn: async ({ signal }) => {
      const request = { p_project_id: projectId ?? '' }
      return (await backendClient.rpc('project_requests', request).abortSignal(signal).throwOnError()).data
    },
    enabled: projectId !== undefined,
    retry: 1,
    staleTime: 30_000,
  })
  return { links, ...query }
}
