import { forgetMyWorkspaces } from '~/packages/core/workspace/workspacesData'
import { backendClient } from '~/packages/db/backendClient'
import { getOmnarSession, setOmnarSession } from '~/packages/db/sessionStore'
import { localText } from '~/packages/db/textStore'

/** Makes a workspace that the person has just joined or made the one they work in. The next page load opens it. */
export async function enterNewWorkspace(workspaceId: string): Promise<void> {
  forgetMyWorkspaces()
  localText.set('hub_workspace_id', workspaceId)
  const session = getOmnarSession()
  if (session) setOmnarSession({ ...session, tenant_id: workspaceId })
  const { error } = await backendClient.functions.invoke('set-workspace-context', {
    body: { workspace_id: workspaceId },
  })
  // The token names the workspace from its next renewal on; nothing here waits for that.
  if (!error) await backendClient.auth.refreshSession()
}
