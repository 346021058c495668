import { matchPath, useLocation, useNavigate } from 'react-router'
import type { RouteAccessRule } from '~/packages/core/hosts/guardRoute'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceSwitch } from '~/packages/core/workspace/useWorkspaceSwitch'
import { useFeatures } from '~/shared/nav/featureContext'
import { currentNavItem } from '~/shared/nav/navItems'

/**
 * Opens another workspace on the same page, or on Home where that page is not open to the person there. A record stays
 * behind: the other workspace opens the list of its kind.
 */
export function useOpenOtherWorkspace() {
  const location = useLocation()
  const navigate = useNavigate()
  const userId = useUserId()
  const { navigation, routes } = useFeatures()
  const { switchWorkspace } = useWorkspaceSwitch()

  const ruleOf = (pathname: string): RouteAccessRule | undefined => {
    const entry = currentNavItem(navigation, pathname)
    if (!entry) return undefined
    return { requiredRole: entry.minRole && 'admin', anyApp: entry.appId ? [entry.appId] : [] }
  }

  return async (workspaceId: string) => {
    const isRecord = routes.some(({ path }) => path.includes(':') && matchPath(path, location.pathname))
    const list = currentNavItem(navigation, location.pathname)?.href ?? '/home'
    const page = isRecord ? { pathname: list, search: '', hash: '' } : location
    const { resolveLandingAfterSwitch } = await import('~/packages/core/workspace/resolveLandingAfterSwitch')
    const landing = await resolveLandingAfterSwitch(workspaceId, userId, page, ruleOf)
    const isHere = landing === location.pathname + location.search + location.hash
    // A page that is closed there would say so for a moment.
    await switchWorkspace(workspaceId, isHere ? undefined : () => navigate(landing))
  }
}
