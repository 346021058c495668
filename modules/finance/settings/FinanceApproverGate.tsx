import { useQuery } from '@tanstack/react-query'
import { Navigate } from 'react-router'
import { financeApproversQuery } from '~/modules/finance/services/financeApprovers'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { approvalsAddress } from '~/shared/flow/approvals/approvals'
import { Skeleton } from '~/shared/ui/Skeleton'

/** Leads to the approvals of finance whoever keeps the books or is asked about them, and everybody else to Finance. */
export function FinanceApproverGate() {
  const userId = useUserId()
  const { canAccess, isLoading } = useModuleAccess()
  const keepsBooks = canAccess('finance')
  const { data: approvers, isPending } = useQuery(financeApproversQuery(useWorkspaceId()))
  if (isLoading || (!keepsBooks && isPending)) return <Skeleton />
  const isAsked = approvers && [...approvers.approver_chain, approvers.fallback_approver_id].includes(userId)
  return <Navigate to={keepsBooks || isAsked ? `${approvalsAddress}?source_app=finance` : '/ops/finance'} replace />
}
