import { expect, it } from 'vitest'
import { creditedSale, summariseSalesTax } from './salesTax'

it('adds up the tax of a quarter by its rates', () => {
  const [from, to] = ['2026-04-01', '2026-06-30']
  const sales = [
    { date: '2026-04-01', net: 100.1, taxAmount: 10.01, rate: 10 },
    { date: '2026-06-30', net: 200.2, taxAmount: 20.02, rate: 10 },
    { date: '2026-05-02', net: 50 },
    { date: '2026-07-01', net: 1000, taxAmount: 100, rate: 10 },
    { date: '', net: 1000, taxAmount: 100, rate: 10 },
  ]
  const purchases = [{ date: '2026-04-03', net: 30, taxAmount: 3, rate: 10 }]
  expect(summariseSalesTax({ from, to, sales, purchases })).toEqual({
    from: '2026-04-01',
    to: '2026-06-30',
    taxCollected: 30.03,
    taxPaid: 3,
    netPayable: 27.03,
    totalSales: 350.3,
    totalPurchases: 30,
    byRate: [
      { rate: 10, taxableSales: 300.3, taxCollected: 30.03, taxablePurchases: 30, taxPaid: 3 },
      { rate: 0, taxableSales: 50, taxCollected: 0, taxablePurchases: 0, taxPaid: 0 },
    ],
  })
})

it('takes the tax of a credit off at the rate of its invoice', () => {
  const invoice = { total: 22_500, tax_amount: 4500, tax_rate: 25 }
  expect(creditedSale(2500, invoice)).toEqual({ net: -2000, taxAmount: -500, rate: 25 })
})
