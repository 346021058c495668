import { expect, it } from 'vitest'
import type { OfferedEntry } from './featureContext'
import { arrangedSection } from './arrangedSections'
import { arrangementOf } from './groupNavItemsForCustomisation'
import { navSections } from './navSections'

const entry = (href: string, more: Partial<OfferedEntry> = {}): OfferedEntry => ({
  section: 'customers',
  order: 10,
  href,
  label: { key: `nav:${href}`, english: href },
  ...more,
})
const row = { position: null, group_id: null, is_used: false }

it.each([
  ['nobody has done anything yet', [], ['/deals'], ['/offers', '/calls']],
  ['an offer was written', [{ ...row, nav_item_id: '/offers', is_used: true }], ['/deals', '/offers'], ['/calls']],
  [
    'an administrator has chosen',
    [
      { ...row, nav_item_id: '/calls', position: 0 },
      { ...row, nav_item_id: '/offers', is_used: true, group_id: 'more' },
    ],
    ['/calls', '/deals'],
    ['/offers'],
  ],
])('shows what a workspace uses, once %s', (_, rows, shown, waiting) => {
  const entries = [entry('/deals', { isBasic: true }), entry('/offers'), entry('/calls')]
  const section = navSections(entries).find(({ id }) => id === 'customers')!
  const [own, more] = arrangedSection(section, arrangementOf(rows)).groups.map(({ items }) =>
    items.map((one) => one.href),
  )
  expect([own, more]).toEqual([shown, waiting])
})
