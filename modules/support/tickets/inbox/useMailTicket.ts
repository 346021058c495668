import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { refreshMail } from '~/modules/mail/services/mailQueries'
import { ticketAddress, ticketBoardQueries, ticketCountQueries, ticketQueries } from '~/shared/tickets/ticket'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { supportInboxQueries } from './supportInbox'

const lists = [...supportInboxQueries, ...ticketQueries, ...ticketCountQueries, ...ticketBoardQueries]

/** Makes a ticket of a mail, links it to one, and takes the link away again. */
export function useMailTicket(messageId: string) {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const onSettled = () =>
    Promise.all([
      refreshMail(queryClient),
      ...lists.map((list) => queryClient.invalidateQueries({ queryKey: [list], refetchType: 'active' })),
    ])
  const open = (id: string) => ({
    label: t('inbox.open', 'Open ticket'),
    onClick: () => void navigate(ticketAddress(id)),
  })
  const createTicketFromMail = useMutation({
    mutationFn: () => callFunction('support-file-email', { message_id: messageId }),
    meta: { failureTitle: t('mail.notMade', 'Failed to create ticket') },
    onSuccess: ({ ticket_id, ticket_number: number, is_new }) =>
      showToast({
        title: is_new
          ? t('mail.made', 'Ticket {{number}} created from email', { number })
          : t('mail.wasMade', 'This email is ticket {{number}} already', { number }),
        action: open(ticket_id),
      }),
    onSettled,
  })
  const link = useMutation({
    mutationFn: (ticket_id: string) => callFunction('support-file-email', { message_id: messageId, ticket_id }),
    meta: { failureTitle: t('mail.notLinked', 'Failed to link ticket') },
    onSuccess: ({ ticket_id }) =>
      showToast({ title: t('mail.linked', 'Email linked to ticket'), action: open(ticket_id) }),
    onSettled,
  })
  const unlink = useMutation({
    mutationFn: async () => {
      await backendClient.rpc('unlink_mail_from_ticket', { p_message_id: messageId }).throwOnError()
    },
    meta: { failureTitle: t('mail.notLinked', 'Failed to link ticket') },
    onSuccess: () => showToast({ title: t('mail.unlinked', 'Ticket link removed') }),
    onSettled,
  })
  return { createTicketFromMail, link, unlink }
}
