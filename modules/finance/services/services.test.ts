import { expect, it } from 'vitest'
import { translations } from '~/packages/core/translations'
import { itemsOfBill, linesOfBill, matchOf, writeVariances } from './bills/bills'
import { recordsOfPaper, type PaperIssuer, type SalesPaper } from './salesPaper'
import { documentValues } from '~/shared/documents/documentValues'
import { ownTax, taxedAbroad } from './lineTaxes'
import { splitName, wholeName } from '~/packages/core/people/wholeName'
import { newTradeLine, tradeTotals } from './lines/tradeLines'
import { nameInPath, pathPart } from './pathPart'

it('adds up lines with their own discount and tax to the cent', () => {
  const line = { ...newTradeLine(25), quantity: 3, unit_price: 0.1 }
  expect(tradeTotals([line, { ...line, discount_pct: 10, tax_rate: 0 }], 'EUR')).toMatchObject({
    subtotal: 0.57,
    tax: 0.08,
    total: 0.65,
  })
  expect(tradeTotals([{ ...line, unit_price: 100.4 }], 'JPY')).toMatchObject({ subtotal: 301, tax: 75, total: 376 })
})

it('names every line that asks for too much, and keeps what belongs to a line', () => {
  const variance = (description: string, billed: number) => ({ description, billed, received: 20 })
  const match = matchOf({ blocked: true, variances: [variance('Cobalt oxide', 25), variance('Clay', 21.5)] })
  expect(match.po_number).toBeNull()
  expect(writeVariances(translations.t, match)).toBe(
    'Cobalt oxide: billed 25 vs received 20; Clay: billed 21.5 vs received 20',
  )
  const items = [{ description: 'Clay', quantity: 2, unit_price: 3, amount: 6, purchase_order_line_id: 'x' }]
  const lines = [...linesOfBill(items), { ...newTradeLine(), description: ' ' }]
  expect(itemsOfBill(lines)).toEqual([{ description: 'Clay', quantity: 2, unit_price: 3, purchase_order_line_id: 'x' }])
})

it('splits a typed name into first and last', () => {
  expect(splitName(' Acme ')).toEqual({ first_name: 'Acme', last_name: null })
  expect(splitName('Anna  van der Berg')).toEqual({ first_name: 'Anna', last_name: 'van der Berg' })
  expect(splitName('渡辺　太郎')).toEqual({ first_name: '太郎', last_name: '渡辺' })
  expect(splitName('カフェ鴨 鴨川 京子')).toEqual({ first_name: '京子', last_name: 'カフェ鴨 鴨川' })
  expect(wholeName({ first_name: '太郎', last_name: '渡辺' })).toBe('渡辺 太郎')
  expect(wholeName({ first_name: 'Anna', last_name: '渡辺' })).toBe('Anna 渡辺')
})

it.each([
  ['quote', 'Payment within 14 days', 'Payment within 14 days'],
  ['quote', null, 'Payment within 30 days'],
  ['quote', 'We deliver to your door.\nWhat breaks on the way is ours.', 'Payment within 30 days'],
  ['invoice', 'On receipt', 'On receipt'],
] as const)('prints on a %s with the terms “%s” when to pay: %s', (type, terms, payment_terms) => {
  const defaults = {
    default_payment_terms: 'Payment within 30 days',
    terms_text: 'Usual',
    legal_disclaimer: 'No returns',
  }
  const issuer = { branding: {}, defaults, entity: null, details: {}, style: undefined } as PaperIssuer
  const { document } = recordsOfPaper({ type, terms, company: null, contact: null } as SalesPaper, issuer, '2026-05-14')
  expect(document).toMatchObject({ payment_terms, terms: terms ?? 'Usual', disclaimer: 'No returns' })
})

it.each([
  [undefined, true],
  [20, true],
  [0, false],
])('says where to pay as long as something is owed: %s', (due, isSaid) => {
  const bank = { bank_iban: 'DE02120300000000202051' }
  const issuer = { branding: {}, defaults: {}, entity: null, details: {}, style: undefined, bank } as PaperIssuer
  const paper = { type: 'invoice', company: null, contact: null, total: 100, due } as SalesPaper
  expect(recordsOfPaper(paper, issuer, '2026-05-14').bank).toEqual(isSaid ? bank : undefined)
})

it.each([
  ['DE', 'ATU12345678', 0, /^Thanks\n\nReverse charge/],
  ['DE', 'ATU12345678', 20, /^Thanks$/],
  ['DE', null, 0, /^Thanks$/],
  ['Norway', null, 0, /^Thanks\n\nExport/],
  ['AT', 'ATU12345678', 0, /^Thanks$/],
] as const)('says why a company in %s (%s) sells to Austria at %d %%', (country, tax_id, tax, notes) => {
  const defaults = { default_tax_rate: 19 }
  const issuer = { branding: {}, defaults, entity: null, details: { country }, style: undefined } as PaperIssuer
  const company = { name: 'Holz', tax_id, address: { city: 'Linz', country: 'Austria' } }
  const paper = { type: 'invoice', notes: 'Thanks', company, contact: null, tax_amount: tax, total: 100 + tax }
  const { document } = documentValues(recordsOfPaper(paper as unknown as SalesPaper, issuer, '2026-05-14'))
  expect(document).toMatchObject({ notes: expect.stringMatching(notes) })
})

it('frees a paper of tax while its customer is abroad, and knows the rates of its lines at home', () => {
  const lines = [{ tax_rate: 15 }, { tax_rate: null }]
  const abroad = taxedAbroad(true, 25, { taxRate: 25, lines })
  expect(abroad).toMatchObject({ taxRate: 0, lines: [{ tax_rate: null }, { tax_rate: null }] })
  // Two that were added meanwhile.
  const more = {
    ...abroad,
    lines: [...abroad.lines, { tax_rate: null, home_tax: 12 }, { tax_rate: null, home_tax: 25 }],
  }
  const { taxRate, lines: atHome } = taxedAbroad(false, 25, more)
  expect([taxRate, ...atHome.map(({ tax_rate }) => tax_rate)]).toEqual([25, 15, null, 12, null])
  expect(taxedAbroad(true, 25, { taxRate: 12, lines })).toEqual({ taxRate: 12, lines })
})

it.each([
  ['a product at the rate of the paper', 25, 25, 25, null],
  ['one at another rate', 15, 25, 25, 15],
  ['one that is free of tax', 0, 25, 25, 0],
  ['a paper that somebody has freed of tax', 15, 0, 25, null],
  ['a company without a usual rate', 15, 0, null, 15],
])('gives a line the tax of its product: %s', (_, rate, ofPaper, ofCompany, own) => {
  expect(ownTax(rate, ofPaper, ofCompany)).toBe(own)
})

it.each(['Счёт №4 = 100%.pdf', '領収書.pdf', "It's ~ok?.png"])('keeps the name “%s” in a path', (name) => {
  expect(pathPart(name)).toMatch(/^[\w.()!*=-]+$/)
  expect(nameInPath(pathPart(name))).toBe(name)
})
