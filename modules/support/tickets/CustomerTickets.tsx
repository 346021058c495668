import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useEntityById } from '~/shared/customers/useEntityById'
import { isSolved, ticketAddress, type SupportTicket } from '~/shared/tickets/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { ofCustomers } from '~/shared/feedback/productReports'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { NewTicketDialog } from './NewTicketDialog'
import { TicketStatusBadge } from './TicketMarks'
import { useTicketRights } from './useTicketRights'

type Customer = { companyId?: string; contactId?: string }
type Listed = Pick<SupportTicket, 'id' | 'subject' | 'status'>

const none: Listed[] = []

/** Tickets that a deal belongs to, or in which a contact writes who did not ask, the newest first. */
function useLinkedTickets(kind: 'deal' | 'contact', id: string | undefined): Listed[] {
  const { data = none } = useQuery({
    queryKey: ['support-tickets', kind, id],
    queryFn: async ({ signal }) => {
      const { data: links } = await backendClient
        .from('support_ticket_links')
        .select('ticket:hub_support_tickets(id, subject, status)')
        .match({ entity_type: kind, entity_id: id ?? '' })
        .order('created_at', { ascending: false })
        .limit(100)
        .abortSignal(signal)
        .throwOnError()
      return links.flatMap(({ ticket }) => ticket ?? [])
    },
    enabled: id !== undefined,
  })
  return data
}

/** The tickets of a company, else of a contact, the newest first. */
function useRelatedSupportTickets({ companyId, contactId }: Customer) {
  const workspaceId = useWorkspaceId()
  const { data: tickets = [], ...query } = useQuery({
    queryKey: ['support-tickets', workspaceId, companyId ? { companyId } : { contactId }],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_support_tickets')
        .select('id, subject, status, created_at')
        .eq('workspace_id', workspaceId)
        .eq(companyId ? 'company_id' : 'contact_id', companyId ?? contactId ?? '')
        .or(ofCustomers)
        .order('created_at', { ascending: false })
        .limit(100)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '' && Boolean(companyId ?? contactId),
  })
  return { tickets, isLoading: query.isLoading, error: query.error }
}

function CustomerTickets({ kind, id }: { kind: 'company' | 'contact'; id: string }) {
  const { t } = useTranslation('support')
  const { canEdit } = useTicketRights()
  const { tickets: asked } = useRelatedSupportTickets(kind === 'company' ? { companyId: id } : { contactId: id })
  const linked = useLinkedTickets('contact', kind === 'contact' ? id : undefined)
  // Whoever wrote along may have become the one who asks.
  const tickets = [...asked, ...linked.filter((ticket) => asked.every((one) => one.id !== ticket.id))]
  const { data: customer } = useEntityById(kind, id)
  const [isAdding, setAdding] = useState(false)
  if (tickets.length === 0 && !canEdit) return null
  const option = customer && {
    value: id,
    label: customer.label,
    face: { shape: kind === 'company' ? ('square' as const) : ('round' as const) },
  }
  return (
    <SideCard
      title={t('title', 'Tickets')}
      count={tickets.length || undefined}
      add={canEdit ? { label: t('newTicket', 'New Ticket'), onClick: () => setAdding(true) } : undefined}
    >
      <TicketLinks tickets={tickets} />
      {isAdding && <NewTicketDialog {...{ [kind]: option ?? undefined }} onClose={() => setAdding(false)} />}
    </SideCard>
  )
}

/** What is open comes before what is done. */
const TicketLinks = ({ tickets }: { tickets: Listed[] }) =>
  [...tickets.filter((ticket) => !isSolved(ticket)), ...tickets.filter(isSolved)].slice(0, 5).map((ticket) => (
    <Link
      key={ticket.id}
      to={ticketAddress(ticket.id)}
      className="-mx-2 mt-1 flex items-center gap-2 rounded-sm px-2 py-1 pointer-coarse:min-h-11 text-sm hover:bg-hover"
    >
      <span className="min-w-0 flex-1 truncate-name">{ticket.subject}</span>
      <TicketStatusBadge status={ticket.status} />
    </Link>
  ))

/** What customers have written about a deal. */
export function DealTickets({ recordId }: PartProps) {
  const { t } = useTranslation('support')
  const tickets = useLinkedTickets('deal', recordId)
  if (tickets.length === 0) return null
  return (
    <SideCard title={t('title', 'Tickets')} count={tickets.length}>
      <TicketLinks tickets={tickets} />
    </SideCard>
  )
}

export const CompanyTickets = ({ recordId }: PartProps) => <CustomerTickets kind="company" id={recordId} />
export const ContactTickets = ({ recordId }: PartProps) => <CustomerTickets kind="contact" id={recordId} />
