import { useQuery } from '@tanstack/react-query'
import { sortApprovals } from '~/modules/essentials/services/approvals'
import { approvalsQuery } from '~/modules/essentials/services/approvalsData'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useNow } from '~/shared/ui/useNow'
import { approvalRequest, notificationItem, requestItem } from './catchUp'
import { backgroundJobsQuery } from './jobsData'
import { useNotificationList } from './useNotificationList'

/** News from all over the product, with what can be done to them. */
export function useNotificationCatchUp() {
  const list = useNotificationList()
  const { workspaces } = useCurrentWorkspace()
  const workspaceNames = new Map(workspaces.length > 1 ? workspaces.map(({ id, name }) => [id, name]) : [])
  return { ...list, workspaceNames, items: list.notifications.map((one) => notificationItem(one, workspaceNames)) }
}

/** What the person is asked for in this workspace, and what the product works on for them. */
export function useRequestCatchUp() {
  const userId = useUserId()
  const { isAdmin } = useUserRole()
  const now = useNow()
  const approvals = useQuery(approvalsQuery(useWorkspaceId(), userId))
  const jobs = useQuery(backgroundJobsQuery(userId))
  const { waiting } = sortApprovals(approvals.data ?? [], { userId, isAdmin, now })
  return {
    queries: [approvals, jobs],
    items: [...waiting.map(approvalRequest), ...(jobs.data ?? [])].map(requestItem),
    isLoading: approvals.isPending || jobs.isPending,
  }
}
