// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { drawDocument } from '~/shared/documents/drawDocument'
import { paperHasPrices } from './paperHasPrices'

const items = [
  { name: 'Tasting plate', quantity: 12, unit_price: 41, amount: 492 },
  { description: 'Delivery', quantity: 1, unit_price: 1200.5 },
]

it('knows whether a paper lists what is offered, with its prices', () => {
  const paper = drawDocument({
    type: 'quote',
    branding: {},
    document: { number: '7' },
    items,
    money: { subtotal: 1692.5, total: 1692.5 },
    currency: 'EUR',
    today: '2026-05-14',
  })
  expect(paperHasPrices(paper, items, 'EUR')).toBe(true)
  expect(paperHasPrices(paper, [...items, { name: 'Tasting plate', amount: 7 }], 'EUR')).toBe(false)
  expect(paperHasPrices('<p>Our offer: Tasting plate, 492.00</p>', items, 'EUR')).toBe(false)
})
