import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'

/** By ticket who hears of its solution: the requester's own address, else that of the contact. */
export function useSelectedTicketRecipients(ids: string[]) {
  return useQuery({
    queryKey: ['support-ticket-recipients', ids],
    queryFn: async ({ signal }) => {
      const tickets = backendClient
        .from('hub_support_tickets')
        .select('id, ticket_number, subject, status, priority, customer_email, contact:hub_contacts(email)')
      const { data } = await rememberShown(['support-ticket-recipients'], tickets)
        .in('id', ids)
        .abortSignal(signal)
        .throwOnError()
      return new Map(
        data.map(({ customer_email, contact, ...ticket }) => [
          ticket.id,
          { ...ticket, recipient_email: customer_email || contact?.email || null },
        ]),
      )
    },
    enabled: ids.length > 0,
    gcTime: 0,
  })
}
