import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'

const requestColumns =
  'id, title, status, priority, request_number, request_type_id, assigned_to, requested_by, created_at, sla_response_due_at, sla_deadline, request_source, type:hub_request_types(name)'

/** The page shows that a part failed; the console says why. */
async function told<T>(part: string, signal: AbortSignal, read: PromiseLike<T>): Promise<T> {
  try {
    return await read
  } catch (error) {
    if (!signal.aborted) console.error(`[MyWork] ${part} query failed:`, error)
    throw error
  }
}

const requests = (workspaceId: string, signal: AbortSignal) =>
  backendClient
    .from('hub_work_requests')
    .select(requestColumns)
    .eq('workspace_id', workspaceId)
    // Those that only repeat an approval stand among the approvals.
    .is('ai_metadata->>approval_id', null)
    .order('sla_deadline', { nullsFirst: false })
    .order('created_at')
    .abortSignal(signal)

/** What colleagues ask of this person. */
export function assignedRequestsQuery(workspaceId: string, userId: string) {
  return queryOptions({
    queryKey: ['my-requests', workspaceId, userId],
    queryFn: async ({ signal }) => {
      const found = requests(workspaceId, signal).eq('assigned_to', userId).not('status', 'in', '(closed,rejected)')
      return (await told('requests', signal, found.throwOnError())).data
    },
    enabled: workspaceId !== '' && userId !== '',
  })
}

/**
 * Requests on which nobody works before this person has agreed, as the one to whom whoever asks reports. Administrators
 * decide where there is none.
 */
export function requestsToApproveQuery(workspaceId: string, userId: string, isAdmin: boolean) {
  return queryOptions({
    queryKey: ['my-requests-to-approve', workspaceId, userId, isAdmin],
    queryFn: async ({ signal }) => {
      const found = requests(workspaceId, signal)
        .eq('approval_status', 'pending')
        .or(isAdmin ? `manager_id.eq.${userId},manager_id.is.null` : `manager_id.eq.${userId}`)
        .not('status', 'in', '(closed,rejected,completed)')
      return (await told('pending approval requests', signal, found.throwOnError())).data
    },
    enabled: workspaceId !== '' && userId !== '',
  })
}

export type MyRequest = AnswerOf<typeof assignedRequestsQuery>[number]

/** Older approvals of requests, in whatever workspace. */
export function olderApprovalsQuery(userId: string) {
  return queryOptions({
    queryKey: ['my-older-approvals', userId],
    queryFn: async ({ signal }) => {
      const found = backendClient
        .from('hub_request_approvals')
        .select('id, request_id, created_at, request:hub_work_requests(title, request_number, requested_by)')
        .eq('approver_id', userId)
        .is('decision', null)
        .order('created_at')
        .abortSignal(signal)
      return (await told('approvals', signal, found.throwOnError())).data
    },
    enabled: userId !== '',
  })
}

export type OlderApproval = AnswerOf<typeof olderApprovalsQuery>[number]

export async function decideOlderApproval(decision: { p_approval_id: string; p_decision: 'approved' | 'rejected' }) {
  await backendClient.rpc('decide_request_approval', decision).throwOnError()
}

/** The latest comments on tasks that name this person. */
export function mentionsQuery(workspaceId: string, userId: string) {
  return queryOptions({
    queryKey: ['my-mentions', workspaceId, userId],
    queryFn: async ({ signal }) => {
      const found = backendClient
        .from('hub_task_comment_mentions')
        .select(
          'id, comment_id, created_at, comment:hub_task_comments(content, created_by, task:hub_tasks(id, title, deleted_at))',
        )
        .eq('workspace_id', workspaceId)
        .eq('user_id', userId)
        .order('created_at', { ascending: false })
        .limit(50)
        .abortSignal(signal)
      const { data } = await told('mentions', signal, found.throwOnError())
      return data.filter(({ comment }) => comment?.task && !comment.task.deleted_at)
    },
    enabled: workspaceId !== '' && userId !== '',
  })
}

export type Mention = AnswerOf<typeof mentionsQuery>[number]
