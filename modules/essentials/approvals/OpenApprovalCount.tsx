import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { openApprovalCountQuery } from '~/shared/flow/approvals/approvalsData'
import { CountBadge } from '~/shared/ui/CountBadge'

export function OpenApprovalCount() {
  const { data: count } = useQuery(openApprovalCountQuery(useWorkspaceId()))
  return count ? <CountBadge count={count} /> : null
}
