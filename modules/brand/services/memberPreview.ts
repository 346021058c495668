import { tabText } from '~/packages/db/textStore'
import { clearSupportViewSession } from '~/packages/core/workspace/supportView'

const hours = 8

/** Shows this tab to an administrator as it is for an ordinary member, until they end it. */
export function startMemberPreview({ id, name }: { id: string; name: string }): void {
  const expires_at = new Date(Date.now() + hours * 3600_000).toISOString()
  const view = {
    workspace_id: id,
    workspace_name: name,
    simulated_role: 'editor',
    initiator_type: 'workspace_admin',
    expires_at,
  }
  tabText.set('support_view_session', JSON.stringify(view))
  // Everything on the page was read with the rights from before.
  location.assign('/brand/hub')
}

export function endMemberPreview(): void {
  clearSupportViewSession()
  location.reload()
}
