import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useTaskDue } from '~/shared/flow/tasks/useTaskDue'
import { dueDay } from '~/shared/flow/tasks/tasks'
import type { PartProps } from '~/shared/nav/feature'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { nearDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useToday } from '~/shared/ui/useToday'
import { myCustomerTasksQuery } from './recordTasksQuery'

const href = '/customers/tasks'

/** What the person has to do for customers, the next first. */
export function CustomerTasksWidget({ size = 'small' }: PartProps) {
  const { t, i18n } = useTranslation('crm')
  const today = useToday()
  const dueOf = useTaskDue()
  const query = useQuery(myCustomerTasksQuery(useWorkspaceId(), useUserId()))
  return (
    <Card
      title={t('tasks.mine', 'My tasks with customers')}
      count={query.data?.count}
      open={{ href, label: t('tasks.openAll', 'Open all tasks') }}
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('tasks.failed', 'Tasks could not be loaded')}
        skeleton={<Skeleton size="panel" rows={4} />}
      >
        {({ tasks }) =>
          tasks.length === 0 ? (
            <EmptyState
              icon={CircleCheck}
              size="panel"
              title={t('tasks.noneOfMine', 'No customer is waiting for you')}
            />
          ) : (
            <ul className="pb-2">
              {tasks.slice(0, size === 'large' ? 8 : 5).map((task) => {
                const day = dueDay(task)
                return (
                  <CardRow key={task.id} href={`${href}?task=${task.id}`}>
                    <span className="min-w-0 flex-1 truncate">{task.title}</span>
                    {day && (
                      <time dateTime={day} className={`tnum shrink-0 text-xs ${dueOf(task).className}`}>
                        {nearDay(day, i18n.language, today)}
                      </time>
                    )}
                  </CardRow>
                )
              })}
            </ul>
          )
        }
      </QueryView>
    </Card>
  )
}
