import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import type { useBotEntry } from '~/modules/work/services/taskDelegations'
import { useOpenTask } from '~/modules/work/services/useOpenTask'
import { dueOn, isTaskDone, type Task } from '~/shared/flow/tasks/tasks'
import { BlockedTag } from '~/shared/flow/tasks/BlockedTag'
import { BotTag } from '~/shared/flow/tasks/BotTag'
import { TaskCheckbox } from '~/shared/flow/tasks/TaskCheckbox'
import { useTaskChanges } from '~/shared/flow/tasks/useTaskChanges'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { classes } from '~/shared/ui/classes'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Tag } from '~/shared/ui/Tag'
import { AssigneeButton } from './AssigneeButton'
import { DueDay } from './DueDay'

type Props = {
  task: Task
  canEdit: boolean
  botEntry: ReturnType<typeof useBotEntry>
  onTick: (isDone: boolean) => void
}

export function TaskRow({ task, canEdit, botEntry, onTick }: Props) {
  const { t } = useTranslation('essentials')
  const { change, changeWithUndo } = useTaskChanges()
  const { project } = task
  const { hrefOf } = useOpenTask()
  const people = useWorkspacePeople()
  const helps = (id: string) => id !== task.assigned_to && task.helpers?.some(({ user_id }) => user_id === id)
  return (
    <li className="group/row flex items-start gap-3 border-b py-2 md:min-h-10 md:items-center md:py-1">
      <span className="flex h-7 items-center">
        <TaskCheckbox task={task} onToggle={onTick} />
      </span>
      <div className="min-w-0 flex-1 md:flex md:items-center md:gap-4">
        <div className="min-w-0 flex-1">
          <Link
            to={hrefOf(task)}
            className={classes(
              'ring-inset-focus -mx-1.5 block rounded-sm px-1.5 py-1 text-sm wrap-anywhere hover:bg-hover',
              isTaskDone(task) && 'text-subtle-foreground line-through',
            )}
          >
            {task.title}
          </Link>
        </div>
        <div className="flex min-w-0 items-center gap-4 md:contents">
          <BlockedTag task={task} />
          <BotTag task={task} />
          {task.requested_status_id && <Tag color="amber">{t('work:waits', 'Waits for approval')}</Tag>}
          {project && <span className="truncate text-xs text-subtle-foreground md:max-w-48">{project.name}</span>}
          <div className="flex md:w-32 md:justify-end">
            {!isTaskDone(task) && (
              <DueDay
                task={task}
                onChange={canEdit ? (day) => change.mutate({ task, values: dueOn(task, day) }) : undefined}
              />
            )}
          </div>
        </div>
      </div>
      <span className="flex h-7 items-center justify-end md:w-16">
        <AvatarStack people={people.filter(({ id }) => helps(id))} max={1} size={20} />
        {canEdit && (
          <AssigneeButton
            task={task}
            onChoose={(assigned_to, name) =>
              changeWithUndo(task, { assigned_to }, t('myWork.given', 'Task given to {{name}}', { name }))
            }
          />
        )}
      </span>
      <span className="opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 empty:max-md:hidden md:w-7 pointer-coarse:opacity-100">
        {canEdit && (
          <MoreMenu
            size="sm"
            name={task.title}
            entries={[
              !isTaskDone(task) && botEntry(task),
              'line',
              {
                icon: Trash2,
                label: t('myWork.delete', 'Delete task'),
                danger: true,
                onSelect: () =>
                  changeWithUndo(task, { deleted_at: new Date().toISOString() }, t('myWork.deleted', 'Task deleted')),
              },
            ]}
          />
        )}
      </span>
    </li>
  )
}
