import { expect, it } from 'vitest'
import '~/backend/server/texts/textsIn'
import { paperWord } from '~/packages/core/documents/paperWords'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { directionOf } from '~/packages/core/languages/directionOf'
import { letterLanguages } from '~/packages/core/languages/languageFor'
import { letterIn } from '~/packages/core/languages/letterIn'
import { companyDetailsOf } from '~/packages/core/workspace/companyDetails'
import { invoicePdf } from './invoicePdf'
import type { ShownInvoice } from './readInvoice'

const paper: ShownInvoice['paper'] = {
  type: 'invoice',
  number: 'INV-7',
  title: null,
  issue_date: '2026-05-14',
  currency: 'EUR',
  items: [{ name: 'Bowl', quantity: 2, unit_price: 60, amount: 120 }],
  terms: null,
  notes: null,
  company: { name: 'Holz', email: null, headquarters: null, address: { country: 'NO' }, tax_id: null },
  contact: null,
  subtotal: 120,
  discount: null,
  discount_rate: null,
  tax_amount: 30,
  tax_rate: 25,
  total: 150,
  due: 150,
}
const workspace = { name: 'Halden', logo_url: null, brand_logo_url: null, color: null }
const invoice: ShownInvoice = {
  status: 'sent',
  amount_due: 150,
  can_pay: false,
  workspace,
  paper,
  seller: null,
  details: {},
  email: null,
}
const head = {
  company: { ...companyDetailsOf(null), legal_name: 'Halden', address_line_1: '', city: 'Oslo' },
  branding: { logo_url: undefined, primary_color: null, company_name: 'Halden' },
}

it.each(letterLanguages())(
  'writes an invoice in "%s" with all of its letters, from the side where one reads',
  async (language) => {
    const letter = letterIn(language)
    const file = await invoicePdf(invoice, letter, head)
    supplyPromiseFactory()
    const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
    const { items } = await (
      await (await getDocument({ data: await file.arrayBuffer() }).promise).getPage(1)
    ).getTextContent()
    const words = items.flatMap((item) => ('str' in item ? item : []))
    const text = words.map(({ str }) => str.normalize('NFKD')).join(' ')
    expect(text).not.toContain('?')
    expect(text).toContain('2026')
    // Vowel signs may stand before the letter that they follow.
    const said = ['Description', 'Unit price', 'Amount due'].map((word) => paperWord(word, letter.t)).join('')
    expect(Array.from(said.normalize('NFKD').replace(/\s/g, '')).filter((sign) => !text.includes(sign))).toEqual([])
    const placeOf = (word: string) => words.find(({ str }) => str.includes(word))?.transform[4] as number
    expect(placeOf('Bowl') > placeOf('60')).toBe(directionOf(language) === 'rtl')
  },
)
