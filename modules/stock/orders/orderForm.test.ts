import { expect, it } from 'vitest'
import { newTradeLine, type TradeLine } from '~/modules/finance/services/lines/tradeLines'
import { beginOrder, pickItem, pricedAnew, priceInCurrency, type OrderForm } from './orderForm'

const oak = { name: 'Chair, oak', price: 520, taxRate: 25 }
const jam = { name: 'Jam', price: 31.25, taxRate: 15 }
const pick = (lines: TradeLine[], item: typeof oak) =>
  pickItem(lines, lines.at(-1)!.id, { item_id: item.name, ...item }, true)

it('takes price, tax and name of another item along, except what somebody typed', () => {
  const [first] = pick([newTradeLine(25)], oak)
  expect(pick([first!], jam)).toMatchObject([{ description: 'Jam', unit_price: 31.25, tax_rate: 15 }])
  expect(pick([{ ...first!, unit_price: 480, description: 'Two chairs' }], jam)).toMatchObject([
    { description: 'Two chairs', unit_price: 31.25 },
  ])
  const typed = { ...newTradeLine(25), unit_price: 480 }
  expect(pick([typed], oak)[0]?.unit_price).toBe(480)
})

it('keeps an order free of tax that somebody has freed, and taxes goods beside such that have none', () => {
  const [chair] = pick([newTradeLine(25)], oak)
  const [book] = pick([newTradeLine(25)], { name: 'Book', price: 10, taxRate: 0 })
  expect(pick([{ ...chair!, tax_rate: 0 }, newTradeLine(0)], jam)[1]?.tax_rate).toBe(0)
  expect(pick([book!, newTradeLine(0)], jam)[1]?.tax_rate).toBe(15)
})

it('never takes a price for one in another currency', () => {
  const lines = [
    ...pick([newTradeLine()], oak),
    ...pick([newTradeLine()], oak).map((one) => ({ ...one, unit_price: 44 })),
    { ...newTradeLine(), unit_price: 80, prices: { NOK: 80 } },
  ]
  const begun = beginOrder({ currency: 'NOK', baseCurrency: 'NOK', taxRate: 0, wanted: undefined, quantity: 1 })
  const order = { ...begun, lines, discount: { type: 'amount' as const, value: 100 } }
  const pricesOf = (form: Pick<OrderForm, 'lines'>) => form.lines.map(({ unit_price }) => unit_price)
  const inEuros = { ...order, ...priceInCurrency(order, order, 'EUR', 'NOK') }
  expect(inEuros).toMatchObject({ currency: 'EUR', discount: { value: null } })
  expect(pricesOf(inEuros)).toEqual([null, 44, null])
  const back = priceInCurrency(inEuros, order, 'NOK', 'NOK')
  expect(back.discount.value).toBe(100)
  expect(pricesOf(back)).toEqual([520, 44, 80])
})

it.each([
  ['the price of the list', 15, 18],
  ['that of the item', 20, 18],
  ['none', null, 18],
  ['one that somebody typed', 14, 14],
])('prices a line anew that has %s', (_, unit_price, expected) => {
  const line = { ...newTradeLine(), unit_price }
  expect(pricedAnew(line, { former: 15, own: 20, listed: 18 }).unit_price).toBe(expected)
})
