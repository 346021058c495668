import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** Conditions for approvals that wait for this person: those that name them, and for administrators those that name nobody. */
export function waitingFor(userId: string, isAdmin: boolean) {
  const named = `approver_ids.cs.{${userId}}`
  return {
    statuses: ['pending', 'under_review'],
    inTime: `status.eq.under_review,expires_at.is.null,expires_at.gt.${new Date().toISOString()}`,
    approver: isAdmin ? `${named},approver_ids.is.null,approver_ids.eq.{}` : named,
  }
}

/** How many approvals wait for this person. */
export function openApprovalCountQuery(workspaceId: string, userId: string, isAdmin: boolean) {
  return queryOptions({
    queryKey: ['open-approval-count', workspaceId, userId, isAdmin],
    queryFn: async ({ signal }): Promise<number> => {
      const { statuses, inTime, approver } = waitingFor(userId, isAdmin)
      const { count } = await backendClient
        .from('workflow_approvals')
        .select('id', { count: 'exact', head: true })
        .eq('workspace_id', workspaceId)
        .in('status', statuses)
        .or(inTime)
        .or(approver)
        .abortSignal(signal)
        .throwOnError()
      return count ?? 0
    },
    enabled: workspaceId !== '' && userId !== '',
  })
}
