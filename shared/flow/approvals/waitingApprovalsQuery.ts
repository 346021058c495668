import { frameQuery } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'

export const waiting = (workspaceId: string) => ({ p_workspace_id: workspaceId, p_view: 'waiting' })

/** What this person is asked for, the most pressing first. */
export function waitingApprovalsQuery(workspaceId: string) {
  return frameQuery(
    'approvals',
    ['flow-pending-approvals', workspaceId],
    () =>
      backendClient
        .rpc('filter_approvals', waiting(workspaceId), { get: true })
        .order('expires_at', { nullsFirst: false })
        .order('created_at')
        .limit(200),
    { workspaceId },
  )
}
