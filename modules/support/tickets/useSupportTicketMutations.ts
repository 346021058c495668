import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ticketBoardQueries, ticketCountQueries, ticketQueries, type SupportTicket } from '~/shared/tickets/ticket'
import { profileQuery } from '~/packages/core/people/profilesData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { showToast } from '~/shared/ui/showToast'
import { showTicketMoves } from './showTicketMoves'
import { tellOfTickets } from './tellOfTickets'

/** Making, changing, moving, merging and deleting tickets. */
export function useSupportTicketMutations() {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const lists = [...ticketQueries, ...ticketCountQueries]
  const changes = useRecordChanges<SupportTicket>({
    kind: 'ticket',
    table: 'hub_support_tickets',
    lists,
    boards: ticketBoardQueries,
    nameOf: ({ subject }) => subject,
    // Without a customer it is the writer who asks.
    begin: async (ticket, { userId }) => {
      if (ticket.contact_id || ticket.customer_email) return ticket
      const writer = await queryClient.fetchQuery(profileQuery(userId))
      return { ...ticket, customer_email: writer?.email, customer_name: ticket.customer_name ?? writer?.display_name }
    },
    show: (moved) => showTicketMoves(queryClient, workspaceId, moved),
    onChanged: tellOfTickets,
    words: {
      notCreated: t('notCreated', 'The ticket could not be created'),
      deleted: (count) =>
        count === 1
          ? t('i18n.ticketDeleted', 'Ticket deleted')
          : t('supportTickets.bulkDeleted', 'Deleted {{count}} tickets', { count }),
    },
  })
  const merge = useMutation({
    mutationFn: async ({ target, sources }: { target: string; sources: string[] }) =>
      (await backendClient.rpc('merge_tickets', { p_target: target, p_sources: sources }).throwOnError()).data,
    meta: { failureTitle: t('notMerged', 'The tickets could not be merged') },
    onSuccess: (count) =>
      showToast({
        title:
          count === 1
            ? t('i18n.ticketsMergedSuccessfully', 'Tickets merged successfully')
            : t('supportTickets.bulkMerged', 'Merged {{count}} tickets into one', { count }),
      }),
    onSettled: () => {
      for (const list of [...lists, ...ticketBoardQueries]) void queryClient.invalidateQueries({ queryKey: [list] })
    },
  })
  return { ...changes, merge }
}
