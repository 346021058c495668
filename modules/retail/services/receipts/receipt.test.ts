/*
 * Checks receiptOf with a sale of two orders, so that discount, tip, a split tax, mixed payments
 * and a refund meet in one receipt.
 */
import { expect, it } from 'vitest'
import { translations } from '~/packages/core/translations'
import { receiptOf } from './receipt'

it('says of a table with two orders what was bought, the tax by rate, how it was paid, and what was given back', () => {
  const order = { currency: 'EUR', discount_amount: 0, tip_amount: 0 }
  const mug = { ...order, order_number: 7, total: 38, items: [{ name: 'Mug', quantity: 2, total: 38 }] }
  // The total is after the discount but before the tip: 4.35 − 0.35 = 4, and the payments of 2 and
  // 3 cover 4 + 1.
  const coffee = { ...order, order_number: 8, total: 4, discount_amount: 0.35, tip_amount: 1 }
  const receipt = receiptOf(
    [
      {
        ...mug,
        taxes: [{ rate: 25, gross: 38, tax: 7.6 }],
        payments: [{ payment_method: 'cash', amount: 38, status: 'completed' }],
      },
      {
        ...coffee,
        items: [{ name: 'Coffee', quantity: 1, total: 4.35 }],
        taxes: [{ rate: 15, gross: 4, tax: 0.52, shares: [5, 10].map((rate) => ({ name: `T${rate}`, rate })) }],
        payments: [
          { payment_method: 'cash', amount: 2, status: 'completed' },
          { payment_method: 'card', amount: 3, status: 'refunded' },
        ],
      },
    ],
    (amount) => `€${amount}`,
    translations.t,
  )
  // The total is 38 + 4 + 1 = 43. T5 and T10 share the net 4 − 0.52 = 3.48 and split the tax 5 to
  // 10. The refunded card payment counts both under Card and under Refunded.
  expect(receipt).toEqual({
    currency: 'EUR',
    number: '7, 8',
    items: [
      { name: '2 × Mug', total: 38 },
      { name: 'Coffee', total: 4.35 },
      { name: 'Discount', total: -0.35 },
      { name: 'Tip', total: 1 },
    ],
    taxes: [
      { rate: 25, net: 30.4, tax: 7.6 },
      { name: 'T5', rate: 5, net: 3.48, tax: 0.17 },
      { name: 'T10', rate: 10, net: 3.48, tax: 0.35 },
    ],
    total: 43,
    paidBy: 'Cash €40, Card €3, Refunded €3',
  })
})
