import { expect, test } from 'vitest'
import { linePrice } from '~/shared/products/product'
import { picturesOf } from '~/shared/products/product'
import { additionsOf, freePieces, newProduct, productColumns } from './products'

test('A product is stored as it was typed, without what is empty', () => {
  const form = newProduct('EUR')
  expect(productColumns({ ...form, name: ' Bowl ' })).toMatchObject({
    name: 'Bowl',
    price: 0,
    cost: null,
    category: null,
    image_url: null,
    gallery_urls: null,
    metadata: { customFields: [], categoryLabel: null, fieldLabels: null },
  })
  const glaze = { id: '1', label: 'Glaze', type: 'text' as const, value: 'Celadon' }
  const stored = productColumns({
    ...form,
    name: 'Bowl',
    customFields: [glaze, { id: '2', label: ' ', type: 'number' }],
    fieldLabels: { category: 'Range' },
  })
  expect(stored.metadata).toEqual({ customFields: [glaze], categoryLabel: 'Range', fieldLabels: null })
  expect(additionsOf(stored)).toEqual({ fields: [glaze], labels: { category: 'Range' } })
})

test('The picture that stands for a product comes first, and each once', () => {
  expect(picturesOf({ image_url: 'A', gallery_urls: ['B', 'A', 'C'] })).toEqual(['A', 'B', 'C'])
})

test.each([
  [{ price: 14.5, currency: 'EUR', tax_rate: 25, tax_inclusive: false }, 14.5],
  [{ price: 14.5, currency: 'EUR', tax_rate: 25, tax_inclusive: true }, 11.6],
  [{ price: 14.5, currency: 'NOK', tax_rate: 25, tax_inclusive: false }, null],
])('A line takes %o without tax, and never an amount of another currency', (product, price) => {
  expect(linePrice(product, 'EUR')).toBe(price)
})

test('What is ordered can’t be sold again, though it still lies in stock', () => {
  const counted = { track_stock: true, stock_quantity: 3 }
  expect(freePieces({ ...counted, items: [] })).toBe(3)
  expect(freePieces({ ...counted, items: [{ qty_committed: 2 }] })).toBe(1)
  expect(freePieces({ ...counted, items: [{ qty_committed: 3 }, { qty_committed: 1 }] })).toBe(0)
})
