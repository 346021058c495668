import { ArrowDown, ArrowRightLeft, ArrowUp, Plus, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  columnOfTask,
  commonStep,
  statusOfTask,
  taskColumns,
  taskPeople,
  taskReference,
  type ProjectTask,
  type TaskStatus,
  type TaskWorkflow,
} from '~/shared/flow/tasks/projectTask'
import { useTaskDue } from '~/shared/flow/tasks/useTaskDue'
import { useFormerPeople } from '~/shared/people/useFormerPeople'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Board } from '~/shared/ui/Board'
import { StatusMark } from '~/shared/flow/projects/StatusMark'
import { TaskCard } from './TaskCard'
import { useBotEntry } from './taskDelegations'
import { useProjectTaskChanges } from './useProjectTaskChanges'

type Props = {
  tasks: ProjectTask[]
  /** Where the tasks have one in common; others stand in columns by what they all know. */
  workflow?: TaskWorkflow
  workflows: TaskWorkflow[]
  hrefOf: (task: ProjectTask) => string
  canEdit: boolean
  canDelete: boolean
  /** Off where the list is sorted otherwise. */
  hasOwnOrder: boolean
  openId?: string
  chosenIds: ReadonlySet<string>
  onAdd: (title: string, status: TaskStatus) => void
}

/** Statuses that tasks of all workflows have. */
export function useCommonStatuses(): TaskStatus[] {
  const { t } = useTranslation('common')
  const status = (id: string, name: string, color: string) => ({
    id,
    name,
    color,
    sort_order: 0,
    is_done: id === 'done',
    requires_approval: false,
  })
  return [
    status('todo', t('status.todo', 'To do'), '#6b7280'),
    status('in_progress', t('status.inProgress', 'In progress'), '#3b82f6'),
    status('blocked', t('status.blocked', 'Blocked'), '#ef4444'),
    status('done', t('status.done', 'Done'), '#22c55e'),
  ]
}

type TaskStep = Partial<Pick<ProjectTask, 'status' | 'workflow_id' | 'workflow_status_id'>>

/** Nobody has begun what stands in the first status, also where tasks of all projects stand together. */
function commonStatusOf(status: TaskStatus, { statuses }: TaskWorkflow): string {
  if (status.is_done) return 'done'
  return status.id === statuses[0]?.id ? 'todo' : 'in_progress'
}

/** What to write of a task that goes into another column. What blocks it still does, until somebody says otherwise. */
export function valuesIn(status: TaskStatus, workflow: TaskWorkflow | undefined, task?: { status: string }): TaskStep {
  if (!workflow) return { status: status.id }
  const isBlocked = task?.status === 'blocked' && !status.is_done
  const common = isBlocked ? 'blocked' : commonStatusOf(status, workflow)
  return { workflow_id: workflow.id, workflow_status_id: status.id, status: common }
}

/** Says of a task that it cannot go on, or can again; in its workflow it stays where it is. */
export function blockedValues(task: ProjectTask, workflow: TaskWorkflow, isBlocked: boolean): TaskStep {
  const status = statusOfTask(task, workflow.statuses)
  return { status: isBlocked ? 'blocked' : status ? commonStatusOf(status, workflow) : 'todo' }
}

export function TaskBoard({
  tasks,
  workflow,
  workflows,
  hrefOf,
  canEdit,
  canDelete,
  hasOwnOrder,
  openId,
  chosenIds,
  onAdd,
}: Props) {
  const { t } = useTranslation('work')
  const common = useCommonStatuses()
  const dueOf = useTaskDue()
  const members = useWorkspacePeople()
  const isMember = new Set(members.map(({ id }) => id))
  const former = useFormerPeople(
    members.length > 0 && tasks.some((task) => taskPeople(task).some((id) => !isMember.has(id))),
  )
  const people = [...members, ...former]
  const { change, place, remove } = useProjectTaskChanges()
  const botEntry = useBotEntry(canEdit)
  const statuses = workflow?.statuses ?? common
  const cards = taskColumns(tasks, statuses, workflow !== undefined)
  const columnOf = (task: ProjectTask) => columnOfTask(task, statuses, workflow !== undefined)
  const stepOf = (task: ProjectTask, status: TaskStatus) =>
    workflow ? valuesIn(status, workflow, task) : commonStep(task, status.id, workflows)
  const move = (task: ProjectTask, columnId: string) => {
    const status = statuses.find(({ id }) => id === columnId)
    if (status) change.mutate({ changes: [{ id: task.id, ...stepOf(task, status) }] })
  }
  /** One place up or down among the tasks that are shown. */
  const shift = (task: ProjectTask, step: 1 | -1) => {
    const column = cards.get(columnOf(task)?.id ?? '') ?? []
    const at = column.indexOf(task)
    if (!column[at + step]) return undefined
    const [after, before] = step === 1 ? [column[at + 1], column[at + 2]] : [column[at - 2], column[at - 1]]
    return () => place.mutate({ task, values: {}, after, before })
  }
  return (
    <Board
      label={t('title', 'Tasks')}
      columns={statuses.map((status) => {
        const own = cards.get(status.id) ?? []
        return {
          id: status.id,
          name: status.name,
          mark: <StatusMark color={status.color} />,
          count: own.length,
          cards: own,
          foot: canEdit && <NewTaskLine status={status.name} onAdd={(title) => onAdd(title, status)} />,
        }
      })}
      nameOf={({ title }) => title}
      hrefOf={hrefOf}
      draw={(task): ReactNode => (
        <TaskCard task={task} reference={taskReference(task, workflows)} due={dueOf(task)} people={people} />
      )}
      placeOf={(task, column) => {
        const at = column.cards.findIndex(({ sort_order }) => (sort_order ?? Infinity) > (task.sort_order ?? Infinity))
        return at === -1 ? column.cards.length : at
      }}
      onMove={canEdit ? move : undefined}
      onPlace={
        canEdit && hasOwnOrder
          ? (task, columnId, between) => {
              const status = statuses.find(({ id }) => id === columnId)
              const isNew = status && status !== columnOf(task)
              place.mutate({ task, values: isNew ? stepOf(task, status) : {}, ...between })
            }
          : undefined
      }
      openId={openId}
      chosenIds={chosenIds}
      menuOf={
        canEdit
          ? (task) => {
              const [up, down] = hasOwnOrder ? [shift(task, -1), shift(task, 1)] : []
              return [
                up && { label: t('up', 'Move up'), icon: ArrowUp, onSelect: up },
                down && { label: t('down', 'Move down'), icon: ArrowDown, onSelect: down },
                {
                  label: t('moveTo', 'Move to'),
                  icon: ArrowRightLeft,
                  entries: statuses.map((status) => ({
                    label: status.name,
                    mark: <StatusMark color={status.color} />,
                    checked: status === columnOf(task) || undefined,
                    onSelect: () => move(task, status.id),
                  })),
                },
                workflow &&
                  task.status !== 'done' && {
                    label: t('common:status.blocked', 'Blocked'),
                    checked: task.status === 'blocked',
                    onSelect: () =>
                      change.mutate({
                        changes: [{ id: task.id, ...blockedValues(task, workflow, task.status !== 'blocked') }],
                      }),
                  },
                botEntry(task),
                'line',
                canDelete && {
                  label: t('common:delete', 'Delete'),
                  icon: Trash2,
                  danger: true,
                  onSelect: () => remove.mutate([task.id]),
                },
              ]
            }
          : undefined
      }
    />
  )
}

/** The last line of a column: Enter adds the task, and the next one can follow. */
function NewTaskLine({ status, onAdd }: { status: string; onAdd: (title: string) => void }) {
  const { t } = useTranslation('work')
  const [title, setTitle] = useState('')
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        if (title.trim()) onAdd(title.trim())
        setTitle('')
      }}
      className="flex h-8 items-center gap-1.5 rounded-md px-2 text-subtle-foreground focus-within:bg-card focus-within:shadow-xs hover:bg-hover pointer-coarse:h-11"
    >
      <Plus size={14} className="shrink-0" aria-hidden />
      <input
        value={title}
        onChange={(event) => setTitle(event.target.value)}
        aria-label={t('addTo', 'Add task to {{status}}', { status })}
        placeholder={t('add', 'Add task')}
        autoComplete="off"
        className="min-w-0 flex-1 bg-transparent text-sm text-foreground outline-none placeholder:text-subtle-foreground pointer-coarse:text-lg"
      />
    </form>
  )
}
