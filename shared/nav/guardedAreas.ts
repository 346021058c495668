import { text, type Text } from '~/packages/core/text'
import { isBelow, type Guard } from './navItems'

type Area = Guard & { href: string; label: Text }

/** Addresses that belong to a module as a whole, also where no entry of the navigation leads. */
const guardedAreas: Area[] = [
  { href: '/ops/finance', label: text('nav:finance', 'Finance'), permission: 'finance' },
  { href: '/finance', label: text('nav:finance', 'Finance'), permission: 'finance' },
  { href: '/ops/payroll', label: text('nav:payroll', 'Payroll'), permission: 'hr' },
  { href: '/hr', label: text('nav:hr', 'HR'), permission: 'hr' },
  { href: '/retail', label: text('nav:retail', 'Retail'), permission: 'retail' },
  { href: '/ops/member', label: text('nav:myHr', 'My HR'), employeeView: true },
  { href: '/super-admin', label: text('nav:platform', 'Platform'), minRole: 'operator' },
]

export const areaAround = (pathname: string): Area | undefined =>
  guardedAreas.find((area) => isBelow(pathname, area.href))
