import { tabText } from '~/packages/db/textStore'
import { clearSupportViewSession } from '~/packages/core/workspace/supportView'

const hours = 8

type Preview = {
  /** As one of its members sees it; without it with the groups that the administrator is in. */
  group?: { id: string; name: string }
  /** The page on which it begins. */
  address?: string
}

/** Shows this tab to an administrator as it is for an ordinary member, until they end it. */
export function startMemberPreview(
  { id, name }: { id: string; name: string },
  { group, address = '/brand/hub' }: Preview = {},
): void {
  const expires_at = new Date(Date.now() + hours * 3600_000).toISOString()
  const view = {
    workspace_id: id,
    workspace_name: name,
    group_id: group?.id,
    group_name: group?.name,
    simulated_role: 'editor',
    initiator_type: 'workspace_admin',
    expires_at,
  }
  tabText.set('support_view_session', JSON.stringify(view))
  // Everything on the page was read with the rights from before.
  location.assign(address)
}

export function endMemberPreview(): void {
  clearSupportViewSession()
  location.reload()
}
