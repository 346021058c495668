import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Task } from '~/shared/flow/tasks/tasks'

export type TaskOwner = 'contact' | 'company' | 'deal'

/** What is to be done for a customer record: open tasks first, by the day on which they are due. */
export function recordTasksQuery(workspaceId: string, kind: TaskOwner, id: string) {
  return queryOptions({
    queryKey: ['record-tasks', workspaceId, kind, id],
    queryFn: async ({ signal }): Promise<Task[]> => {
      const { data } = await backendClient
        .from('hub_tasks')
        .select(
          'id, title, status, priority, due_date, due_time_specified, due_timezone, assigned_to, completed_at, workflow_status_id, project:projects(id, name, color)',
        )
        .eq('workspace_id', workspaceId)
        .eq(`related_${kind}_id`, id)
        .is('deleted_at', null)
        .order('completed_at', { ascending: false, nullsFirst: true })
        .order('due_date', { nullsFirst: false })
        .limit(20)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
}
