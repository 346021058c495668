import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { nextTasksQuery } from '~/shared/flow/tasks/tasksData'
import { HomeCard } from './HomeCard'
import type { Snippet } from './snippets'
import { useHomeScope } from './useHomeScope'

const page = '/essentials/flow/dashboard'

export function TasksCard() {
  const { t } = useTranslation('common')
  const { workspaceId, userId, enabled } = useHomeScope()
  const query = useQuery({
    ...nextTasksQuery(workspaceId, userId),
    select: ({ count, rows }) => ({
      count,
      rows: rows.map(({ id, title, due_date, due_time_specified }): Snippet => {
        const dueIso = (due_time_specified ? due_date : due_date?.slice(0, 10)) ?? undefined
        return { kind: 'task', id, title, dueIso, href: `${page}?task=${id}` }
      }),
    }),
    enabled,
  })
  return (
    <HomeCard
      title={t('home.tasks.title', 'Tasks')}
      guard={{ permission: 'projects' }}
      page={page}
      query={query}
      failure={t('home.tasks.failed', 'Tasks could not be loaded')}
      empty={{
        icon: CircleCheck,
        title: t('home.tasks.empty', 'No tasks for you right now'),
        firstStep: t('home.tasks.first', 'Add a task'),
      }}
    />
  )
}
