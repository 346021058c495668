import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { literal } from '~/shared/records/filters'
import { showToast } from '~/shared/ui/showToast'
import { requesterOf, splitName } from '~/modules/support/tickets/requester'
import { useQuickCreateContact } from '~/modules/growth/services/useQuickCreateContact'
import { useSupportTicketMutations } from '~/modules/support/tickets/useSupportTicketMutations'
import type { TicketDetail } from './ticketDetail'

/** Joins a ticket to the contact with the requester's address, which is made where there is none. */
export function useLinkRequester(ticket: TicketDetail) {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const { update } = useSupportTicketMutations()
  const newContact = useQuickCreateContact()
  const { email, name } = requesterOf(ticket)
  const link = useMutation({
    mutationFn: async () => {
      const { data: known } = await backendClient
        .from('hub_contacts')
        .select('id')
        .eq('workspace_id', ticket.workspace_id)
        .is('deleted_at', null)
        .ilike('email', literal(email))
        .order('created_at')
        .limit(1)
        .maybeSingle()
        .throwOnError()
      const contact = known ?? (await newContact.mutateAsync(splitName(name, email)))
      await update.mutateAsync({ id: ticket.id, contact_id: contact.id })
      return known !== null
    },
    meta: { failureTitle: t('ticketDetail.failedToLinkContact', 'Failed to create or link contact') },
    onSuccess: async (wasKnown) => {
      await queryClient.invalidateQueries({ queryKey: ['support-ticket-detail', ticket.id] })
      showToast({
        title: wasKnown
          ? t('ticketDetail.existingContactLinked', 'Existing contact linked to ticket')
          : t('ticketDetail.contactCreatedLinked', 'Contact created and linked to ticket'),
      })
    },
  })
  return {
    isPending: link.isPending,
    linkRequesterContact: () => {
      if (email) link.mutate()
      else showToast({ kind: 'error', title: t('ticketDetail.noCustomerEmail', 'No customer email available') })
    },
  }
}
