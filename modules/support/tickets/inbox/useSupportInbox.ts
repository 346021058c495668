import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { ticketAddress, ticketBoardQueries, ticketCountQueries, ticketQueries } from '~/shared/tickets/ticket'
import { showToast } from '~/shared/ui/showToast'
import { changeMail, fileMail, supportInboxQueries, type SupportMail } from './supportInbox'

type Filing = { mail: SupportMail; ticketId?: string }

/** What one does with a mail: a ticket, a part of one, or nothing. */
export function useSupportInbox() {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const refresh = (lists: string[]) =>
    Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list], refetchType: 'active' })))
  const file = useMutation({
    mutationFn: ({ mail, ticketId }: Filing) => fileMail(mail.id, ticketId),
    meta: { failureTitle: t('inbox.notFiled', 'The email could not be added to a ticket') },
    onSuccess: ({ ticket_id, ticket_number: number, is_new }, { ticketId }) =>
      showToast({
        title: ticketId
          ? t('inbox.added', 'Email added to the ticket')
          : is_new
            ? t('inbox.made', 'Ticket created')
            : t('mail.wasMade', 'This email is ticket {{number}} already', { number }),
        action: { label: t('inbox.open', 'Open ticket'), onClick: () => void navigate(ticketAddress(ticket_id)) },
      }),
    onSettled: () => refresh([...supportInboxQueries, ...ticketQueries, ...ticketCountQueries, ...ticketBoardQueries]),
  })
  const change = useMutation({
    mutationFn: ({ id, ...changes }: { id: string; is_read?: boolean; status?: string }) => changeMail(id, changes),
    meta: { failureTitle: t('inbox.notChanged', 'The email could not be changed') },
    onSettled: () => refresh(supportInboxQueries),
  })
  const putAway = ({ id }: SupportMail) =>
    change.mutate(
      { id, status: 'archived' },
      {
        onSuccess: () =>
          showToast({
            title: t('inbox.away', 'Email put away'),
            action: { label: t('common:undo', 'Undo'), onClick: () => change.mutate({ id, status: 'active' }) },
          }),
      },
    )
  return { file, change, putAway }
}
