import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The goals that a project serves. */
export function useProjectKeyResultLinks(projectId: string) {
  const { data: links = [], isLoading } = useQuery({
    queryKey: ['project-kr-links', projectId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_okr_project_links')
        .select('id, key_result:hub_key_results(id, title, health, objective:hub_objectives(id, title, health))')
        .eq('project_id', projectId)
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
  return { links, isLoading }
}
