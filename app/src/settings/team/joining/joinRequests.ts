import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** People who asked to join and wait for an answer, the longest waiting first. */
export function joinRequestsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['join-requests', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workspace_join_requests')
        .select('id, email, email_domain, requested_role, created_at, link:workspace_invite_links(name)')
        .eq('workspace_id', workspaceId)
        .eq('status', 'pending')
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}

export type JoinRequest = {
  id: string
  email: string
  email_domain: string | null
  requested_role: string
  created_at: string
  /** Without one they ask because of their address. */
  link: { name: string } | null
}

export type Decision = { request: JoinRequest; isApproved: boolean; note?: string }

export async function decideJoinRequest({ request: { id, link }, isApproved, note }: Decision): Promise<void> {
  const p_request_id = id
  if (link) {
    const wish = { p_request_id, p_decision: isApproved ? 'approved' : 'denied' }
    const { data } = await backendClient.rpc('approve_join_request', wish).throwOnError()
    const answer = data as { success: boolean; error?: string } | null
    if (!answer?.success) throw Object.assign(new Error(answer?.error ?? 'Failed'), { code: 'P0001' })
  } else if (isApproved) {
    await backendClient.rpc('approve_workspace_join_request', { p_request_id }).throwOnError()
  } else {
    const refusal = { p_request_id, p_note: note?.trim() || undefined }
    await backendClient.rpc('deny_workspace_join_request', refusal).throwOnError()
  }
  if (isApproved) void tellRequester(id)
}

async function tellRequester(requestId: string): Promise<void> {
  const { error } = await backendClient.functions.invoke('notify-join-decision', { body: { requestId } })
  if (error) console.warn('[invite-links] Failed to notify approved requester:', error)
}

/** Nobody decides about them any more. They may ask again. */
export async function dismissJoinRequests(workspaceId: string): Promise<void> {
  await backendClient
    .from('workspace_join_requests')
    .update({ status: 'cancelled', decided_at: new Date().toISOString() })
    .eq('workspace_id', workspaceId)
    .eq('status', 'pending')
    .throwOnError()
}
