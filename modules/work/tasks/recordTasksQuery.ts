import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { closedTaskStatuses, type Task } from '~/shared/flow/tasks/tasks'

export type TaskOwner = 'contact' | 'company' | 'deal'

const columns =
  'id, title, status, priority, due_date, due_time_specified, due_timezone, assigned_to, completed_at, workflow_status_id, project:projects(id, name, color)'

/** What is to be done for a customer record: open tasks first, by the day on which they are due. */
export function recordTasksQuery(workspaceId: string, kind: TaskOwner, id: string) {
  return queryOptions({
    queryKey: ['record-tasks', workspaceId, kind, id],
    queryFn: async ({ signal }): Promise<Task[]> => {
      const { data } = await backendClient
        .from('hub_tasks')
        .select(columns)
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

/** What one person still has to do for customers: all of it counted, and the first tasks. */
export function myCustomerTasksQuery(workspaceId: string, userId: string) {
  return queryOptions({
    // Beside the other tasks of a person, so that a change refreshes both.
    queryKey: ['next-tasks', workspaceId, userId, 'customers'],
    queryFn: async ({ signal }): Promise<{ tasks: Task[]; count: number }> => {
      const { data, count } = await backendClient
        .rpc('my_tasks', { p_workspace_id: workspaceId }, { get: true, count: 'exact' })
        .select(columns)
        .not('status', 'in', `(${closedTaskStatuses.join()})`)
        .or('related_contact_id.not.is.null,related_company_id.not.is.null,related_deal_id.not.is.null')
        .order('due_date', { nullsFirst: false })
        .limit(8)
        .abortSignal(signal)
        .throwOnError()
      return { tasks: data, count: count ?? 0 }
    },
    enabled: workspaceId !== '' && userId !== '',
  })
}
