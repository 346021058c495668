import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** How many approvals wait for this person: those that name them, and for administrators those that name nobody. */
export function openApprovalCountQuery(workspaceId: string, userId: string, isAdmin: boolean) {
  return queryOptions({
    queryKey: ['open-approval-count', workspaceId, userId, isAdmin],
    queryFn: async ({ signal }): Promise<number> => {
      const named = `approver_ids.cs.{${userId}}`
      const { count } = await backendClient
        .from('workflow_approvals')
        .select('id', { count: 'exact', head: true })
        .eq('workspace_id', workspaceId)
        .in('status', ['pending', 'under_review'])
        .or(`status.eq.under_review,expires_at.is.null,expires_at.gt.${new Date().toISOString()}`)
        .or(isAdmin ? `${named},approver_ids.is.null,approver_ids.eq.{}` : named)
        .abortSignal(signal)
        .throwOnError()
      return count ?? 0
    },
    enabled: workspaceId !== '' && userId !== '',
  })
}
