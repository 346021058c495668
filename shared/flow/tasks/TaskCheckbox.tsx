import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { isTaskDone, type Task } from './tasks'

type Props = {
  task: Task
  /** Without it the person may only look. */
  onToggle?: (isDone: boolean) => void
}

/** Ticks a task off, or takes that back. */
export function TaskCheckbox({ task, onToggle }: Props) {
  const { t } = useTranslation('common')
  return (
    <Checkbox
      label={t('tasks.done', 'Done: {{title}}', { title: task.title })}
      hideLabel
      isRound
      disabled={!onToggle}
      value={isTaskDone(task)}
      onChange={(isDone) => onToggle?.(isDone)}
    />
  )
}
