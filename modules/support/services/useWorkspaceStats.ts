import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

/** How many tickets of customers there are by status, and what waits for whom. */
export const ticketCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['workspace-stats', workspaceId],
    queryFn: async ({ signal }) => {
      const counts = backendClient.rpc('ticket_counts', { p_workspace_id: workspaceId }, { get: true })
      return (await counts.abortSignal(signal).single().throwOnError()).data
    },
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })

/** The same figures under the names by which other modules know them. */
export function useWorkspaceStats() {
  const { data, isLoading, isFetched, refetch } = useQuery(ticketCountsQuery(useWorkspaceId()))
  const stats = data && {
    supportTicketsTotal: data.total,
    supportTicketsNew: data.new,
    supportTicketsOpen: data.open,
    supportTicketsInProgress: data.in_progress,
    supportTicketsPending: data.pending,
    supportTicketsOnHold: data.on_hold,
    supportTicketsResolved: data.resolved,
    supportTicketsClosed: data.closed,
    supportTicketsUrgent: data.urgent,
    supportTicketsHigh: data.high,
  }
  return { stats, isLoading, isFetched, refetch }
}
