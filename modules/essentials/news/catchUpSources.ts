import { useQuery } from '@tanstack/react-query'
import { use } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MentionsStandBelow } from '~/shared/nav/catchUpSheet'
import { approvalStatus, isOpenApproval } from '~/shared/flow/approvals/approvals'
import { waitingApprovalsQuery } from '~/shared/flow/approvals/approvalsData'
import { useNow } from '~/shared/ui/useNow'
import { approvalRequest, notificationItem, requestItem } from './catchUp'
import { backgroundJobsQuery } from './jobsData'
import { chatMentionTypes } from './notifications'
import { useNotificationList } from './useNotificationList'

/** News from all over the product, with what can be done to them. */
export function useNotificationCatchUp() {
  const list = useNotificationList()
  const { workspaces } = useCurrentWorkspace()
  const workspaceNames = new Map(workspaces.length > 1 ? workspaces.map(({ id, name }) => [id, name]) : [])
  const hasMentions = !use(MentionsStandBelow)
  const shown = list.notifications.filter(({ type }) => hasMentions || !chatMentionTypes.includes(type ?? ''))
  return { ...list, workspaceNames, items: shown.map((one) => notificationItem(one, workspaceNames)) }
}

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
