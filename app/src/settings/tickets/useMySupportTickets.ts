import { queryOptions, useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { productChannel } from '~/shared/feedback/productReports'
import { mySupportTickets } from '~/shared/feedback/useSubmitSupportTicket'
import { supportTicketOf } from './supportTickets'

const columns =
  'id, subject, description, status, priority, ticket_number, created_at, updated_at, resolved_at, category, attachments, custom_fields, events:support_ticket_events(id, event_type, payload, created_at)'

function mySupportTicketsQuery(userId: string) {
  return queryOptions({
    queryKey: [mySupportTickets, userId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_support_tickets')
        .select(columns)
        .eq('created_by', userId)
        .in('channel', [productChannel, 'internal'])
        .eq('events.event_type', 'reply')
        .order('created_at', { referencedTable: 'events' })
        .order('updated_at', { ascending: false })
        .limit(500)
        .abortSignal(signal)
        .throwOnError()
      return data.map(supportTicketOf)
    },
    enabled: userId !== '',
  })
}

/** What the signed-in person has asked or reported, in whatever workspace. */
export const useMySupportTickets = () => useQuery(mySupportTicketsQuery(useUserId()))
