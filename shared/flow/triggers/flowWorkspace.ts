import { getOmnarSession } from '~/packages/db/sessionStore'
import { localText } from '~/packages/db/textStore'
import { postFlowEdgeFunction, readRefusal } from './postFlowEdgeFunction'

/**
 * The workspace whose workflows run. It is looked up each time: a remembered one would outlive a switch of workspace
 * or a sign-out, and events would reach the wrong company.
 */
export async function resolveFlowWorkspace(): Promise<string> {
  const id = getOmnarSession()?.tenant_id || localText.get('hub_workspace_id')
  if (!id) throw new Error('[FlowEdge] Cannot resolve flow workspace: no tenant ID in session')
  return id
}

/** The same for the pages that build workflows, which may be the first to need one. */
export async function ensureFlowWorkspace(): Promise<string> {
  const known = localText.get('hub_workspace_id')
  if (known) return known
  const session = getOmnarSession()
  if (!session?.tenant_id) throw new Error('Cannot resolve flow workspace: no tenant ID in session')
  const response = await postFlowEdgeFunction('workflow-workspace-provision', {
    omnar_tenant_id: session.tenant_id,
    omnar_user_id: session.user_id || undefined,
    tenant_name: session.tenant_name || 'Workspace',
  })
  if (!response.ok) {
    const { error } = await readRefusal(response)
    throw new Error(error || `workspace provision failed (${response.status})`)
  }
  const { workspace_id: id }: { workspace_id?: string } = await response.json()
  if (!id) throw new Error('workspace provision returned empty workspace_id')
  if (getOmnarSession()?.tenant_id === session.tenant_id) localText.set('hub_workspace_id', id)
  return id
}
