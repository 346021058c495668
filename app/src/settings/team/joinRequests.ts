/*
 * Reads the pending requests to join a workspace and records the decision on one of them. An
 * approval is first confirmed by the database and only then followed by a notice to the requester;
 * a denial sends no notice from here.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type JoinDecision = 'approved' | 'denied'

/** People who asked to join and wait for an answer, the longest waiting first. */
export function joinRequestsQuery(workspaceId: string) {
  // The workspace is part of the key, so the requests of two workspaces never share a cache entry.
  return queryOptions({
    queryKey: ['join-requests', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workspace_join_requests')
        .select('id, email, requested_role, created_at, link:workspace_invite_links(name)')
        .eq('workspace_id', workspaceId)
        .eq('status', 'pending')
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}

export async function decideJoinRequest(requestId: string, decision: JoinDecision): Promise<void> {
  const wish = { p_request_id: requestId, p_decision: decision }
  const { data } = await backendClient.rpc('approve_join_request', wish).throwOnError()
  const answer = data as { success: boolean; error?: string } | null
  // The call can succeed and still refuse in its answer, which throwOnError doesn't notice. A null
  // answer counts as a refusal too.
  if (!answer?.success) throw new Error(answer?.error ?? 'Failed')
  // Not awaited: the decision already stands, so a notice that fails is logged and doesn't make
  // the approval look failed.
  if (decision === 'approved') void tellRequester(requestId)
}

async function tellRequester(requestId: string): Promise<void> {
  const { error } = await backendClient.functions.invoke('notify-join-decision', { body: { requestId } })
  if (error) console.warn('[invite-links] Failed to notify approved requester:', error)
}
