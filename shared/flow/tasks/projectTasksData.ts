import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import type { ProjectTask, TaskWorkflow } from './projectTask'
import { withUsualNames } from './usualNames'

const columns =
  'id, workspace_id, title, description, status, priority, due_date, due_time_specified, due_timezone, start_date, end_date, assigned_to, approver_id, completed_at, project_id, workflow_id, workflow_status_id, requested_status_id, delegated_to, task_number, sort_order, tags, related_deal_id, created_at, updated_at, helpers:hub_task_assignees(user_id), groups:hub_task_groups(group_id)'

/** Where tasks are shown: a project, all that the person may see, or those that belong to customers. */
export type TaskScope = { projectId: string } | 'all' | 'customers'

export const scopeKey = (scope: TaskScope) => (typeof scope === 'string' ? scope : scope.projectId)

/** At most 5,000 tasks in the order that people gave them. */
export function projectTasksQuery(workspaceId: string, scope: TaskScope) {
  return queryOptions({
    queryKey: ['project-tasks', workspaceId, scopeKey(scope)],
    queryFn: ({ signal }): Promise<ProjectTask[]> =>
      fetchAllRows(
        () => {
          const all = backendClient.from('hub_tasks').select(columns).eq('workspace_id', workspaceId)
          const wanted =
            scope === 'all'
              ? all
              : scope === 'customers'
                ? all.or('related_contact_id.not.is.null,related_company_id.not.is.null,related_deal_id.not.is.null')
                : all.eq('project_id', scope.projectId)
          return (
            wanted
              .is('deleted_at', null)
              // Nobody has sent these yet.
              .neq('status', 'draft')
              .order('sort_order')
              .order('created_at', { ascending: false })
              .order('id')
              .abortSignal(signal)
          )
        },
        { maxRows: 5000 },
      ),
    enabled: workspaceId !== '',
  })
}

export function taskWorkflowsQuery(workspaceId: string) {
  const query = backendQuery<TaskWorkflow[]>(
    ['task-workflows', workspaceId],
    () =>
      backendClient
        .from('task_workflows')
        .select(
          'id, name, prefix, is_default, statuses:task_workflow_statuses(id, name, color, sort_order, is_done, requires_approval, approval_roles)',
        )
        .eq('workspace_id', workspaceId)
        .order('sort_order')
        .order('created_at')
        .order('sort_order', { referencedTable: 'statuses' }),
    { staleTime: 60_000 },
  )
  // Anew each time, as the reader may have changed the language.
  return { ...query, select: (workflows: TaskWorkflow[]) => withUsualNames(workflows) }
}
