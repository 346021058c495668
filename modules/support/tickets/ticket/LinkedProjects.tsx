import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { projectsQuery } from '~/shared/flow/projects/projectsData'
import { deleteRow } from '~/shared/records/changeRow'
import { SideCard } from '~/shared/records/SideCard'
import { IconButton } from '~/shared/ui/IconButton'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import type { TicketDetail } from './ticketDetail'

/** The projects in which the matter of a ticket is dealt with, of those that the reader may open. */
export function LinkedProjects({ ticket }: { ticket: TicketDetail }) {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const { canEdit } = useTicketRights()
  const links = ticket.links.filter(({ entity_type }) => entity_type === 'project')
  const { data: projects = [] } = useQuery({ ...projectsQuery(ticket.workspace_id), enabled: links.length > 0 })
  const unlink = useMutation({
    mutationFn: (id: string) => deleteRow('support_ticket_links', id),
    meta: { failureTitle: t('notUnlinked', 'The project could not be unlinked') },
    onSettled: () =>
      Promise.all(
        ['support-ticket-detail', 'support-project-summaries'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list] }),
        ),
      ),
  })
  const shown = links.flatMap(({ id, entity_id }) => {
    const project = projects.find((one) => one.id === entity_id)
    return project ? [{ id, project }] : []
  })
  if (shown.length === 0) return null
  return (
    <SideCard title={t('projects', 'Projects')} count={shown.length}>
      {shown.map(({ id, project }) => (
        <div key={id} className="mt-1 flex items-center gap-2 text-sm">
          <Link
            to={`/essentials/flow/projects/${project.id}`}
            className="-ms-2 min-w-0 flex-1 truncate rounded-sm px-2 py-1.5 pointer-coarse:py-3 hover:bg-hover"
          >
            {project.name}
          </Link>
          {canEdit && (
            <IconButton
              icon={X}
              size="sm"
              label={t('unlinkProject', 'Unlink {{name}}', { name: project.name })}
              disabled={unlink.isPending}
              onClick={() => unlink.mutate(id)}
            />
          )}
        </div>
      ))}
    </SideCard>
  )
}
