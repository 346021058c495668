import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { openApprovalCountQuery } from '~/shared/flow/approvals/openApprovalCountQuery'
import { CountBadge } from '~/shared/ui/CountBadge'

export function OpenApprovalCount() {
  const { isAdmin } = useUserRole()
  const { data: count } = useQuery(openApprovalCountQuery(useWorkspaceId(), useUserId(), isAdmin))
  return count ? <CountBadge count={count} /> : null
}
