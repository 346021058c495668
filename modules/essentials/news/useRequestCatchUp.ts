import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { approvalStatus, isOpenApproval } from '~/shared/flow/approvals/approvals'
import { waitingApprovalsQuery } from '~/shared/flow/approvals/waitingApprovalsQuery'
import { useNow } from '~/shared/ui/useNow'
import { approvalRequest, requestItem } from './catchUp'
import { backgroundJobsQuery } from './jobsData'

/** What the person is asked for in this workspace, and what the product works on for them. */
export function useRequestCatchUp() {
  const userId = useUserId()
  const now = useNow()
  const approvals = useQuery(waitingApprovalsQuery(useWorkspaceId()))
  const jobs = useQuery(backgroundJobsQuery(userId))
  const waiting = (approvals.data ?? []).filter((approval) => isOpenApproval(approvalStatus(approval, now)))
  return {
    queries: [approvals, jobs],
    items: [...waiting.map(approvalRequest), ...(jobs.data ?? [])].map(requestItem),
    isLoading: approvals.isLoading || jobs.isLoading,
  }
}
