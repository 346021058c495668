import { colon } from '~/packages/core/languages/colon'
import { keepLatin } from '~/packages/core/languages/keepLatin'
import { inCoins, keepSign } from '~/packages/core/coins'
import { readCountry } from '~/packages/core/countries'
import { addressLine } from '~/packages/core/people/addressLines'
import { createPdf, type PdfWriter } from '~/packages/core/pdf/createPdf'
import type { Translate } from '~/packages/core/translations'
import { languageOfTag } from '~/packages/core/languages/formats'
import type { ReadFile } from '~/packages/core/pdf/pdfFonts'
import { nameOfLine } from './lineNames'
import { type YearSums, yearSums } from './yearSums'

export type PayingEntity = {
  entityName: string
  legalName?: string | null
  jurisdiction?: string | null
  taxId?: string | null
  address?: Partial<Record<'street' | 'city' | 'state' | 'postal_code' | 'country', string | null>>
}
type Line = { key: string; name?: string; amount: number; hours?: number; rate?: number; wished?: number }
export type PrintedPayslip = {
  employee_name: string
  currency: string
  period: string
  pay_day: string | null
  earnings: Line[]
  taxes: Line[]
  deductions: Line[]
  gross_pay: number
  net_pay: number
  tax_table: string | null
  /** Of the company. */
  registration_number: string | null
} & YearSums
/** `zone` is whose day it is, where no browser knows that. */
type Words = { language: string; t: Translate; zone?: string }

const blue = '#1e4078'

/** Who pays, at the head of a page. Answers where the content begins. */
export async function drawEntityHeader(
  pdf: PdfWriter,
  entity: PayingEntity,
  top: number,
  { t, language }: Words,
): Promise<number> {
  const { entityName, legalName, jurisdiction, taxId, address = {} } = entity
  const tag = languageOfTag(language)
  const place = addressLine(address, tag)
  const law = readCountry(jurisdiction ?? '', tag)
  const [left, right] = [pdf.margin, pdf.width - pdf.margin]
  pdf.line(left, top, right, top, { color: blue, thickness: 1.5 })
  let y = top + 8
  await pdf.text(keepLatin(entityName), left, y, { size: 16, bold: true, color: blue })
  y += 6
  const legal = [
    legalName && legalName !== entityName && keepLatin(legalName),
    // The address ends in its country.
    !place.endsWith(law) && law,
    taxId && t('payroll:paper.taxId', 'Tax ID: {{id}}', { id: taxId }),
  ].filter(Boolean)
  if (legal.length > 0) {
    await pdf.text(legal.join('  ·  '), left, y, { size: 8, color: '#646464' })
    y += 4
  }
  if (place) {
    await pdf.text(place, left, y, { size: 7, color: '#787878' })
    y += 4
  }
  y += 2
  pdf.line(left, y, right, y, { thickness: 0.3 })
  return y + 6
}

/** Below each page: whose it is, its number, and the day on which it was made. */
type Page = { page: number; count: number }
export async function drawPageFooter(
  pdf: PdfWriter,
  { entityName }: PayingEntity,
  { page, count }: Page,
  { t, language, zone }: Words,
): Promise<void> {
  const look = { size: 7, color: '#8c8c8c', width: pdf.width - 2 * pdf.margin }
  const [rule, y] = [pdf.bottom - 1, pdf.bottom + 3]
  pdf.line(pdf.margin, rule, pdf.width - pdf.margin, rule, { thickness: 0.3 })
  await pdf.text(
    t('payroll:paper.confidential', '{{company}} — Confidential', { company: keepLatin(entityName) }),
    pdf.margin,
    y,
    look,
  )
  const day = new Intl.DateTimeFormat(language, { dateStyle: 'long', timeZone: zone }).format(new Date())
  await pdf.text(t('payroll:paper.generated', 'Generated {{day}}', { day }), pdf.margin, y, {
    ...look,
    align: 'center',
  })
  await pdf.text(t('payroll:paper.page', 'Page {{page}} of {{pages}}', { page, pages: count }), pdf.margin, y, {
    ...look,
    align: 'end',
  })
}

async function drawPayslip(pdf: PdfWriter, entity: PayingEntity, slip: PrintedPayslip, words: Words) {
  const { language, t } = words
  const amounts = new Intl.NumberFormat(language, inCoins(slip.currency))
  const money = (amount: number) => keepSign(amounts.format(amount))
  const [left, wide] = [pdf.margin, pdf.width - 2 * pdf.margin]
  let y = await drawEntityHeader(pdf, entity, 15, words)
  y = await pdf.text(keepLatin(slip.employee_name), left, y + 4, { size: 14, bold: true, width: wide })
  const day =
    slip.pay_day &&
    new Intl.DateTimeFormat(language, { dateStyle: 'long', timeZone: 'UTC' }).format(new Date(slip.pay_day))
  const facts = [slip.period, day && `${t('payroll:paymentDate', 'Payment date')}${colon(language)}${day}`]
  y = await pdf.text(facts.filter(Boolean).join('  ·  '), left, y + 1, { size: 9, color: '#646464' })
  const sum = async (label: string, amount: number, size = 10) => {
    if (y > pdf.bottom - 5) {
      pdf.newPage()
      y = pdf.margin + 5
    }
    await pdf.text(label, left, y, { size, bold: true })
    y = await pdf.text(money(amount), left, y, { size, bold: true, align: 'end', width: wide })
  }
  const group = async (title: string, lines: Line[], sign = 1) => {
    const shown = lines.filter(({ amount }) => amount !== 0)
    if (shown.length === 0) return
    const rows = shown.map((line) => {
      const worked =
        line.hours === undefined ? '' : ` (${line.hours.toLocaleString(language)} × ${money(line.rate ?? 0)})`
      return [nameOfLine(line, t) + worked, money(line.amount * sign)]
    })
    y =
      (await pdf.table(
        [
          { title, share: 3 },
          { title: '', align: 'end' },
        ],
        rows,
        y + 2,
      )) + 6
  }
  await group(t('payroll:earnings', 'Earnings'), slip.earnings)
  await sum(t('payroll:figure.gross', 'Gross'), slip.gross_pay)
  await group(t('payroll:taxes', 'Tax and contributions'), slip.taxes, -1)
  await group(t('payroll:deductions', 'Deductions'), slip.deductions, -1)
  y += 3
  await sum(t('payroll:netPay', 'Net Pay'), slip.net_pay, 13)
  const year = yearSums(slip).map(({ key, english, amount }) => `${t(key, english)} ${money(amount)}`)
  const end = [
    year.length > 0 && `${t('payroll:yearSoFar', 'This year so far')}${colon(language)}${year.join('  ·  ')}`,
    slip.tax_table && `${t('payroll:taxTable', 'Tax table')}${colon(language)}${slip.tax_table}`,
    slip.registration_number &&
      `${t('payroll:registration', 'Registration number')}${colon(language)}${slip.registration_number}`,
  ]
  await pdf.flow(end.filter(Boolean).join('\n'), y + 3, { size: 8, color: '#787878' })
}

/** Payslips as one file, a page each. */
export async function payslipPdf(
  entity: PayingEntity,
  slips: PrintedPayslip[],
  words: Words,
  readFile?: ReadFile,
): Promise<Blob> {
  const [first] = slips
  const title = `${first?.employee_name ?? ''}, ${first?.period ?? ''}`
  const country = entity.address?.country
  const pdf = await createPdf({ title, language: languageOfTag(words.language), country, readFile })
  for (const [index, slip] of slips.entries()) {
    if (index > 0) pdf.newPage()
    // oxlint-disable-next-line no-await-in-loop -- one page after the other
    await drawPayslip(pdf, entity, slip, words)
  }
  const bytes = await pdf.save((page, count) => drawPageFooter(pdf, entity, { page, count }, words))
  return new Blob([new Uint8Array(bytes)], { type: 'application/pdf' })
}
