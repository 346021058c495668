import { expect, it } from 'vitest'
import { applyIndustryPreset, chosenCatalog, importedKey, mergeImportedItems } from './catalog'
import { industryPresets, starterCatalogOf } from './presets'

const item = (name: string, category: string, price = 4) => ({ name, category, price, description: '' })

it('puts what was imported into categories by name, and each name once', () => {
  const first = mergeImportedItems(
    [],
    [item('Latte', 'Coffee'), item('latte ', 'COFFEE', 9), item('Toast', ' ')],
    'Menu',
  )
  expect(first.categories).toMatchObject([
    { name: 'Coffee', color: '#0ea5e9', items: [{ name: 'Latte', price: 4 }] },
    { name: 'Menu', color: '#f59e0b', items: [{ name: 'Toast' }] },
  ])
  const more = ['a', 'b', 'c', 'd', 'e'].map((name) => item('x', name))
  expect(mergeImportedItems(first.categories, more, 'Menu').categories.at(-1)?.color).toBe('#0ea5e9')
})

it('sells what is ticked, at the price that was typed', () => {
  const { categories, selection } = mergeImportedItems([], [item('Latte', 'Coffee'), item('Tea', 'Coffee')], 'Menu')
  const changed = { ...selection, 'imp-0-0': { selected: true, price: 4.5 }, 'imp-0-1': { selected: false, price: 4 } }
  expect(chosenCatalog(categories, changed, importedKey)).toMatchObject([{ items: [{ name: 'Latte', price: 4.5 }] }])
})

const plain = ((_key: string, english: string) => english) as never

it('lets the kind of business decide over the look of its template, and keeps what neither names', () => {
  const cafe = industryPresets.find(({ id }) => id === 'cafe')!
  const starter = starterCatalogOf(cafe, plain, 'EUR')
  const { settings, selection } = applyIndustryPreset({ logo_url: 'logo', takes_bookings: true }, cafe, starter)
  expect(settings).toMatchObject({ logo_url: 'logo', industry: 'cafe', template_id: 'espresso', takes_bookings: false })
  expect(selection['0-0']).toEqual({ selected: true, price: 3 })
})
