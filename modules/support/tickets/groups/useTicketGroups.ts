import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ticketBoardQueries } from '~/shared/tickets/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import {
  groupTickets,
  isWarning,
  leaveGroup,
  resolveGroup,
  ticketGroupQueries,
  ticketGroupQuery,
  ticketGroupsQuery,
} from './ticketGroups'

/** What several customers report, and what so many report that everybody should know. */
export function useTicketGroups() {
  const { data, ...query } = useQuery(ticketGroupsQuery(useWorkspaceId()))
  const groups = data ?? []
  /** Those that are still being worked on; undefined while that is not known. */
  const open = data?.filter(({ status }) => status === 'active').length
  return { groups, open, warningGroups: groups.filter(isWarning), isLoading: query.isLoading, refetch: query.refetch }
}

export const useTicketGroup = (id: string) => useQuery(ticketGroupQuery(useWorkspaceId(), id))

const lists = [...ticketGroupQueries, ...ticketBoardQueries, 'support-tickets-paginated', 'support-ticket-detail']

function useRefresh() {
  const queryClient = useQueryClient()
  return () =>
    Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list], refetchType: 'active' })))
}

/** Finds tickets that report the same. Without a threshold that of the workspace decides. */
export function useRunTicketGrouping() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  return useMutation({
    mutationFn: (threshold: number | undefined) => groupTickets(workspaceId, threshold),
    meta: { failureTitle: t('i18n.groupingFailed', 'Grouping failed') },
    onSettled: useRefresh(),
    onSuccess: ({ tickets_grouped: count, groups_created, groups_extended }) => {
      if (count === 0) {
        const title = t('i18n.noSimilarTicketsFoundToGroup', 'No similar tickets found to group')
        return showToast({ kind: 'info', title })
      }
      const groups = t('similar.intoGroups', {
        count: groups_created + groups_extended,
        defaultValue_one: '{{count}} group',
        defaultValue_other: '{{count}} groups',
      })
      showToast({
        title: t('similar.grouped', {
          count,
          groups,
          defaultValue_one: 'Grouped {{count}} ticket into {{groups}}',
          defaultValue_other: 'Grouped {{count}} tickets into {{groups}}',
        }),
      })
    },
  })
}

/** Takes a ticket out of its group, where it then stays out. */
export function useUnlinkTicketFromGroup() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  return useMutation({
    mutationFn: (ticketId: string) => leaveGroup(workspaceId, ticketId),
    meta: { failureTitle: t('i18n.failedToUnlinkTicket', 'Failed to unlink ticket') },
    onSettled: useRefresh(),
    onSuccess: () => showToast({ title: t('i18n.ticketRemovedFromGroup', 'Ticket removed from group') }),
  })
}

/** Ends a group and its warning. Its tickets stay as they are. */
export function useResolveTicketGroup() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  return useMutation({
    mutationFn: (groupId: string) => resolveGroup(workspaceId, groupId),
    meta: { failureTitle: t('i18n.failedToResolveGroup', 'Failed to resolve group') },
    onSettled: useRefresh(),
    onSuccess: () => showToast({ title: t('i18n.groupMarkedAsResolved', 'Group marked as resolved') }),
  })
}
