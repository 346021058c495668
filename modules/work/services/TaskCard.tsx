import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BlockedTag } from '~/shared/flow/tasks/BlockedTag'
import { BotTag } from '~/shared/flow/tasks/BotTag'
import type { TaskUrgency } from '~/shared/flow/tasks/getTaskUrgency'
import { taskPeople, type ProjectTask } from '~/shared/flow/tasks/projectTask'
import { isTaskDone } from '~/shared/flow/tasks/tasks'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { classes } from '~/shared/ui/classes'
import type { PickedPerson } from '~/shared/ui/PersonPicker'
import { Tag } from '~/shared/ui/Tag'

type Props = { task: ProjectTask; reference: string; due: TaskUrgency; people: PickedPerson[] }

/** What a board shows of a task. It asks for nothing itself, as there are many. */
export function TaskCard({ task, reference, due, people }: Props) {
  const { t } = useTranslation('work')
  const doers = taskPeople(task).flatMap((id) => people.find((person) => person.id === id) ?? [])
  const isWaiting = Boolean(task.requested_status_id)
  const tags = (task.tags ?? []).slice(
    0,
    Math.max(0, 2 - [task.status === 'blocked', isWaiting, task.delegated_to].filter(Boolean).length),
  )
  // Red is kept for what deserves an alert.
  const color = due.isOverdue && !due.strongAlert ? 'text-orange-text' : due.className
  return (
    <>
      <span className="flex h-4 items-center gap-1 pe-6 text-xs text-muted-foreground">
        <span className="tnum me-1 min-w-0 shrink-0 truncate">{reference}</span>
        <BlockedTag task={task} />
        <BotTag task={task} />
        {isWaiting && <Tag color="amber">{t('waits', 'Waits for approval')}</Tag>}
        {tags.map((tag) => (
          <Tag key={tag}>{tag}</Tag>
        ))}
      </span>
      <span
        title={task.title}
        className={classes(
          'mt-1 block truncate text-sm font-medium',
          isTaskDone(task) && 'font-normal text-muted-foreground',
        )}
      >
        {task.title}
      </span>
      <span className="mt-2 flex h-5 items-center gap-2 text-xs">
        <span title={due.fullLabel} className={classes('tnum min-w-0 flex-1 truncate', color)}>
          {due.label}
        </span>
        <AvatarStack people={doers} max={2} size={20} />
      </span>
    </>
  )
}
