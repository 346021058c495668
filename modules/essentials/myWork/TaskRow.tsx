import { PanelRight, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useOpenTask } from '~/modules/work/services/useOpenTask'
import { dueOn, isTaskDone, type Task } from '~/shared/flow/tasks/tasks'
import { TaskCheckbox } from '~/shared/flow/tasks/TaskCheckbox'
import { useTaskChanges } from '~/shared/flow/tasks/useTaskChanges'
import { IconButton } from '~/shared/ui/IconButton'
import { Tag } from '~/shared/ui/Tag'
import { AssigneeButton } from './AssigneeButton'
import { DueDay } from './DueDay'
import { TaskTitle } from './TaskTitle'

type Props = { task: Task; canEdit: boolean; onTick: (isDone: boolean) => void }

export function TaskRow({ task, canEdit, onTick }: Props) {
  const { t } = useTranslation('essentials')
  const { change, changeWithUndo } = useTaskChanges()
  const edit = (values: Partial<Task>) => change.mutate({ task, values })
  const { project } = task
  const navigate = useNavigate()
  const { hrefOf } = useOpenTask()
  return (
    <li className="group/row flex items-start gap-3 border-b py-2 md:min-h-10 md:items-center md:py-1">
      <span className="flex h-7 items-center">
        <TaskCheckbox task={task} onToggle={onTick} />
      </span>
      <div className="min-w-0 flex-1 md:flex md:items-center md:gap-4">
        <div className="min-w-0 flex-1">
          <TaskTitle task={task} onRename={canEdit ? (title) => edit({ title }) : undefined} />
        </div>
        <div className="flex min-w-0 items-center gap-4 md:contents">
          {task.requested_status_id && <Tag color="amber">{t('work:waits', 'Waits for approval')}</Tag>}
          {project && <span className="truncate text-xs text-subtle-foreground md:max-w-48">{project.name}</span>}
          <div className="flex md:w-32 md:justify-end">
            {!isTaskDone(task) && (
              <DueDay task={task} onChange={canEdit ? (day) => edit(dueOn(task, day)) : undefined} />
            )}
          </div>
        </div>
      </div>
      <span className="opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 pointer-coarse:opacity-100">
        <IconButton
          icon={PanelRight}
          size="sm"
          label={t('myWork.open', 'Open task')}
          onClick={() => void navigate(hrefOf(task))}
        />
      </span>
      {canEdit && (
        <>
          <AssigneeButton
            task={task}
            onChoose={(assigned_to, name) =>
              changeWithUndo(task, { assigned_to }, t('myWork.given', 'Task given to {{name}}', { name }))
            }
          />
          <span className="opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 pointer-coarse:opacity-100">
            <IconButton
              icon={Trash2}
              size="sm"
              label={t('myWork.delete', 'Delete task')}
              onClick={() =>
                changeWithUndo(task, { deleted_at: new Date().toISOString() }, t('myWork.deleted', 'Task deleted'))
              }
            />
          </span>
        </>
      )}
    </li>
  )
}
