import { getOmnarSession, setOmnarSession } from '~/packages/db/sessionStore'
import { localText } from '~/packages/db/textStore'
import { readSupportViewSession } from './supportView'
import type { MyMembership } from './workspacesData'

/** Fired on the window when another workspace is current, or when the current one changed. */
export const workspaceChanged = 'hub:workspace-changed'

/** The workspace that this tab shows; empty before one is chosen. */
export function getCurrentWorkspaceId(): string {
  return readSupportViewSession()?.workspaceId ?? getOmnarSession()?.tenant_id ?? ''
}

/** The one worked in last, as long as the person still belongs to it. */
export function chooseWorkspace(memberships: MyMembership[], last: string): MyMembership | undefined {
  return memberships.find((membership) => membership.workspace_id === last) ?? memberships[0]
}

/** Makes a workspace the one that every request names, in all tabs. */
export function enterWorkspace({ workspace, role, profile }: MyMembership): void {
  const session = getOmnarSession()
  if (!session) return
  localText.set('hub_workspace_id', workspace.id)
  localText.set('cached_current_workspace', JSON.stringify(workspace))
  const place = { tenant_id: workspace.id, tenant_name: workspace.name, role }
  const person = {
    display_name: profile?.display_name || session.display_name,
    avatar_url: profile?.avatar_url || session.avatar_url,
  }
  const entered = { ...session, ...place, ...person }
  if (JSON.stringify(entered) !== JSON.stringify(session)) setOmnarSession(entered)
  window.dispatchEvent(new CustomEvent(workspaceChanged))
}
