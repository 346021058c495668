import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { translations } from '~/packages/core/translations'
import { type PayingEntity, payslipPdf } from './payslipPdf'

const fromDisk = async (path: string) => new Uint8Array(await readFile(`app/public${path}`))
const slip = {
  employee_name: 'Maya Okafor',
  currency: 'USD',
  period: 'June 2026',
  pay_day: '2026-06-30',
  earnings: [{ key: 'salary', amount: 4000 }],
  taxes: [],
  deductions: [],
  gross_pay: 4000,
  net_pay: 4000,
  tax_table: null,
  registration_number: null,
  year_gross: null,
  year_tax: null,
  year_net: null,
}

/** What the paper says, and how high above its edge. */
async function textsOf(company: PayingEntity, language: string) {
  const made = await payslipPdf(company, [slip], { language, t: translations.writeIn(language) }, fromDisk)
  supplyPromiseFactory()
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const file = await getDocument({ data: new Uint8Array(await made.arrayBuffer()) }).promise
  const { items } = await (await file.getPage(1)).getTextContent()
  return items.flatMap((item) => ('str' in item ? [{ text: item.str, y: Number(item.transform[5]) }] : []))
}

it.each(['NO', 'US'])('keeps the foot of a pay slip on the paper of %s', async (country) => {
  const texts = await textsOf({ entityName: 'Halden', address: { country } }, 'en')
  const foot = texts.flatMap(({ text, y }) => (text.includes('Page 1') ? [y] : []))
  expect(foot).toEqual([expect.any(Number)])
  expect(foot[0]).toBeGreaterThan(20)
})

it.each([
  ['Norway', 'Norge'],
  ['Delaware, USA', 'Delaware, USA · Norge'],
])('names the country of a company once, in the words of its reader: %s', async (jurisdiction, expected) => {
  const texts = await textsOf({ entityName: 'Halden', jurisdiction, address: { country: 'NO' } }, 'no')
  const places = texts.map(({ text }) => text).filter((text) => /Nor|Delaware/.test(text))
  expect(places.join(' · ')).toBe(expected)
})

it('keeps the last stop of a Latin name behind it on Arabic paper', async () => {
  const company = { entityName: 'عيادة لؤلؤة', legalName: 'Lulwa Clinic W.L.L.', jurisdiction: 'البحرين' }
  const texts = await textsOf(company, 'ar')
  expect(texts.map(({ text }) => text).join('|')).toContain('Lulwa Clinic W.L.L.')
})
