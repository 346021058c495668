import { getOmnarSession } from '~/packages/db/sessionStore'
import { resolveFlowWorkspace } from './flowWorkspace'
import { postFlowEdgeFunction, readRefusal } from './postFlowEdgeFunction'

/** Something that happened, which workflows may wait for. */
export type FlowTriggerRequest = {
  /** App, object and event, such as "sales.deal.updated". */
  triggerType: string
  /** The kind of approval that the action may need. */
  approvalType?: string
  workspaceId?: string
  actorId?: string
  entityType: string
  entityId: string
  data: Record<string, unknown>
}

export type FlowTriggerResult = {
  triggered: boolean
  requiresApproval: boolean
  approvalId?: string
  approvalUrl?: string
  /** Missing only when nobody answered. */
  existingApproval?: boolean
  approvalStatus?: string
  approvalMessage?: string
}

/** Whether the engine was reached. If not, a guarded action must stop and offer to try again. */
export const wasAnswered = (result: FlowTriggerResult): boolean => result.existingApproval !== undefined

export async function resolveTriggerContext({ workspaceId, actorId, data }: FlowTriggerRequest) {
  const session = getOmnarSession()
  const findWorkspace = () =>
    resolveFlowWorkspace().catch((error: unknown) => {
      console.warn(
        '[FlowTrigger] Could not resolve workflow workspace ID — falling back to omnar_tenant_id. In Mode A, pass workspaceId explicitly from your workspace context.',
        error,
      )
      return session?.tenant_id ?? ''
    })
  return {
    workspaceId: workspaceId || (await findWorkspace()),
    actorId: actorId || session?.user_id || '',
    // Whatever the caller wrote there, the event belongs to the workspace of the session.
    data: { ...data, omnar_tenant_id: session?.tenant_id || undefined },
  }
}

/** The engine's answer, or undefined when it refused, which only the console learns. */
async function send(request: FlowTriggerRequest): Promise<Response | undefined> {
  const context = await resolveTriggerContext(request)
  const response = await postFlowEdgeFunction('workflow-fire-trigger', {
    trigger_type: request.triggerType,
    approval_type: request.approvalType,
    workspace_id: context.workspaceId,
    actor_id: context.actorId,
    entity_type: request.entityType,
    entity_id: request.entityId,
    data: context.data,
  })
  if (response.ok) return response
  const refusal = await readRefusal(response)
  console.error(`[FlowTrigger] workflow-fire-trigger ${response.status}:`, refusal.error ?? refusal)
  return undefined
}

/** Tells workflows of a change that has been made. Nobody waits for it, and it never fails. */
export async function fireFlowTrigger(request: FlowTriggerRequest): Promise<void> {
  try {
    await send(request)
  } catch (error) {
    console.error('[FlowTrigger] fireFlowTrigger failed:', error)
  }
}

type Answer = {
  triggered?: boolean
  requires_approval?: boolean
  approval_id?: string
  approval_url?: string
  existing_approval?: boolean
  approval_status?: string
  approval_message?: string
}

/** Asks before an action whether somebody has to approve it. See `wasAnswered`. */
export async function fireFlowTriggerWithApproval(request: FlowTriggerRequest): Promise<FlowTriggerResult> {
  try {
    const response = await send(request)
    if (response) return readAnswer(await response.json())
  } catch (error) {
    console.error('[FlowTrigger] fireFlowTriggerWithApproval failed:', error)
  }
  return { triggered: false, requiresApproval: false }
}

const readAnswer = (answer: Answer): FlowTriggerResult => ({
  triggered: answer.triggered ?? false,
  requiresApproval: answer.requires_approval ?? false,
  approvalId: answer.approval_id,
  approvalUrl: answer.approval_url,
  existingApproval: answer.existing_approval ?? false,
  approvalStatus: answer.approval_status,
  approvalMessage: answer.approval_message,
})
