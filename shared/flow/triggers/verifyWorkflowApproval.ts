import { postFlowEdgeFunction, readRefusal } from './postFlowEdgeFunction'

export type ApprovalVerification = {
  verified: boolean
  status: string
  approval_id: string
  /** For people, when it is not verified. */
  reason?: string
}

/** Asks the server whether an approval really stands, right before the action that it allows. */
export async function verifyWorkflowApproval(
  approvalId: string,
  expectedStatus = 'approved',
  entityType?: string,
  entityId?: string,
): Promise<ApprovalVerification> {
  const refused = (reason: string) => ({ verified: false, status: 'unknown', approval_id: approvalId, reason })
  try {
    const response = await postFlowEdgeFunction('workflow-approval-verify', {
      approval_id: approvalId,
      expected_status: expectedStatus,
      entity_type: entityType || undefined,
      entity_id: entityId || undefined,
    })
    if (response.ok) return await response.json()
    const { error } = await readRefusal(response)
    return refused(error || `Verification failed (${response.status})`)
  } catch (error) {
    return refused((error instanceof Error && error.message) || 'Network error during verification')
  }
}
