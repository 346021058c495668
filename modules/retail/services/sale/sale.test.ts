/*
 * Takes sales through adding, discounts, points and payments, and checks the sums at each step.
 * The functions return a new sale instead of changing the one they get, so a test can go several
 * ways from the same value.
 */
import { expect, it } from 'vitest'
import {
  addItem,
  cashChoices,
  keepPayments,
  newSale,
  pay,
  redeem,
  saleRequest,
  setQuantity,
  totalsOf,
  type Sale,
} from './sale'

const mug = { id: 'mug', name: 'Mug', price: 19, tax_rate: 25, is_taxable: true }
const coffee = { id: 'coffee', name: 'Coffee', price: 4.35, tax_rate: 15, is_taxable: true }
/**
 * 500 points are worth 5.00, more than the coffee costs.
 */
const regular = { id: 'ingrid', name: 'Ingrid', email: '', loyalty_points: 500 }
/**
 * What is in more comes last and so replaces what the items gave. The underscore is there because
 * "with" is a reserved word.
 */
const with_ = (more: Partial<Sale>, ...items: (typeof mug)[]): Sale => ({
  ...items.reduce(addItem, newSale()),
  ...more,
})

it('adds up lines, and the tax in them', () => {
  const sale = with_({}, mug, mug, coffee)
  expect(sale.lines).toMatchObject([{ quantity: 2 }, { quantity: 1 }])
  // Prices contain the tax: 38 × 25 / 125 = 7.60 and 4.35 × 15 / 115 = 0.57 make 8.17.
  expect(totalsOf(sale, 'EUR')).toMatchObject({ total: 42.35, tax: 8.17, due: 42.35 })
  expect(setQuantity(sale, 'mug', 0).lines).toHaveLength(1)
  const free = { ...sale, allowed: [{ amount: 42.35, reason: '' }] }
  expect(totalsOf(free, 'EUR')).toMatchObject({ total: 0, tax: 0, free: 42.35 })
  // A discount promised with the order counts as allowed, but not as given for free.
  const waiting = { id: 'bun', number: 1, tableNumber: null, lines: sale.lines, discount: 4.24 }
  expect(totalsOf({ ...newSale(), orders: [waiting] }, 'EUR')).toMatchObject({ allowed: 4.24, free: 0 })
})

// Each row has the points wanted, the balance, the sum due and the currency. In yen, 250 points
// would be 2.5 coins, so only 200 are taken.
it.each([
  ['more than the total', 1000, 500, 3, 'EUR', { points: 300, value: 3 }],
  ['to the last cent', 500, 500, 4.35, 'EUR', { points: 435, value: 4.35 }],
  ['no more than there are', 1000, 120, 9, 'EUR', { points: 120, value: 1.2 }],
  ['whole coins of a currency without cents', 250, 500, 900, 'JPY', { points: 200, value: 2 }],
  ['nothing', -5, 500, 9, 'EUR', { points: 0, value: 0 }],
])('redeems points: %s', (_, wanted, balance, due, currency, redeemed) => {
  expect(redeem(wanted, balance, due, currency)).toEqual(redeemed)
})

it('owes nothing once points have paid all', () => {
  const sale = with_({ customer: regular, points: 500 }, coffee)
  expect(totalsOf(sale, 'EUR')).toMatchObject({ total: 0, due: 0, redeemed: { points: 435 } })
})

it('offers the sums that people hand over', () => {
  // Three twenties make 60, while 50 comes from both tens and fifties and is listed once.
  expect(cashChoices(42.5, 'EUR')).toEqual([42.5, 45, 50, 60, 100, 200])
  expect(cashChoices(50, 'EUR')).toEqual([50, 60, 100, 200])
  expect(cashChoices(4250, 'JPY')).toEqual([4250, 5000, 10_000])
})

it('takes a part in cash and the rest by card, with a tip', () => {
  const part = pay(with_({}, mug), 'EUR', 'cash', 10)
  expect(totalsOf(part, 'EUR').due).toBe(9)
  // 9 was left to pay, so a card payment of 10 leaves a tip of 1.
  const whole = pay(part, 'EUR', 'card', 10)
  expect(saleRequest(whole, 'EUR')).toMatchObject({ total: 19, tip: 1 })
  const change = pay(with_({}, mug), 'EUR', 'cash', 50)
  expect(change.payments).toEqual([{ method: 'cash', amount: 19, received: 50 }])
})

it('keeps the money that was given while something is added, and what still fits when something goes', () => {
  // 19 + 4.35 − 10 leaves 13.35, and another coffee makes it 17.70. Without the mug only 4.35 is
  // owed, and the payment of 10 is dropped whole, not cut down.
  const part = pay(with_({}, mug, coffee), 'EUR', 'cash', 10)
  expect(totalsOf(keepPayments(addItem(part, coffee), 'EUR'), 'EUR').due).toBe(17.7)
  expect(keepPayments(setQuantity(part, 'mug', 0), 'EUR').payments).toEqual([])
})
