import { useQuery } from '@tanstack/react-query'
import { ticketCountsQuery } from '~/modules/support/services/useWorkspaceStats'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'

/** How many customers wait for an answer or a solution, and people who report something about the product. */
export function TicketCount() {
  const { data } = useQuery(ticketCountsQuery(useWorkspaceId()))
  return data && <CountBadge count={data.all_open + data.of_product} />
}
