import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TaskDialog } from '~/modules/work/services/TaskDialog'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { isTaskDone, type Task } from '~/shared/flow/tasks/tasks'
import type { TaskChanges } from '~/shared/flow/tasks/tasksData'
import { useTaskChanges } from '~/shared/flow/tasks/useTaskChanges'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { CrmTaskCard } from './CrmTaskCard'
import { recordTasksQuery, type TaskOwner } from './recordTasksQuery'

function RecordTasks({ kind, id }: { kind: TaskOwner; id: string }) {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const { canAccess } = useModuleAccess()
  const { change } = useTaskChanges()
  const [isAdding, setAdding] = useState(false)
  const query = recordTasksQuery(useWorkspaceId(), kind, id)
  const { data: tasks = [] } = useQuery(query)

  const edit = (task: Task, values: TaskChanges) => {
    queryClient.setQueryData(query.queryKey, (before) =>
      before?.flatMap((one) => (one.id !== task.id ? one : values.deleted_at ? [] : { ...one, ...values })),
    )
    const overwrites: (keyof TaskChanges)[] = ['completed_at', 'workflow_status_id']
    change.mutate({ task, values, overwrites }, { onSettled: () => void queryClient.invalidateQueries(query) })
  }
  const canEdit = canAccess('projects', 'contribute')
  if (tasks.length === 0 && !canEdit) return null
  return (
    <SideCard
      title={t('tasks.title', 'Tasks')}
      count={tasks.filter((task) => !isTaskDone(task)).length || undefined}
      add={canEdit ? { label: t('tasks.addTask', 'Add task'), onClick: () => setAdding(true) } : undefined}
    >
      <ul className="mt-1">
        {tasks.map((task) => (
          <CrmTaskCard
            key={task.id}
            task={task}
            onToggle={
              canEdit
                ? (isDone) =>
                    edit(task, {
                      status: isDone ? 'done' : 'todo',
                      completed_at: isDone ? new Date().toISOString() : null,
                    })
                : undefined
            }
            onDelete={canEdit ? () => edit(task, { deleted_at: new Date().toISOString() }) : undefined}
          />
        ))}
      </ul>
      {isAdding && (
        <TaskDialog
          projectId={null}
          start={{ owner: { [`related_${kind}_id`]: id } }}
          onClose={() => setAdding(false)}
        />
      )}
    </SideCard>
  )
}

export const ContactTasks = ({ recordId }: PartProps) => <RecordTasks kind="contact" id={recordId} />
export const CompanyTasks = ({ recordId }: PartProps) => <RecordTasks kind="company" id={recordId} />
export const DealTasks = ({ recordId }: PartProps) => <RecordTasks kind="deal" id={recordId} />
