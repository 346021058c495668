import { expect, it } from 'vitest'
import { newTradeLine } from '~/modules/finance/services/lines/tradeLines'
import { pickItem, priceInCurrency } from './orderForm'

const oak = { name: 'Chair, oak', price: 520, taxRate: 25 }
const jam = { name: 'Jam', price: 31.25, taxRate: 15 }
const pick = (line: ReturnType<typeof newTradeLine>, item: typeof oak) =>
  pickItem(line, { value: item.name, label: item.name }, item, true)

it('takes price, tax and name of another item along, except what somebody typed', () => {
  const first = pick(newTradeLine(25), oak)
  expect(pick(first, jam)).toMatchObject({ description: 'Jam', unit_price: 31.25, tax_rate: 15 })
  expect(pick({ ...first, unit_price: 480, description: 'Two chairs' }, jam)).toMatchObject({
    description: 'Two chairs',
    unit_price: 480,
  })
})

it('never takes a price for one in another currency', () => {
  const [line, typed] = [pick(newTradeLine(), oak), { ...pick(newTradeLine(), oak), unit_price: 44 }]
  const inEuros = priceInCurrency([line, typed], false)
  expect(inEuros.map(({ unit_price }) => unit_price)).toEqual([null, 44])
  expect(priceInCurrency(inEuros, true)[0]?.unit_price).toBe(520)
})
