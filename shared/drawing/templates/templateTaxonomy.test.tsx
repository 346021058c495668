import { expect, it } from 'vitest'
import { placesAt, placesForIndustry, placesTo, templateAddress, templateTree } from './templateTaxonomy'

const category = (id: string, name: string, parent_id: string | null = null) => ({ id, name, slug: id, parent_id })
const tree = templateTree(
  [
    category('trades', 'Trades'),
    category('restaurants-and-bars', 'Places to eat', 'trades'),
    category('shops', 'Shops and cafés', 'trades'),
    category('restaurants', 'Restaurants'),
    category('lost', 'Lost', 'gone'),
  ],
  [{ id: 'c', name: 'Menyer', name_en: 'Menus', slug: 'menus', category_id: 'restaurants-and-bars' }],
)

it('finds places by their address and back, also those whose category is gone', () => {
  const way = placesAt(tree, 'trades/restaurants-and-bars/menus')
  expect(way?.map(({ name }) => name)).toEqual(['Trades', 'Places to eat', 'Menyer'])
  expect(placesTo(tree, 'Menus')).toEqual(way)
  expect(templateAddress(way ?? [])).toBe('/create/templates/trades/restaurants-and-bars/menus')
  expect(placesAt(tree, 'trades/gone')).toBeUndefined()
  expect(placesAt(tree, 'lost')).toHaveLength(1)
})

it.each([
  ['shops', ['trades', 'shops']],
  // Those at the top are no trade.
  ['restaurants', ['trades', 'restaurants-and-bars']],
  ['cafés', ['trades', 'shops']],
  ['airlines', []],
])('leads a link for %s to %j', (industry, ids) => {
  expect(placesForIndustry(tree, industry).map(({ id }) => id)).toEqual(ids)
})
