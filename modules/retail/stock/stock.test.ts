/*
 * Pins down how a stored row becomes a form and how the edited form becomes a correction.
 */
import { expect, it } from 'vitest'
import { inventoryItem, stockCorrection } from './stock'

const row = {
  id: 'mug',
  name: 'Mug',
  sku: null,
  stock_quantity: 7,
  low_stock_alert: 0,
  cost_price: 3,
  price: 19,
  is_low: false,
  product_id: null,
}

it('sends only what was changed, and the count as a difference', () => {
  const shown = inventoryItem(row)
  expect(shown).toMatchObject({ sku: '', min_stock_level: 5 })
  const form = { sku: '', current_stock: 7, min_stock_level: 5, cost_per_unit: 3 }
  expect(stockCorrection(shown, form)).toEqual({ change: 0, values: {} })
  // The count goes from 7 to 4, hence -3; the SKU is trimmed, and a cleared cost is sent as null.
  expect(stockCorrection(shown, { ...form, current_stock: 4, sku: ' M-1 ', cost_per_unit: null })).toEqual({
    change: -3,
    values: { sku: 'M-1', cost_price: null },
  })
})
