import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { useSupportTicketMutations } from './useSupportTicketMutations'
import { useTicketRights } from './useTicketRights'

type Named = { id: string; subject: string }

/** Asks first, as nobody can bring tickets back. Answers whether they are to go. */
export function useDeleteTickets() {
  const { t } = useTranslation('support')
  const { canDelete } = useTicketRights()
  const { remove } = useSupportTicketMutations()
  return async (tickets: Named[]): Promise<boolean> => {
    if (!canDelete) {
      showToast({ kind: 'info', title: t('onlyAdmins', 'Only workspace admins can delete tickets.') })
      return false
    }
    const isSure = await askToConfirm({
      title:
        tickets.length === 1
          ? t('deleteOne', 'Delete “{{subject}}”?', { subject: tickets[0]?.subject })
          : t('deleteMany', 'Delete {{count}} tickets?', { count: tickets.length }),
      text: t('deleteText', 'What the customer wrote and all replies are deleted for good.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate(tickets.map(({ id }) => id))
    return isSure
  }
}
