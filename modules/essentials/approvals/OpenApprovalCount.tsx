import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { waitingApprovalsQuery } from '~/shared/flow/approvals/waitingApprovalsQuery'
import { CountBadge } from '~/shared/ui/CountBadge'

/** Counts the list that Catch Up reads on every page. */
export function OpenApprovalCount() {
  const { data } = useQuery(waitingApprovalsQuery(useWorkspaceId()))
  return data?.length ? <CountBadge count={data.length} /> : null
}
