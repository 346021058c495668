import { expect, it } from 'vitest'
import { amountIn, dayIn, readOrder } from './readOrder'

it('reads title, days, lines and terms of an order by its usual words', () => {
  const order = `Hotel Marés
Purchase order 4711
Order date: 14.05.2026
Pay by: 2026-06-13
Subject: Breakfast service, 60 rooms
Item Qty Price Amount
1. Breakfast plate, 27 cm 240 pcs €14.50 €3,480.00
Espresso cup 120 12,00 1 440,00
Room 12 14 15
Total 4,920.00
VAT 25 %
Payment terms: 30 days net`
  expect(readOrder(order)).toEqual({
    fields: {
      title: 'Breakfast service, 60 rooms',
      issue_date: '2026-05-14',
      due_date: '2026-06-13',
      tax_rate: 25,
      payment_terms: '30 days net',
    },
    lineItems: [
      { description: 'Breakfast plate, 27 cm', quantity: 240, unit_price: 14.5 },
      { description: 'Espresso cup', quantity: 120, unit_price: 12 },
    ],
    confidence: 'medium',
  })
  expect(readOrder('Dear Maya, thank you')).toEqual({ fields: {}, lineItems: [], confidence: 'low' })
})

it.each([
  ['1 250,50', 1250.5],
  ['1,250.50', 1250.5],
  ['1.250', 1250],
  ['12', 12],
])('reads %s as an amount', (text, amount) => expect(amountIn(text)).toBe(amount))

it.each([
  ['by 2026-02-03', '2026-02-03'],
  ['3. februar 2026', '2026-02-03'],
  ['31.02.2026', undefined],
  ['soon', undefined],
])('reads the day in "%s"', (text, day) => expect(dayIn(text)).toBe(day))
