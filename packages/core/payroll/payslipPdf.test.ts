import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { translations } from '~/packages/core/translations'
import { payslipPdf } from './payslipPdf'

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

it.each(['NO', 'US'])('keeps the foot of a pay slip on the paper of %s', async (country) => {
  const company = { entityName: 'Halden', address: { country } }
  const made = await payslipPdf(company, [slip], { language: 'en', t: translations.writeIn('en') }, fromDisk)
  supplyPromiseFactory()
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const file = await getDocument({ data: new Uint8Array(await made.arrayBuffer()) }).promise
  const { items } = await (await file.getPage(1)).getTextContent()
  const foot = items.flatMap((item) => ('str' in item && item.str.includes('Page 1') ? [item.transform[5]] : []))
  expect(foot).toEqual([expect.any(Number)])
  expect(foot[0]).toBeGreaterThan(20)
})
