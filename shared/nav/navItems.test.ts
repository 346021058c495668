import { expect, it } from 'vitest'
import {
  currentNavItem,
  filterNavSections,
  isAreaNearer,
  isNavItemActive,
  isNavItemVisible,
  sectionAt,
  twinAddress,
  type Guard,
  type NavItem,
  type NavVisibilityContext,
} from './navItems'

it.each<[NavItem, string, boolean]>([
  [{ href: '/customers/deals' }, '/customers/deals/42', true],
  [{ href: '/customers/deals' }, '/customers/deals/42?tab=board', false],
  [{ href: '/customers/deals' }, '/customers/dealsheets', false],
  [{ href: '/customers', exactMatch: true }, '/customers', true],
  [{ href: '/customers', exactMatch: true }, '/customers/deals', false],
  [{ href: '/ops/payroll?view=runs' }, '/ops/payroll?view=runs', true],
  [{ href: '/ops/payroll?view=runs' }, '/ops/payroll?view=runs&x=1', false],
  [{ href: '/intelligence/bot', activePrefixes: ['/intelligence/text'] }, '/intelligence/text/7', true],
  [{ href: '/retail', exactMatch: true, activeExactPaths: ['/retail/today'] }, '/retail/today', true],
  [{ href: '/' }, '/home', false],
])('judges whether %o is where one is at %s', (item, address, isActive) => {
  const { pathname, search } = new URL(address, 'http://zorvex.example')
  expect(isNavItemActive(item, pathname, search)).toBe(isActive)
})

it('says where one is on every page below an entry', () => {
  const items = [
    { href: '/customers', exactMatch: true },
    { href: '/customers/deals' },
    { href: '/customers/deals?tab=won' },
  ]
  const at = (pathname: string, search = '') => currentNavItem(items, pathname, search)?.href
  expect(at('/customers/deals/42')).toBe('/customers/deals')
  expect(at('/customers/deals', '?tab=won')).toBe('/customers/deals?tab=won')
  expect(at('/customers/deals/42', '?tab=mail')).toBe('/customers/deals')
  expect(at('/customers/labels')).toBe('/customers')
  expect(at('/elsewhere')).toBeUndefined()
})

it('finds the section also of pages to which no entry leads', () => {
  const items = [
    { section: 'home', href: '/home' },
    { section: 'customers', href: '/customers/deals?view=board' },
    { section: 'operations', href: '/finance/bank', activeExactPaths: ['/end-year'] },
  ]
  const at = (pathname: string) => sectionAt(items, pathname)
  expect(at('/finance/bank/7')).toBe('operations')
  expect(at('/finance/settings')).toBe('operations')
  expect(at('/finance/settings/taxes/7')).toBe('operations')
  expect(at('/customers')).toBe('customers')
  expect(at('/end-year')).toBe('operations')
  expect(at('/elsewhere')).toBeUndefined()
})

it('asks the area of a page that only stands with an entry, and the entry of its own pages', () => {
  const entry = { href: '/customers/companies', activePrefixes: ['/customers/quality'] }
  expect(isAreaNearer({ href: '/customers/quality' }, entry, '/customers/quality')).toBe(true)
  expect(isAreaNearer({ href: '/customers' }, entry, '/customers/quality')).toBe(false)
  expect(isAreaNearer({ href: '/customers/companies' }, entry, '/customers/companies/7')).toBe(false)
})

const viewer: NavVisibilityContext = {
  isWithoutWorkspace: false,
  canAccess: (module) => module === 'crm',
  isAdminOrOwner: false,
  enabledAppIds: new Set(['email']),
  featureVisibility: { labels: false },
  disabledNavItemIds: new Set(['/customers/forms', '/home']),
  isInternalWorkspace: false,
  isEnterprise: false,
}
const owner: NavVisibilityContext = { ...viewer, canAccess: () => true, isAdminOrOwner: true }
const personnel: NavVisibilityContext = { ...viewer, canAccess: (module) => module === 'hr' }
const operator: NavVisibilityContext = { ...viewer, isWithoutWorkspace: true, operatorAreas: ['people'] }
const starting: NavVisibilityContext = { ...viewer, enabledAppIds: undefined }
const withoutAi = { ...owner, featureVisibility: { 'ai.answers': false } }

it.each<[string, Guard & Partial<NavItem>, NavVisibilityContext, boolean]>([
  ['a viewer without finance', { permission: 'finance' }, viewer, false],
  ['an owner', { permission: 'finance' }, owner, true],
  ['a viewer, of administration', { minRole: 'admin' }, viewer, false],
  ['whoever manages people, of what is theirs, too', { minRole: 'admin', isAlsoForHr: true }, personnel, true],
  ['a viewer, of that', { minRole: 'admin', isAlsoForHr: true }, viewer, false],
  ['an owner, of the platform', { minRole: 'operator' }, owner, false],
  ['everyone whose app is on, however it is written', { appId: 'EMAIL' }, viewer, true],
  ['an owner whose app is off', { appId: 'payroll', permission: 'finance' }, owner, false],
  ['a viewer while the apps are unknown', { appId: 'payroll' }, starting, true],
  ['a viewer while the apps are unknown, by right', { appId: 'payroll', permission: 'finance' }, starting, false],
  ['an employee, of their own', { employeeView: true, appId: 'email', permission: 'hr' }, viewer, true],
  ['an employee whose apps are off', { employeeView: true, selfServiceAppIds: ['hr', 'payroll'] }, viewer, false],
  ['anyone, of what the workspace hides', { featureKey: 'labels' }, owner, false],
  ['anyone, of AI that is off', { appId: 'email', featureKey: 'ai.answers' }, withoutAi, false],
  ['anyone, of what was switched off', { href: '/customers/forms' }, owner, false],
  ['anyone, of what hangs on it', { linkedNavItemIds: ['/customers/forms'] }, owner, false],
  ['anyone, of Home, which stays', { href: '/home' }, owner, true],
  ['an operator without a workspace, of one', { href: '/customers', permission: 'crm' }, operator, false],
  ['an operator without a workspace, of Home', { href: '/home' }, operator, false],
  ['an operator without a workspace, of the platform', { href: '/platform', minRole: 'operator' }, operator, true],
  ['an operator whose role opens it', { minRole: 'operator', operatorArea: 'people' }, operator, true],
  ['an operator whose role opens one of them', { operatorArea: ['health', 'people'] }, operator, true],
  ['an operator whose role does not', { minRole: 'operator', operatorArea: 'figures' }, operator, false],
])('shows to %s: %o', (_, item, context, isVisible) => {
  expect(isNavItemVisible(item, context)).toBe(isVisible)
})

it('drops what is left empty, and a group of own views whose apps are all off', () => {
  const mine: NavItem = { href: '/ops/member', employeeView: true, selfServiceAnchor: true }
  const time: NavItem = { href: '/hr/time', employeeView: true, appId: 'time-attendance' }
  const overview: NavItem = { href: '/ops/dashboard' }
  const sections = [
    {
      id: 'home',
      groups: [
        { id: 'me', items: [mine, time] },
        { id: 'work', items: [overview] },
      ],
    },
    { id: 'operations', permissions: ['finance' as const], groups: [{ id: 'money', items: [overview] }] },
    { id: 'retail', groups: [{ id: 'shop', items: [{ href: '/retail', permission: 'retail' as const }] }] },
  ]
  const seen = filterNavSections(sections, viewer)
  expect(seen).toEqual([{ id: 'home', groups: [{ id: 'work', items: [overview] }] }])
  const withTime = filterNavSections(sections, { ...viewer, enabledAppIds: new Set(['time-attendance']) })
  expect(withTime[0]?.groups[0]?.items).toEqual([mine, time])
})

it('finds a page that is closed here in another section that has it, too', () => {
  const money: NavItem = { href: '/ops/money', activePrefixes: ['/ops/plans'], twin: ['/ops', '/customers'] }
  const sales: NavItem = { href: '/customers/money', twin: ['/customers', '/ops'] }
  const overview: NavItem = { href: '/customers' }
  const items = [overview, sales, money]
  expect(twinAddress(items, [money], '/customers/money/42')).toBe('/ops/money/42')
  expect(twinAddress(items, [overview, sales], '/ops/plans')).toBeUndefined()
  expect(twinAddress(items, [], '/customers/money/42')).toBeUndefined()
})
