import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Task } from '~/shared/flow/tasks/tasks'
import { isTaskDone } from '~/shared/flow/tasks/tasks'
import { classes } from '~/shared/ui/classes'

type Props = {
  task: Task
  /** Without it the title can only be read. */
  onRename?: (title: string) => void
}

/** A click turns the title into a field; Enter or leaving it saves, Escape does not. */
export function TaskTitle({ task, onRename }: Props) {
  const { t } = useTranslation('essentials')
  const [draft, setDraft] = useState<string>()
  const look = classes('min-w-0 text-sm wrap-anywhere', isTaskDone(task) && 'text-subtle-foreground line-through')
  if (!onRename) return <span className={look}>{task.title}</span>
  if (draft === undefined) {
    return (
      <button
        type="button"
        title={t('myWork.rename', 'Rename')}
        onClick={() => setDraft(task.title)}
        className={classes('-mx-1.5 rounded-sm px-1.5 py-1 text-start hover:bg-hover', look)}
      >
        {task.title}
      </button>
    )
  }
  const finish = () => {
    const title = draft.trim()
    if (title && title !== task.title) onRename(title)
    setDraft(undefined)
  }
  return (
    <input
      autoFocus
      aria-label={t('myWork.titleOf', 'Title of {{title}}', { title: task.title })}
      value={draft}
      onChange={(event) => setDraft(event.target.value)}
      onBlur={finish}
      onKeyDown={(event) => {
        if (event.key === 'Enter' && !event.nativeEvent.isComposing) finish()
        if (event.key === 'Escape') setDraft(undefined)
      }}
      className="-mx-1.5 w-full min-w-0 rounded-sm bg-muted px-1.5 py-1 text-sm outline-2 -outline-offset-2 outline-primary pointer-coarse:text-lg"
    />
  )
}
