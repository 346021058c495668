import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { JsonObject } from '~/packages/db/jsonObject'

export type ApprovalState = { status: string; approvalId: string | null; approvedAt: string | null }

/** What was last decided about an act on a record, read afresh. A wish that nobody answered in time reads as "expired". */
export async function readApprovalByEntity(
  workspaceId: string,
  entityType: string,
  entityId: string,
): Promise<ApprovalState> {
  const { data } = await backendClient
    .from('workflow_approvals')
    .select('id, status, expires_at, approved_at')
    .match({ workspace_id: workspaceId, entity_type: entityType, entity_id: entityId })
    .order('created_at', { ascending: false })
    .limit(10)
    .throwOnError()
  const isLate = (row: { expires_at: string | null }) =>
    row.expires_at !== null && Date.parse(row.expires_at) < Date.now()
  // Somebody may have asked again while the approval still stands.
  const row = data.find((one) => one.status === 'approved' && !isLate(one)) ?? data[0]
  if (!row) return { status: 'none', approvalId: null, approvedAt: null }
  const isExpired = isLate(row) && ['pending', 'approved'].includes(row.status)
  return { status: isExpired ? 'expired' : row.status, approvalId: row.id, approvedAt: row.approved_at }
}

export const approvalQuery = (id: string) =>
  queryOptions({
    queryKey: ['workflow-approval-by-id', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workflow_approvals')
        .select('id, status, message, approver_ids, requested_by, created_at, expires_at')
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
  })

export type ApprovalWish = {
  workspaceId: string
  userId: string
  /** What one wants to do: "file_download". */
  kind: string
  entityId: string
  /** The record by its name. */
  name: string
  message: string
}

const days = 14

/** Asks for an approval. The database knows who decides about the record. */
export async function requestApproval({ workspaceId, userId, kind, entityId, name, message }: ApprovalWish) {
  const trigger_context: JsonObject = { file_name: name }
  await backendClient
    .from('workflow_approvals')
    .insert({
      workspace_id: workspaceId,
      entity_type: kind,
      entity_id: entityId,
      approval_type: kind,
      requested_by: userId,
      message: message.trim() || null,
      trigger_context,
      expires_at: new Date(Date.now() + days * 24 * 3600_000).toISOString(),
    })
    .throwOnError()
}
