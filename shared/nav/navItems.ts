import { aiFlag } from '~/packages/core/rights/featureFlags'
import { opensArea } from '~/packages/core/rights/opensArea'
import type { Text } from '~/packages/core/text'
import type { AccessLevel, ModuleKey } from '~/packages/core/rights/modulePermissions'

/** Who sees something. Without any of these everyone does. */
export type Guard = {
  /** A module in which the member needs a level. */
  permission?: ModuleKey
  /** "view" unless said otherwise. */
  permissionLevel?: AccessLevel
  /** An app that the workspace must have switched on. */
  appId?: string
  /** Administrators and owners, or the people who run the platform. */
  minRole?: 'admin' | 'owner' | 'operator'
  /** Beside administrators those who manage people see it, too. */
  isAlsoForHr?: boolean
  /** What the role of an operator must open, such as "workspaces". */
  operatorArea?: string | readonly string[]
  /** Gone in workspaces that do without stock and orders. */
  isForStock?: boolean
  /** A feature that the workspace may have hidden. */
  featureKey?: string
  internalOnly?: boolean
  enterpriseOnly?: boolean
  /** Where whoever may not open it is led; Home without it. */
  instead?: string
  /** People who hold shares of the company without working there. */
  isForHolders?: boolean
  /** What an employee sees of themselves: rights do not matter, only that its app is on. */
  employeeView?: boolean
  /** Apps of which one must be on for an employee's own view. */
  selfServiceAppIds?: string[]
  selfServiceAnchor?: boolean
}

export type NavItem = Guard & {
  href: string
  /** An administrator switches an entry off by this name; its address, unless said otherwise. */
  id?: string
  /** Other entries without which this one makes no sense. */
  linkedNavItemIds?: string[]
  /** It stands in its panel from the first day. Others wait at the end of it until the workspace uses them. */
  isBasic?: boolean
  /** Current on its own page only, not on those below it. */
  exactMatch?: boolean
  /** Further addresses that belong to the entry, with and without what is below them. */
  activePrefixes?: string[]
  activeExactPaths?: string[]
  /**
   * Beginnings of addresses, here and in another section that has the same pages: who may not open the one is led to the other,
   * and who may open both sees the entry of the first section.
   */
  twin?: [here: string, there: string]
  newTab?: boolean
  /** Its page opens also to whoever does not have the entry: it shows each person what they may see. */
  isOpenToAll?: boolean
  /** Opens the sheet of news over the page in place of another page. */
  opensCatchUp?: boolean
  /** Its number is of news for the person, and stands on the rail and the bar of tabs, too. */
  countsNews?: boolean
}

export type NavVisibilityContext = {
  /** Then Home shows what others share, and only the platform has pages beside it. */
  isWithoutWorkspace: boolean
  canAccess: (module: ModuleKey, level: AccessLevel) => boolean
  isAdminOrOwner: boolean
  /** What the person's role on the platform opens, "*" for all of it. Absent for everyone else. */
  operatorAreas?: readonly string[]
  isWithoutStock?: boolean
  isHolder?: boolean
  /** Absent while it is not known which apps are on, and where all are. */
  enabledAppIds?: ReadonlySet<string>
  featureVisibility: Readonly<Record<string, boolean>>
  disabledNavItemIds: ReadonlySet<string>
  isInternalWorkspace: boolean
  isEnterprise: boolean
}

export type NavGroup<Item extends NavItem = NavItem> = { id: string; title?: Text; items: Item[] }
export type NavSection<Item extends NavItem = NavItem> = {
  id: string
  permissions?: ModuleKey[]
  groups: NavGroup<Item>[]
}

export const navItemId = (item: NavItem): string => item.id ?? item.href

/** Without these nobody could switch the others on again. */
export const alwaysOnNavItems: ReadonlySet<string> = new Set(['/home', '/settings/navigation', '/settings/team'])

export const isBelow = (pathname: string, base: string) =>
  pathname === base || (base !== '/' && pathname.startsWith(`${base}/`))

/** An address whose query chooses a tab or a type lights only the entry that leads to just that. */
export function isNavItemActive(item: NavItem, pathname: string, search = ''): boolean {
  const [base = '', query] = item.href.split(/\?(.*)/s)
  if (query !== undefined) return pathname === base && search === `?${query}`
  if (item.exactMatch ? pathname === base : isBelow(pathname, base)) return !/tab=|type=/.test(search)
  const isOther = item.activePrefixes?.some((prefix) => isBelow(pathname, prefix))
  return isOther || (item.activeExactPaths?.includes(pathname) ?? false)
}

/** The entry that the page belongs to, also where its address chooses a tab that no entry names. */
export function currentNavItem<Item extends NavItem>(items: Item[], pathname: string, search = ''): Item | undefined {
  const longestFirst = items.toSorted((a, b) => b.href.length - a.href.length)
  return (
    longestFirst.find((item) => isNavItemActive(item, pathname, search)) ??
    longestFirst.find((item) => isNavItemActive(item, pathname)) ??
    longestFirst.find((item) => isBelow(pathname, item.href))
  )
}

const pathOf = (item: NavItem) => item.href.split('?')[0] ?? ''

/** Whether the area around a page says who may open it, rather than the entry that it stands with. */
export function isAreaNearer(area: { href: string }, entry: NavItem, pathname: string): boolean {
  const own = pathOf(entry)
  const others = [...(entry.activePrefixes ?? []), ...(entry.activeExactPaths ?? [])]
  const reach = Math.max(0, ...[own, ...others].filter((base) => isBelow(pathname, base)).map((base) => base.length))
  return area.href !== own && area.href.length >= reach
}

/** The section that an address lies in, also where no entry leads to its page: that of the nearest entry above or beside it. */
export function sectionAt<Item extends NavItem & { section: string }>(
  items: Item[],
  pathname: string,
): Item['section'] | undefined {
  const own = currentNavItem(items, pathname)
  if (own) return own.section
  for (let above = pathname; above; above = above.slice(0, above.lastIndexOf('/'))) {
    const beside = items.find((item) => isBelow(pathOf(item), above))
    if (beside) return beside.section
  }
  return undefined
}

export function isNavItemVisible(item: Guard & Partial<NavItem>, context: NavVisibilityContext): boolean {
  const { enabledAppIds, disabledNavItemIds } = context
  const isOn = (appId: string) => enabledAppIds?.has(appId.toLowerCase()) ?? true
  const id = item.id ?? item.href ?? ''
  // Whoever runs the platform has their own pages in place of Home.
  const isOfWorkspace = item.href !== '/home' || context.operatorAreas !== undefined
  if (context.isWithoutWorkspace && item.href && isOfWorkspace && item.minRole !== 'operator') return false
  if (item.isForHolders && !context.isHolder) return false
  if (item.internalOnly && !context.isInternalWorkspace) return false
  if (item.enterpriseOnly && !context.isEnterprise) return false
  if (disabledNavItemIds.has(id) && !alwaysOnNavItems.has(id)) return false
  if (item.linkedNavItemIds?.some((linked) => disabledNavItemIds.has(linked))) return false
  if (item.employeeView) {
    return (!item.appId || isOn(item.appId)) && (!item.selfServiceAppIds?.length || item.selfServiceAppIds.some(isOn))
  }
  const { operatorAreas } = context
  if (item.minRole === 'operator' && !operatorAreas) return false
  if (item.operatorArea && ![item.operatorArea].flat().some((area) => opensArea(operatorAreas, area))) return false
  if (item.isForStock && context.isWithoutStock) return false
  const isRoleHeld = context.isAdminOrOwner || (item.isAlsoForHr && context.canAccess('hr', 'manage'))
  if ((item.minRole === 'admin' || item.minRole === 'owner') && !isRoleHeld) return false
  // An app that is on opens what else is hidden, but not AI.
  if (item.featureKey === aiFlag && context.featureVisibility[aiFlag] === false) return false
  if (item.appId && enabledAppIds) {
    if (!isOn(item.appId)) return false
  } else if (item.featureKey && context.featureVisibility[item.featureKey] === false) return false
  return !item.permission || context.canAccess(item.permission, item.permissionLevel ?? 'view')
}

/** A group of an employee's own views disappears whole when none of their apps is on. */
export function isSelfServiceGroupHidden(group: NavGroup, enabledAppIds?: ReadonlySet<string>): boolean {
  const { items } = group
  const appsOf = (item: NavItem) => [...(item.appId ? [item.appId] : []), ...(item.selfServiceAppIds ?? [])]
  const isOwnView = (item: NavItem) =>
    item.employeeView === true && (item.selfServiceAnchor === true || appsOf(item).length > 0)
  const apps = items.flatMap(appsOf).map((app) => app.toLowerCase())
  if (!enabledAppIds || apps.length === 0 || !items.every(isOwnView)) return false
  return !apps.some((app) => enabledAppIds.has(app))
}

/** What the member may see, without the groups and sections that this leaves empty. */
export function filterNavSections<Item extends NavItem, Section extends NavSection<Item>>(
  sections: Section[],
  context: NavVisibilityContext,
): Section[] {
  return sections.flatMap((section) => {
    if (section.permissions && !section.permissions.some((module) => context.canAccess(module, 'view'))) return []
    const groups = section.groups
      .filter((group) => !isSelfServiceGroupHidden(group, context.enabledAppIds))
      .map((group) => ({ ...group, items: group.items.filter((item) => isNavItemVisible(item, context)) }))
      .filter((group) => group.items.length > 0)
    return groups.length > 0 ? [{ ...section, groups }] : []
  })
}

/** The address of the same page in another section, where that is open and this one is not. */
export function twinAddress<Item extends NavItem>(items: Item[], open: Item[], pathname: string): string | undefined {
  const [here = '', there = ''] = currentNavItem(items, pathname)?.twin ?? []
  const address = there + pathname.slice(here.length)
  const other = here && pathname.startsWith(here) ? currentNavItem(open, address) : undefined
  return other?.twin ? address : undefined
}
