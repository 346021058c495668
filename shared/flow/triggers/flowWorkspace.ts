import { getOmnarSession } from '~/packages/db/sessionStore'
import { localText } from '~/packages/db/textStore'

/**
 * The workspace whose workflows run. It is looked up each time: a remembered one would outlive a switch of workspace
 * or a sign-out, and events would reach the wrong company.
 */
export async function resolveFlowWorkspace(): Promise<string> {
  const id = getOmnarSession()?.tenant_id || localText.get('hub_workspace_id')
  if (!id) throw new Error('[FlowEdge] Cannot resolve flow workspace: no tenant ID in session')
  return id
}
