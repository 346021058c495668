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

it.each([
  [
    'Rechnung\nTonwerk GmbH\nRechnungsnr.: R-7001\nRechnungsdatum: 14.05.2026\nZahlbar bis 28.05.2026\nUSt-IdNr.: DE123456789\nNetto 1.000,00\nMwSt. 19 % 190,00\nRechnungsbetrag 1.190,00 €',
    { supplier: 'Tonwerk GmbH', bill_number: 'R-7001', total: 1190, tax: 190, currency: 'EUR' },
  ],
  [
    'Fatura\nMoinho do Rio, Lda.\nFatura n.º FT-7001\nData de emissão: 14/05/2026\nVencimento: 28/05/2026\nSubtotal 925,00\nIVA 6% 55,50\nTotal a pagar 980,50 €',
    { supplier: 'Moinho do Rio, Lda.', bill_number: 'FT-7001', total: 980.5, tax: 55.5, currency: 'EUR' },
  ],
  [
    'Facture\nTerres SARL\nFacture n° F-7001\nDate de facture : 14 mai 2026\nÉchéance : 28 mai 2026\nTVA 20 % 200,00\nNet à payer 1 200,00 €',
    { supplier: 'Terres SARL', bill_number: 'F-7001', total: 1200, tax: 200, currency: 'EUR' },
  ],
  [
    'Factura F-7001\nBarro y Luz\nFecha: 14/05/2026\nVence: 28/05/2026\nSubtotal 1,000.00\nIVA 16 % 160.00\nTotal 1,160.00 MXN',
    { supplier: 'Barro y Luz', bill_number: 'F-7001', total: 1160, tax: 160, currency: 'MXN' },
  ],
  [
    'Invoice\nClay Inc.\nInvoice no. 7001\nInvoice date: 05/14/2026\nDue date: 05/28/2026\nSales tax 8.00\nTotal $108.00',
    { supplier: 'Clay Inc.', bill_number: '7001', total: 108, tax: 8, currency: 'USD' },
  ],
])('reads the bills of other countries by their usual words: %s', async (text, read) => {
  expect(await readBill(text, [])).toMatchObject({ ...read, issue_date: '2026-05-14', due_date: '2026-05-28' })
})

it.each([
  ["Total HT CHF 13'320.00\nTVA 8.1 % CHF 1'078.92\nTotal CHF 14'398.92", 14398.92, 1078.92],
  ['Total hors TVA 100,00\nTVA 20,00\nTotal TVA incluse 120,00', 120, 20],
  ['Sous-total 100,00\nTotal TVA 20,00\nTotal général 120,00', 120, 20],
  ['Totale IVA esclusa 100,00\nIVA 22,00\nTotale IVA inclusa 122,00', 122, 22],
  ['Total excl. VAT 100.00\nDiscount 10.00\nVAT 18.00\nTotal 98.00', 98, 18],
  ['Summe netto 100,00\nMwSt. 19 % 19,00\nSumme 119,00', 119, 19],
  ['Sum eks. mva 100,00\nMva 25,00\nSum 125,00', 125, 25],
  ['Item Quantity VAT Total\nDinner 2 50.00 100.00\nVAT 20.00\nTotal 120.00', 120, 20],
  ['Total HT 100,00\nTVA non applicable', 100, undefined],
])('tells the whole sum from the tax and from what it is added to: %s', async (text, total, tax) => {
  expect(await readBill(text, [])).toMatchObject({ total, tax })
})
