import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { postFlowEdgeFunction, readRefusal } from '~/shared/flow/triggers/postFlowEdgeFunction'
import type { Approval } from './approvals'

const columns =
  'id, entity_type, entity_id, approval_type, status, message, requested_by, approver_ids, rejection_reason, approved_by, rejected_by, approved_at, rejected_at, expires_at, created_at, trigger_context'

/** The latest approvals that concern a person. */
export function approvalsQuery(workspaceId: string, userId: string) {
  return queryOptions({
    queryKey: ['unified-approvals', workspaceId, userId],
    queryFn: async ({ signal }): Promise<Approval[]> => {
      const { data } = await backendClient
        .from('workflow_approvals')
        .select(columns)
        .eq('workspace_id', workspaceId)
        .or(`requested_by.eq.${userId},approver_ids.cs.{${userId}},approver_ids.is.null,approver_ids.eq.{}`)
        .order('created_at', { ascending: false })
        .limit(200)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '' && userId !== '',
  })
}

export type Decision = { approvalId: string; action: 'approve' | 'reject'; reason?: string }

export async function decideApproval({ approvalId, action, reason }: Decision): Promise<void> {
  const body = { action, approval_id: approvalId, ...(reason && { reason }) }
  const response = await postFlowEdgeFunction('workflow-approval-action', body)
  if (response.ok) return
  const { error } = await readRefusal(response)
  throw new Error(error || `Failed to ${action}`)
}
