import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { text, type Text } from '~/packages/core/text'
import { BlockedTag } from '~/shared/flow/tasks/BlockedTag'
import { dueDay, isTaskDone, type Task } from '~/shared/flow/tasks/tasks'
import { TaskCheckbox } from '~/shared/flow/tasks/TaskCheckbox'
import { useTaskDue } from '~/shared/flow/tasks/useTaskDue'
import { classes } from '~/shared/ui/classes'
import { shortDay } from '~/shared/ui/days'
import { IconButton } from '~/shared/ui/IconButton'
import { Tag } from '~/shared/ui/Tag'
import type { Tone } from '~/shared/ui/tones'
import { useToday } from '~/shared/ui/useToday'

type Props = {
  task: Task
  /** Without them the person may only look. */
  onToggle?: (isDone: boolean) => void
  onDelete?: () => void
}

/** The usual one needs no mark. */
const priorities: Record<string, { tone: Tone; label: Text }> = {
  urgent: { tone: 'red', label: text('crm:priority.urgent', 'Urgent') },
  high: { tone: 'amber', label: text('crm:priority.high', 'High') },
  low: { tone: 'neutral', label: text('crm:priority.low', 'Low') },
}

/** A task on the page of a customer record. */
export function CrmTaskCard({ task, onToggle, onDelete }: Props) {
  const { t, i18n } = useTranslation('crm')
  const today = useToday()
  const isDone = isTaskDone(task)
  const due = useTaskDue()(task)
  const day = dueDay(task)
  const priority = priorities[task.priority ?? '']
  return (
    <li className="group/task relative flex items-start gap-2.5 py-1.5 text-sm">
      <span className="flex h-5 items-center">
        <TaskCheckbox task={task} onToggle={onToggle} />
      </span>
      <span className={classes('min-w-0 flex-1 wrap-anywhere', isDone && 'text-subtle-foreground line-through')}>
        <Link to={`/customers/tasks?task=${task.id}`} className="touch-target relative hover:underline">
          {task.title}
        </Link>
      </span>
      <BlockedTag task={task} />
      {priority && !isDone && <Tag color={priority.tone}>{t(priority.label.key, priority.label.english)}</Tag>}
      <span title={due.fullLabel} className={classes('tnum shrink-0 text-xs leading-5', due.className)}>
        {!day ? '—' : day === today ? t('common:today', 'Today') : shortDay(day, i18n.language, today)}
      </span>
      {onDelete && (
        <span className="absolute -end-1.5 top-0.5 rounded-md bg-background opacity-0 group-focus-within/task:opacity-100 group-hover/task:opacity-100 pointer-coarse:static pointer-coarse:-my-1 pointer-coarse:opacity-100">
          <IconButton icon={Trash2} size="sm" label={t('tasks.delete', 'Delete task')} onClick={onDelete} />
        </span>
      )}
    </li>
  )
}
