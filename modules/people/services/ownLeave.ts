import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Leave that a person has asked for and nobody has answered yet. */
export const pendingLeaveQuery = (workspaceId: string, userId: string) =>
  backendQuery(['leave-requests', workspaceId, 'pending', userId], () =>
    backendClient
      .from('leave_requests')
      .select('id, leave_type, start_date, end_date, created_at')
      .eq('workspace_id', workspaceId)
      .eq('user_id', userId)
      .eq('status', 'pending')
      .order('created_at', { ascending: false }),
  )

/** What waits for the person's answer, the oldest first. Nobody decides about their own. */
export const waitingLeaveQuery = (workspaceId: string, userId: string) =>
  backendQuery(['leave-requests', workspaceId, 'waiting', userId], () =>
    backendClient
      .from('leave_requests')
      .select()
      .eq('workspace_id', workspaceId)
      .eq('status', 'pending')
      .neq('user_id', userId)
      .order('created_at'),
  )
