import { expect, it } from 'vitest'
import { arrangementOf, groupNavItemsForCustomisation } from './groupNavItemsForCustomisation'

const groups = [
  { id: 'sell', items: ['/deals', '/contacts', '/companies'].map((href) => ({ href })) },
  { id: 'serve', items: ['/tickets', '/calls'].map((href) => ({ href })) },
]
const row = (nav_item_id: string, position: number | null, group_id: string | null = null) => ({
  nav_item_id,
  position,
  group_id,
  is_used: false,
})

it.each([
  ['nothing', [], { sell: ['/deals', '/contacts', '/companies'], serve: ['/tickets', '/calls'] }],
  [
    'places for some, which lead',
    [row('/companies', 2), row('/calls', 1)],
    { sell: ['/companies', '/deals', '/contacts'], serve: ['/calls', '/tickets'] },
  ],
  [
    'another group, and one that is gone',
    [row('/calls', null, 'sell'), row('/tickets', null, 'fax')],
    { sell: ['/deals', '/contacts', '/companies', '/calls'], serve: ['/tickets'] },
  ],
])('arranges the entries by %s', (_, rows, expected) => {
  const lists = groupNavItemsForCustomisation(groups, arrangementOf(rows))
  const addresses = [...lists].map(([id, items]) => [id, items.map((item) => item.href)])
  expect(Object.fromEntries(addresses)).toEqual(expected)
})
