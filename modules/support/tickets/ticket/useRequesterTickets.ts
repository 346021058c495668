import { queryOptions, useQuery } from '@tanstack/react-query'
import { isSolved } from '~/shared/tickets/ticket'
import { backendClient } from '~/packages/db/backendClient'
import { ofCustomers } from '~/shared/feedback/productReports'
import { literal } from '~/shared/records/filters'

type Requester = { workspaceId: string; contactId: string | null; email: string }

const requesterTicketsQuery = ({ workspaceId, contactId, email }: Requester) =>
  queryOptions({
    queryKey: ['contact-open-tickets', workspaceId, contactId, email.toLowerCase() || null],
    queryFn: async ({ signal }) => {
      const all = backendClient
        .from('hub_support_tickets')
        .select('id, ticket_number, subject, status, priority, created_at')
        .eq('workspace_id', workspaceId)
        .or(ofCustomers)
      const own = contactId ? all.eq('contact_id', contactId) : all.ilike('customer_email', literal(email))
      const latest = own.order('created_at', { ascending: false }).limit(100)
      return (await latest.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '' && (contactId !== null || email !== ''),
    staleTime: 60_000,
  })

/** What else the same person has asked. */
export function useRequesterTickets({ currentTicketId, ...requester }: Requester & { currentTicketId: string }) {
  const { data = [] } = useQuery(requesterTicketsQuery(requester))
  const others = data.filter(({ id }) => id !== currentTicketId)
  const openTickets = others.filter((ticket) => !isSolved(ticket))
  return {
    tickets: others,
    total: others.length,
    openTickets,
    urgent: openTickets.filter(({ priority }) => priority === 'urgent').length,
    inProgress: openTickets.filter(({ status }) => status === 'in_progress').length,
    resolved: others.length - openTickets.length,
  }
}
