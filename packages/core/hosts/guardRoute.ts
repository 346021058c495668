import { roleRank, type WorkspaceRole } from '~/packages/core/rights/roles'

/** What a page asks of a member: a role, or one of some apps. */
export type RouteAccessRule = { requiredRole?: WorkspaceRole; anyApp?: string[] }

type Landing = {
  pathname: string
  search?: string
  hash?: string
  /** In lower case. */
  enabledAppIds: Set<string>
  isAllAppsIncluded: boolean
  role?: string | null
  /** Runs the platform. */
  isOmnarAdmin: boolean
}

/** Pages that belong to one moment or one record of the workspace that was left. */
const leftBehind = ['/auth', '/login', '/signup', '/create/editor', '/create/website-editor', '/brand/studio/editor']

/** Where to land in another workspace: on the same page if it may be opened there, else on Home. */
export function guardRoute(landing: Landing, ruleOf: (pathname: string) => RouteAccessRule | undefined): string {
  const { pathname, search = '', hash = '', enabledAppIds, isAllAppsIncluded, role, isOmnarAdmin } = landing
  if (pathname === '/' || leftBehind.some((prefix) => pathname.startsWith(prefix))) return '/home'
  const path = pathname + search + hash
  const rule = ruleOf(pathname)
  if (isOmnarAdmin || !rule) return path
  const hasRole = roleRank(role) >= roleRank(rule.requiredRole)
  const apps = rule.anyApp ?? []
  const hasApp = apps.length === 0 || isAllAppsIncluded || apps.some((app) => enabledAppIds.has(app.toLowerCase()))
  return hasRole && hasApp ? path : '/home'
}
