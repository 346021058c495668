import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The requests of which a task was made. */
export function useTaskEscalationLinks(taskId: string) {
  return useQuery({
    queryKey: ['project-requests', 'task', taskId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_request_escalation_links')
        .select(
          'id, request_id, linked_entity_type, linked_entity_id, created_at, request:hub_work_requests(id, title, request_number)',
        )
        .eq('linked_entity_type', 'task')
        .eq('linked_entity_id', taskId)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}
