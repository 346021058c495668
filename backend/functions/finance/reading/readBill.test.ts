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
