import { guardRoute, type RouteAccessRule } from '~/packages/core/hosts/guardRoute'
import { enabledApps } from '~/packages/core/rights/enabledApps'
import { backendClient } from '~/packages/db/backendClient'

type Place = { pathname: string; search: string; hash: string }

/**
 * Where somebody lands in another workspace: on the same page, or on Home where that page is not theirs there. What
 * they may do is read anew, for it may have changed since the list of workspaces was. Never fails.
 */
export async function resolveLandingAfterSwitch(
  workspaceId: string,
  userId: string,
  place: Place,
  ruleOf: (pathname: string) => RouteAccessRule | undefined,
): Promise<string> {
  if (!userId) return '/home'
  try {
    const [membership, apps] = await Promise.all([
      backendClient
        .from('memberships')
        .select('role')
        .eq('workspace_id', workspaceId)
        .eq('user_id', userId)
        .eq('status', 'active')
        .maybeSingle(),
      backendClient.from('workspace_apps').select('app_id, enabled').eq('workspace_id', workspaceId),
    ])
    const { apps: enabledAppIds, isAllAppsIncluded } = enabledApps(apps.data ?? [])
    const { pathname, search, hash } = place
    const rights = { role: membership.data?.role, enabledAppIds, isAllAppsIncluded, isOmnarAdmin: false }
    return guardRoute({ pathname, search, hash, ...rights }, ruleOf)
  } catch (error) {
    console.warn('[WorkspaceSwitcher] Pre-flight failed; landing on /home', error)
    return '/home'
  }
}
