import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { ticketBoardQueries } from '~/modules/support/services/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { groupTickets, leaveGroup, resolveGroup, ticketGroupQueries } from './ticketGroups'

const lists = [...ticketGroupQueries, ...ticketBoardQueries, 'support-tickets-paginated', 'support-ticket-detail']

/** Finding tickets that report the same, and what one does with their groups. */
export function useTicketGrouping() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const onSettled = () =>
    Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list], refetchType: 'active' })))
  const find = useMutation({
    mutationFn: (threshold: number | undefined) => groupTickets(workspaceId, threshold),
    meta: { failureTitle: t('i18n.groupingFailed', 'Grouping failed') },
    onSettled,
    onSuccess: ({ tickets_grouped: count, groups_created, groups_extended }) => {
      if (count === 0) {
        const title = t('i18n.noSimilarTicketsFoundToGroup', 'No similar tickets found to group')
        return showToast({ kind: 'info', title })
      }
      const groups = groups_created + groups_extended
      const into = t('similar.intoGroups', {
        count: groups,
        defaultValue_one: '{{count}} group',
        defaultValue_other: '{{count}} groups',
      })
      showToast({
        title: t('similar.grouped', {
          count,
          groups: into,
          defaultValue_one: 'Grouped {{count}} ticket into {{groups}}',
          defaultValue_other: 'Grouped {{count}} tickets into {{groups}}',
        }),
      })
    },
  })
  const leave = useMutation({
    mutationFn: (ticketId: string) => leaveGroup(workspaceId, ticketId),
    meta: { failureTitle: t('i18n.failedToUnlinkTicket', 'Failed to unlink ticket') },
    onSettled,
    onSuccess: () => showToast({ title: t('i18n.ticketRemovedFromGroup', 'Ticket removed from group') }),
  })
  const resolve = useMutation({
    mutationFn: (groupId: string) => resolveGroup(workspaceId, groupId),
    meta: { failureTitle: t('i18n.failedToResolveGroup', 'Failed to resolve group') },
    onSettled,
    onSuccess: () => showToast({ title: t('i18n.groupMarkedAsResolved', 'Group marked as resolved') }),
  })
  return { find, leave, resolve }
}
