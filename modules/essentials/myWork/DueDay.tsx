import { comma } from '~/packages/core/languages/comma'
import { CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { dueDay, type Task } from '~/shared/flow/tasks/tasks'
import { useTaskDue } from '~/shared/flow/tasks/useTaskDue'
import { classes } from '~/shared/ui/classes'
import { DayChoices } from '~/shared/ui/DayChoices'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { useToday } from '~/shared/ui/useToday'

type Props = {
  task: Task
  /** In place of the words and colour of its urgency. */
  words?: string
  /** Without it the day can only be read. */
  onChange?: (day: string | null) => void
}

/** When a task is due, in the colour of its urgency. A click opens the calendar. */
export function DueDay({ task, words, onChange }: Props) {
  const { t } = useTranslation('essentials')
  const today = useToday()
  const [isOpen, setOpen] = useState(false)
  const urgency = useTaskDue()(task)
  const shown = words ?? urgency.label
  const visible = shown || t('myWork.addDay', 'Add date')
  const spoken = [visible, urgency.fullLabel].filter((part, index, all) => part && all.indexOf(part) === index)
  const look = classes(
    'tnum flex items-center gap-1 text-xs whitespace-nowrap',
    words ? 'text-muted-foreground' : urgency.className,
  )
  if (!onChange) return shown && <span className={look}>{shown}</span>
  return (
    <FieldPopover
      isOpen={isOpen}
      onClose={() => setOpen(false)}
      label={t('myWork.dueDay', 'Due date')}
      field={
        <button
          type="button"
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          aria-label={t('myWork.dueOf', 'Due date of {{title}}: {{day}}', {
            title: task.title,
            day: spoken.join(comma()),
          })}
          title={urgency.fullLabel || undefined}
          onClick={() => setOpen(!isOpen)}
          className={classes('touch-target relative -mx-1.5 h-7 rounded-sm px-1.5 hover:bg-hover', look)}
        >
          {urgency.strongAlert && !words && <CircleAlert size={14} className="shrink-0" aria-hidden />}
          <span className={shown ? undefined : 'text-subtle-foreground'}>{visible}</span>
        </button>
      }
    >
      <DayChoices
        autoFocus
        chosen={dueDay(task)}
        min={today}
        onPick={(day) => {
          setOpen(false)
          onChange(day)
        }}
      />
    </FieldPopover>
  )
}
