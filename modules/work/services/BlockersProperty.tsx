import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { requireChanged } from '~/shared/records/requireChanged'
import { backendClient } from '~/packages/db/backendClient'
import { taskReference, type TaskWorkflow } from '~/shared/flow/tasks/projectTask'
import { isTaskDone } from '~/shared/flow/tasks/tasks'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { classes } from '~/shared/ui/classes'
import type { Option } from '~/shared/ui/options'
import { Property } from '~/shared/ui/Property'
import { RecordLink } from '~/shared/ui/RecordLink'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { searchLinkableTasks, type TaskDetails } from './taskDetailsData'
import { useOpenTask } from './useOpenTask'

type Props = { task: TaskDetails; workflows: TaskWorkflow[]; canEdit: boolean }

/** The tasks that have to be done before this one. */
export function BlockersProperty({ task, workflows, canEdit }: Props) {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const workspaceId = task.workspace_id
  const { hrefOf } = useOpenTask()
  const blocked = task.blockers.filter(
    ({ dependency_type, task: other }) => dependency_type === 'blocked_by' && !other?.deleted_at,
  )
  const value: Option[] = blocked.map(({ predecessor_id, task: other }) => ({
    value: predecessor_id,
    label: other?.title ?? t('restricted', 'Restricted task'),
    note: other ? taskReference(other, workflows) : undefined,
  }))
  const isDone = (id: string) => blocked.some(({ task: other }) => other?.id === id && isTaskDone(other))
  const save = useMutation({
    mutationFn: async (next: Option[]) => {
      const gone = blocked.filter(({ predecessor_id }) => !next.some((one) => one.value === predecessor_id))
      const added = next.filter((one) => !blocked.some(({ predecessor_id }) => predecessor_id === one.value))
      const table = () => backendClient.from('hub_task_dependencies')
      if (added.length > 0) {
        await table()
          .insert(
            added.map((one) => ({
              workspace_id: workspaceId,
              successor_id: task.id,
              predecessor_id: one.value,
              dependency_type: 'blocked_by',
            })),
          )
          .throwOnError()
      }
      const ids = gone.map(({ id }) => id)
      if (ids.length > 0) requireChanged((await table().delete().in('id', ids).select('id').throwOnError()).data)
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['task-details'] }),
    meta: { tellsFailure: true },
  })
  return (
    <Property
      label={t('blockedBy', 'Blocked by')}
      value={value}
      isLink={value.length > 0}
      show={(tasks) =>
        tasks.length > 0 && (
          <span className="grid grid-cols-[minmax(0,1fr)] gap-1">
            {tasks.map((one) => (
              <span key={one.value} className="flex min-w-0 items-baseline gap-2">
                {one.note && <span className="tnum shrink-0 text-muted-foreground">{one.note}</span>}
                {one.note ? (
                  <span className={classes('min-w-0', isDone(one.value) && 'text-subtle-foreground line-through')}>
                    <RecordLink name={one.label} href={hrefOf({ id: one.value })} hasMark={false} />
                  </span>
                ) : (
                  one.label
                )}
              </span>
            ))}
          </span>
        )
      }
      onSave={canEdit ? (next) => saveOutcome(save.mutateAsync(next)) : undefined}
      edit={(field) => (
        <RecordPicker
          {...field}
          multiple
          find={(text, signal) => searchLinkableTasks({ workspaceId, text, without: task.id, workflows, signal })}
        />
      )}
    />
  )
}
