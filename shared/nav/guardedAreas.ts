import { text, type Text } from '~/packages/core/text'
import { isBelow, isNavItemVisible, type Guard, type NavVisibilityContext } from './navItems'

type Area = Guard & { href: string; label: Text }

/** Addresses that belong to a module as a whole, also where no entry of the navigation leads. */
const guardedAreas: Area[] = [
  { href: '/ops/finance', label: text('nav:finance', 'Finance'), permission: 'finance' },
  { href: '/finance', label: text('nav:finance', 'Finance'), permission: 'finance' },
  { href: '/ops/payroll', label: text('nav:payroll', 'Payroll'), permission: 'hr' },
  { href: '/hr', label: text('nav:hr', 'HR'), permission: 'hr' },
  { href: '/retail', label: text('nav:retail', 'Retail'), permission: 'retail' },
  { href: '/super-admin', label: text('nav:platform', 'Platform'), minRole: 'operator' },
]

/** The area around an address, where the person may not see it. */
export const closedArea = (pathname: string, context: NavVisibilityContext): Area | undefined =>
  guardedAreas.find((area) => isBelow(pathname, area.href) && !isNavItemVisible(area, context))
