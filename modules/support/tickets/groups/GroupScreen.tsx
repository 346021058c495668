import { CircleCheck, Unlink } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useParams } from 'react-router'
import { contactName } from '~/shared/customers/contact'
import { ticketAddress } from '~/shared/tickets/ticket'
import { RecordView } from '~/shared/records/RecordView'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { TicketGroupBadge } from '~/modules/support/tickets/SimilarTicketsBadge'
import { ticketList } from '~/modules/support/tickets/ticketList'
import { PriorityMark, TicketAge, TicketStatusBadge } from '~/modules/support/tickets/TicketMarks'
import { TicketsPath } from '~/modules/support/tickets/TicketsPath'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import { useResolveTicketGroup, useTicketGroup, useUnlinkTicketFromGroup } from './useTicketGroups'

/** The tickets that report the same. */
export function GroupScreen() {
  const { t } = useTranslation('support')
  const { id = '' } = useParams()
  const query = useTicketGroup(id)
  const { canEdit } = useTicketRights()
  const resolve = useResolveTicketGroup()
  return (
    <RecordView
      query={query}
      failed={t('similar.oneFailed', 'This group could not be loaded')}
      missing={t('similar.missing', 'This group no longer exists, or you do not have access')}
      list={ticketList}
    >
      {(group) => (
        <Page
          title={group.member_tickets[0]?.subject ?? t('similar.group', 'Group')}
          path={<TicketsPath />}
          width="page"
          beside={
            <span className="flex max-sm:hidden">
              {group.status === 'resolved' ? <StatusBadge status="resolved" /> : <TicketGroupBadge group={group} />}
            </span>
          }
          actions={
            canEdit &&
            group.status === 'active' && (
              <Button icon={CircleCheck} loading={resolve.isPending} onClick={() => resolve.mutate(id)}>
                <span className="sm:hidden">{t('resolve', 'Resolve')}</span>
                <span className="max-sm:hidden">{t('similar.resolve', 'Mark as resolved')}</span>
              </Button>
            )
          }
        >
          <p className="mb-3 text-sm text-muted-foreground">
            {t(
              'similar.text',
              'These tickets use the same words. Whatever happens to the group, each customer still gets an answer of their own.',
            )}
          </p>
          <MemberTickets tickets={group.member_tickets} />
        </Page>
      )}
    </RecordView>
  )
}

type Members = NonNullable<ReturnType<typeof useTicketGroup>['data']>['member_tickets']

const rowHeight = 56

function MemberTickets({ tickets }: { tickets: Members }) {
  const { t } = useTranslation('support')
  const { canEdit } = useTicketRights()
  const leave = useUnlinkTicketFromGroup()
  const list = useRef<HTMLUListElement>(null)
  const { first, end, style } = useRowsInView({ scroller: list, count: tickets.length, rowHeight })
  return (
    <ul ref={list} aria-label={t('title', 'Tickets')} style={style} className="rounded-lg border bg-card">
      {tickets.slice(first, end).map((ticket) => {
        const { customer_name, customer_email, contact } = ticket
        const name = customer_name || (contact ? contactName(contact) : customer_email) || ''
        return (
          <li key={ticket.id} className="flex h-14 items-center gap-3 border-b ps-4 pe-2 text-sm last:border-0">
            <Avatar name={name || ticket.subject} url={contact?.avatar_url} size={28} />
            <Link to={ticketAddress(ticket.id)} className="min-w-0 flex-1 rounded-xs">
              <span className="flex items-center gap-1.5 font-medium">
                <PriorityMark priority={ticket.priority} />
                <span className="truncate-name">{ticket.subject}</span>
              </span>
              <span className="mt-0.5 block truncate text-xs text-muted-foreground">
                {[ticket.ticket_number, name].filter(Boolean).join(' · ')}
              </span>
            </Link>
            <span className="shrink-0 text-xs text-muted-foreground max-sm:hidden">
              <TicketAge since={ticket.created_at} />
            </span>
            <TicketStatusBadge status={ticket.status} />
            {canEdit && (
              <IconButton
                icon={Unlink}
                size="sm"
                label={t('similar.takeOut', 'Take {{number}} out of the group', { number: ticket.ticket_number })}
                loading={leave.isPending && leave.variables === ticket.id}
                onClick={() => leave.mutate(ticket.id)}
              />
            )}
          </li>
        )
      })}
    </ul>
  )
}
