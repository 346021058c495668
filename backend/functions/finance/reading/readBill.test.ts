import { expect, it } from 'vitest'
import { readBill } from './readBill'

it('reads a Norwegian bill by its usual words', async () => {
  const bill = `Faktura
Leirverket AS
Org.nr. 987 654 321 MVA
Fakturanr: L-7001
Fakturadato: 14.05.2026
Forfallsdato: 28.05.2026
Leire, 2 tonn 1 000,00
Mva 250,00
Å betale NOK 1 250,00`
  const read = {
    bill_number: 'L-7001',
    issue_date: '2026-05-14',
    due_date: '2026-05-28',
    currency: 'NOK',
    total: 1250,
    tax: 250,
  }
  expect(await readBill(bill, [])).toEqual({ ...read, supplier: 'Leirverket AS' })
  expect(await readBill(bill, ['Leirverket'])).toEqual({ ...read, supplier: 'Leirverket' })
})

it('reads the tax of each rate', async () => {
  const bill = `Glasurverket AS
Glasur og lunsj 1 400,00
Mva 25 % av 1 000,00 250,00
Mva 15 % 60,00
Totalt NOK 1 710,00`
  const taxes = [
    { rate: 25, net: 1000 },
    { rate: 15, net: 400 },
  ]
  expect(await readBill(bill, [])).toMatchObject({ total: 1710, tax: 310, taxes })
})
