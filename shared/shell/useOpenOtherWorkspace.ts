import { matchPath, useLocation, useNavigate } from 'react-router'
import { guardRoute, type RouteAccessRule } from '~/packages/core/hosts/guardRoute'
import { enabledApps } from '~/packages/core/rights/enabledApps'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { useWorkspaceSwitch } from '~/packages/core/workspace/useWorkspaceSwitch'
import type { MyMembership } from '~/packages/core/workspace/workspacesData'
import { useFeatures } from '~/shared/nav/featureContext'
import { currentNavItem } from '~/shared/nav/navItems'

/**
 * Opens another workspace on the same page, or on Home where that page is not open to the person there. A record stays
 * behind: the other workspace opens the list of its kind.
 */
export function useOpenOtherWorkspace() {
  const location = useLocation()
  const navigate = useNavigate()
  const { navigation, routes } = useFeatures()
  const { isOmnarAdmin } = useOmnarContext()
  const { switchWorkspace } = useWorkspaceSwitch()

  const ruleOf = (pathname: string): RouteAccessRule | undefined => {
    const entry = currentNavItem(navigation, pathname)
    if (!entry) return undefined
    return { requiredRole: entry.minRole && 'admin', anyApp: entry.appId ? [entry.appId] : [] }
  }

  return async ({ workspace_id, role, apps }: MyMembership) => {
    const { apps: enabledAppIds, isAllAppsIncluded } = enabledApps(apps)
    const isRecord = routes.some(({ path }) => path.includes(':') && matchPath(path, location.pathname))
    const list = currentNavItem(navigation, location.pathname)?.href ?? '/home'
    const page = isRecord ? { pathname: list } : location
    const landing = guardRoute({ ...page, enabledAppIds, isAllAppsIncluded, role, isOmnarAdmin }, ruleOf)
    const isHere = landing === location.pathname + location.search + location.hash
    if ((await switchWorkspace(workspace_id)) && !isHere) await navigate(landing)
  }
}
