import { FolderKanban } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { ticketAddress } from '~/shared/tickets/ticket'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { PriorityMark, TicketStatusBadge } from '~/modules/support/tickets/TicketMarks'
import { TicketsPath } from '~/modules/support/tickets/TicketsPath'
import { useSupportProjectSummaries } from './useSupportProjectSummaries'

/** The work that came out of tickets. */
export function TicketProjectsScreen() {
  const { t } = useTranslation('support')
  const summaries = useSupportProjectSummaries()
  return (
    <Page title={t('projects', 'Projects')} path={<TicketsPath />} width="page">
      <QueryView
        query={summaries}
        empty={
          <EmptyState
            icon={FolderKanban}
            title={t('noProjects', 'No linked projects')}
            text={t('noProjectsText', 'Link a ticket to a project from its menu, and see here how far the work is.')}
          />
        }
      >
        {(all) => (
          <ul className="grid gap-4 lg:grid-cols-2">
            {all.map(({ project, linkedTickets, totalTasks, doneTasks, taskProgress }) => (
              <li key={project.id} className="rounded-lg border bg-card p-4">
                <div className="flex items-center gap-2">
                  <span className="size-2.5 shrink-0 rounded-full" style={{ backgroundColor: project.color ?? '' }} />
                  <Link
                    to={`/essentials/flow/projects/${project.id}`}
                    className="touch-target relative min-w-0 flex-1 overflow-x-clip text-ellipsis whitespace-nowrap text-sm font-semibold hover:underline"
                  >
                    {project.name}
                  </Link>
                  <span className="text-xs text-muted-foreground">
                    <Day value={project.due_date} />
                  </span>
                </div>
                <p className="tnum mt-2 mb-1.5 flex justify-between text-xs text-muted-foreground">
                  <span>
                    {t('tasksDone', '{{done}} of {{total}} tasks done', { done: doneTasks, total: totalTasks })}
                  </span>
                  <span>{taskProgress}%</span>
                </p>
                <Progress label={project.name} value={taskProgress / 100} />
                <ul className="mt-3 border-t pt-2">
                  {linkedTickets.map(({ id, subject, status, priority }) => (
                    <li key={id}>
                      <Link
                        to={ticketAddress(id)}
                        className="-mx-2 flex items-center gap-2 rounded-sm px-2 py-1.5 pointer-coarse:min-h-11 text-sm hover:bg-hover"
                      >
                        <PriorityMark priority={priority} />
                        <span className="min-w-0 flex-1 truncate-name">{subject}</span>
                        <TicketStatusBadge status={status} />
                      </Link>
                    </li>
                  ))}
                </ul>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </Page>
  )
}
