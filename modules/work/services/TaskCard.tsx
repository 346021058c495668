import { useTranslation } from 'react-i18next'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { taskPeople, type ProjectTask } from '~/shared/flow/tasks/projectTask'
import { isTaskDone } from '~/shared/flow/tasks/tasks'
import { useTaskDue } from '~/shared/flow/tasks/useTaskDue'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { classes } from '~/shared/ui/classes'
import { Tag } from '~/shared/ui/Tag'

/** What a board shows of a task. */
export function TaskCard({ task, reference }: { task: ProjectTask; reference: string }) {
  const { t } = useTranslation('work')
  const due = useTaskDue()(task)
  const { members } = useWorkspaceMembers()
  const people = taskPeople(task).flatMap((id) => {
    const member = members.find(({ user_id }) => user_id === id)
    return member ? [{ id, name: member.display_name, url: member.avatar_url }] : []
  })
  const isWaiting = Boolean(task.requested_status_id)
  const tags = (task.tags ?? []).slice(0, 2 - Number(task.status === 'blocked') - Number(isWaiting))
  // Red is kept for what deserves an alert.
  const color = due.isOverdue && !due.strongAlert ? 'text-orange-text' : due.className
  return (
    <>
      <span className="flex h-4 items-center gap-1 pe-6 text-xs text-muted-foreground">
        <span className="tnum me-1 min-w-0 shrink-0 truncate">{reference}</span>
        {task.status === 'blocked' && <Tag color="red">{t('common:status.blocked', 'Blocked')}</Tag>}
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
        <AvatarStack people={people} max={2} size={20} />
      </span>
    </>
  )
}
