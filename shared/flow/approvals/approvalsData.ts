import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { postFlowEdgeFunction, readRefusal } from '~/shared/flow/triggers/postFlowEdgeFunction'
import { approvalStatus, type ApprovalPeople } from './approvals'
import { waiting } from './waitingApprovalsQuery'

/** Everything that shows or counts approvals. */
export const approvalLists = [
  'unified-approvals',
  'flow-pending-approvals',
  'workflow-approval-by-id',
  'open-approval-count',
  'approved-acts',
  'home-facts',
]

export const refreshApprovals = (queryClient: QueryClient) =>
  Promise.all(approvalLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))

export function openApprovalCountQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['open-approval-count', workspaceId],
    queryFn: async ({ signal }): Promise<number> => {
      const { count } = await backendClient
        .rpc('filter_approvals', waiting(workspaceId), { head: true, count: 'exact' })
        .abortSignal(signal)
        .throwOnError()
      return count ?? 0
    },
    enabled: workspaceId !== '',
  })
}

/** One approval, and whether this person may decide about it; null where there is none. */
export const approvalQuery = (id: string) =>
  queryOptions({
    queryKey: ['workflow-approval-by-id', id],
    queryFn: async ({ signal }) => {
      const [{ data }, { data: canDecide }] = await Promise.all([
        backendClient.from('workflow_approvals').select().eq('id', id).abortSignal(signal).maybeSingle().throwOnError(),
        backendClient
          .rpc('can_decide_approval', { p_approval_id: id }, { get: true })
          .abortSignal(signal)
          .throwOnError(),
      ])
      // The clock of the page moves by the minute: what was just refused as too late may not read as pending.
      return data && { ...data, status: approvalStatus(data, new Date()), canDecide }
    },
    staleTime: 30_000,
  })

/** Names and faces by the ids of people, also of those who have left. */
export async function readApprovalPeople(ids: string[]): Promise<ApprovalPeople> {
  if (ids.length === 0) return new Map()
  const { data } = await backendClient
    .rpc('resolve_users_by_omnar_ids', { p_omnar_user_ids: ids }, { get: true })
    .throwOnError()
  return new Map(
    data.map(({ omnar_user_id, display_name, email, avatar_url }) => [
      omnar_user_id,
      { displayName: display_name ?? '', email: email ?? '', avatarUrl: avatar_url ?? '' },
    ]),
  )
}

export type ApprovalAct = {
  approvalId: string
  action: 'approve' | 'reject' | 'claim' | 'reassign' | 'cancel'
  reason?: string
  approverIds?: string[]
}

/** Why the server refuses, as it says it and in the person's language. */
const refusals = [
  text('common:approval.expired', 'This approval has expired'),
  text('common:approval.decided', 'Somebody has already decided'),
  text('common:approval.others', 'Somebody else is asked for this approval'),
  text('common:approval.notTheirs', 'This approval can only go to a colleague who may decide on it'),
]

/** What somebody does with an approval. A refusal says why. */
export async function actOnApproval({ approvalId, action, reason, approverIds }: ApprovalAct): Promise<void> {
  const body = { action, approval_id: approvalId, ...(reason && { reason }), new_approver_ids: approverIds }
  const response = await postFlowEdgeFunction('workflow-approval-action', body)
  if (response.ok) return
  const { error } = await readRefusal(response)
  const known = refusals.find(({ english }) => english === error)
  if (known) throw Object.assign(new Error(translations.t(known.key, known.english)), { code: 'P0001' })
  throw new Error(error || (action === 'cancel' ? 'Failed to cancel request' : `Failed to ${action}`))
}
