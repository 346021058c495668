import { expect, it } from 'vitest'
import type { OfferedEntry } from './featureContext'
import { arrangedSection, isUnused, standIn, withChosenApps, withoutTwins } from './arrangedSections'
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

it('shows the first page of each app where few were chosen', () => {
  const entries = [entry('/retail', { appId: 'epos' }), entry('/retail/menu', { appId: 'epos' }), entry('/calls')]
  const waiting = (apps: string[]) => {
    const arrangement = withChosenApps(arrangementOf([]), entries, new Set(apps))
    return entries.filter((one) => isUnused(one, arrangement)).map(({ href }) => href)
  }
  expect(waiting(['epos', 'chat'])).toEqual(['/retail/menu', '/calls'])
  expect(waiting(['epos', ...Array.from({ length: 30 }, (_, index) => `app ${index}`)])).toHaveLength(3)
})

it('shows the same page once, where whoever may open both would look first', () => {
  const sales = entry('/customers/money', { twin: ['/customers', '/ops'] })
  const books = entry('/ops/money', { section: 'operations', twin: ['/ops', '/customers'] })
  const shownOf = (entries: OfferedEntry[]) =>
    withoutTwins(navSections(entries)).flatMap(({ groups }) => groups.flatMap(({ items }) => items))
  expect(shownOf([books, sales])).toEqual([sales])
  expect(shownOf([books])).toEqual([books])
  expect(standIn([sales], books)).toBe(sales)
})
