/*
 * Opens a tab at the click, asks the `support-view-session` function for a token, builds an
 * address that carries it, and only then sends the waiting tab there. A failure in any of these
 * steps closes the tab and ends in a toast, not in a rejection for the caller.
 */
import { isLiveProductHost } from '~/packages/core/hosts/trustedHosts'
import { readTieredHosts } from '~/packages/core/hosts/tieredHosts'
import { buildViewAsUrl } from '~/packages/core/hosts/workspaceHost'
import { translations } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'

export type ViewedWorkspace = {
  id: string
  name: string
  slug: string | null
  platform_domain: string | null
  subdomain_suffix: string | null
  is_enterprise: boolean | null
}

/** Whose eyes are borrowed: those of a member, or of anybody in a role. Without either an administrator's. */
type Viewer = { member?: { id: string; name: string }; role?: string }

const path = '/auth/support-view'

async function addressOf(workspace: ViewedWorkspace, { member }: Viewer, token: string): Promise<string> {
  const { id, name, slug } = workspace
  // Workspaces without a slug, and pages on other hosts, get the address further down: the same
  // path on the current origin, with the workspace named in the query.
  if (slug && isLiveProductHost()) {
    return buildViewAsUrl({
      slug,
      platformDomain: workspace.platform_domain,
      subdomainSuffix: workspace.subdomain_suffix,
      isEnterprise: workspace.is_enterprise === true,
      tieredEnabled: await readTieredHosts(),
      workspaceId: id,
      workspaceName: name,
      userId: member?.id,
      userName: member?.name,
      path,
      returnUrl: location.href,
      extraParams: { token },
    })
  }
  const url = new URL(path, location.origin)
  // `searchParams` encodes each value, so a return address with a query of its own stays one
  // parameter.
  url.searchParams.set('viewAs', id)
  if (name) url.searchParams.set('viewAsName', name)
  url.searchParams.set('viewAsReturn', location.href)
  url.searchParams.set('token', token)
  return url.href
}

/** Shows a workspace in a new tab as its members see it. Browsers open tabs only at the click, so the address follows. */
export async function openSupportView(workspace: ViewedWorkspace, viewer: Viewer = {}): Promise<void> {
  const { t } = translations
  // Must stay ahead of the first `await`, or the browser may no longer count the tab as an answer
  // to the click. A blocked tab comes back as null, which is looked at only once the address is
  // ready.
  const tab = window.open('', '_blank')
  try {
    const wish = {
      action: 'create',
      target_workspace_id: workspace.id,
      target_user_id: viewer.member?.id,
      simulated_role: viewer.role ?? null,
    }
    const { token } = await callFunction('support-view-session', wish)
    const address = await addressOf(workspace, viewer, token)
    if (!tab) throw new Error(t('admin:supportView.blocked', 'Allow this page to open tabs, then try again'))
    // Cut before the address is set, so the opened page cannot reach this one through
    // `window.opener`. Asking `window.open` for `noopener` would return null and leave no tab to
    // steer.
    tab.opener = null
    tab.location.href = address
  } catch (error) {
    // Otherwise a blank tab would stay behind.
    tab?.close()
    const title = t('admin:supportView.failed', 'Failed to create support-view session')
    showToast({ kind: 'error', title, text: reasonOf(error) })
    return
  }
  const { name } = workspace
  // A member's name wins over a role. `super_admin` reads "super admin"; without either the
  // shorter title is used.
  const role = (viewer.member?.name ?? viewer.role)?.replaceAll('_', ' ')
  showToast({
    title: role
      ? t('admin:supportView.openingAs', 'Opening {{name}} as {{role}} in a new tab', { name, role })
      : t('admin:supportView.opening', 'Opening {{name}} in a new tab', { name }),
  })
}
