import { useMutation, useQueryClient } from '@tanstack/react-query'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { TaskStatus, TaskWorkflow } from '~/shared/flow/tasks/projectTask'
import { taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { prefixOf } from './projects'

type Step =
  | { kind: 'create'; name: string }
  | { kind: 'update'; id: string; values: { name?: string; prefix?: string | null } }
  | { kind: 'duplicate'; id: string; name: string }
  | { kind: 'delete'; id: string }
  | { kind: 'addStatus'; workflow: TaskWorkflow; status: TaskStatus; after?: string }
  | { kind: 'updateStatus'; status: TaskStatus }
  | { kind: 'deleteStatus'; id: string; moveTo: string }

/** Every change to the workflows of a workspace. */
export function useWorkflowChanges() {
  const { t } = useTranslation('work')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async (step: Step): Promise<void> => {
      const table = backendClient.from('task_workflows')
      switch (step.kind) {
        case 'create': {
          const id = crypto.randomUUID()
          await table.insert({ id, workspace_id, name: step.name, prefix: prefixOf(step.name) }).throwOnError()
          const names = [t('common:status.todo', 'To do'), t('common:status.done', 'Done')]
          const p_statuses = names.map((name, index) => ({
            id: crypto.randomUUID(),
            name,
            color: index === 0 ? '#6b7280' : '#22c55e',
            is_done: index === 1,
          }))
          await backendClient.rpc('save_task_statuses', { p_workflow_id: id, p_statuses }).throwOnError()
          return
        }
        case 'update':
          return changeRow('task_workflows', step.id, step.values)
        case 'duplicate':
          await backendClient
            .rpc('duplicate_task_workflow', { p_workflow_id: step.id, p_name: step.name })
            .throwOnError()
          return
        case 'delete':
          return deleteRow('task_workflows', step.id)
        case 'addStatus': {
          // The others as they are now: a colleague may have changed them since this page read them.
          const workflows = await queryClient.fetchQuery({ ...taskWorkflowsQuery(workspace_id), staleTime: 0 })
          const found = workflows.find(({ id }) => id === step.workflow.id)?.statuses ?? []
          // After a lost answer it is among them already.
          const statuses = found.filter(({ id }) => id !== step.status.id)
          const place = statuses.findIndex(({ id }) => id === step.after) + 1 || statuses.length
          const p_statuses = statuses.toSpliced(place, 0, step.status)
          await backendClient.rpc('save_task_statuses', { p_workflow_id: step.workflow.id, p_statuses }).throwOnError()
          return
        }
        case 'updateStatus': {
          const { id, name, color, is_done, requires_approval, approval_roles } = step.status
          const values = { name, color, is_done, requires_approval, approval_roles }
          return changeRow('task_workflow_statuses', id, values)
        }
        case 'deleteStatus':
          await backendClient.rpc('delete_task_status', { p_status_id: step.id, p_move_to: step.moveTo }).throwOnError()
      }
    },
    onSettled: () => {
      for (const list of ['task-workflows', 'project-tasks']) void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('settings.notSaved', 'The workflow could not be changed') },
  })
}
