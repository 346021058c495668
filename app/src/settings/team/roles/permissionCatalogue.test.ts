import { expect, it } from 'vitest'
import { findPermissions } from './permissionCatalogue'

it.each([
  [' Payroll', 'hr: Payroll, Employees, Leave'],
  ['page', 'website: Pages, Storefronts'],
  ['sales', 'sales: Proposals, Bookings, Orders'],
  ['kiln', ''],
])('finds the right that somebody needs for%j', (words, found) => {
  const results = findPermissions(words, ({ english }) => english)
  const lines = results.map(({ module, subFeatures }) => {
    const first = subFeatures.slice(0, 3).map(({ english }) => english)
    return `${module}: ${first.join(', ')}`
  })
  expect(lines.join('; ')).toBe(found)
})
