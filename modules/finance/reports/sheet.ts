import { plainCoins } from '~/packages/core/coins'
import { dateOf } from '~/shared/ui/days'
import { writeCoins, writeExactly } from '~/shared/ui/money'
import type { DateRange } from './periods'

/** Texts stand as they are, numbers are amounts. */
export type SheetCell = string | number | null
export type SheetRow = {
  id: string
  /** A head over the rows below it, what they come to, or a result of the whole statement. */
  kind?: 'title' | 'sum' | 'result'
  code?: string
  name: string
  cells: SheetCell[]
  /** What is behind the first amount, or behind the name where there is none. */
  href?: string
}
export type SheetColumn = {
  label: string
  isText?: boolean
  /** Its amounts say whether they are more or less. */ isChange?: boolean
}

/** A statement, as it is shown, printed and kept. Its first column holds the names. */
export type Sheet = { currency: string; columns: SheetColumn[]; rows: SheetRow[] }

export function writeCell(cell: SheetCell | undefined, currency: string, locale: string, isChange = false): string {
  if (typeof cell !== 'number') return cell ?? ''
  return isChange && cell > 0 ? `+${writeCoins(cell, currency, locale)}` : writeCoins(cell, currency, locale)
}

/** "Jan–Mar 2026", or the days where these are no whole months. */
export function writeRange({ startDate, endDate }: DateRange, locale: string): string {
  const [start, end] = [dateOf(startDate), dateOf(endDate)]
  const next = new Date(end.getFullYear(), end.getMonth(), end.getDate() + 1)
  const isWhole = start.getDate() === 1 && next.getDate() === 1
  const look = isWhole ? ({ month: 'short', year: 'numeric' } as const) : ({ dateStyle: 'medium' } as const)
  return new Intl.DateTimeFormat(locale, look).formatRange(start, end)
}

/** By how much of itself an amount has changed: "+17.6%". */
export function writeChange(now: number, before: number, locale: string): string {
  if (before === 0) return '—'
  const look = { style: 'percent', maximumFractionDigits: 1, signDisplay: 'exceptZero' } as const
  return ((now - before) / Math.abs(before)).toLocaleString(locale, look)
}

/** Sheets as rows of a file, each currency with its own. */
export const sheetRows = (sheets: Sheet[]): string[][] =>
  sheets.flatMap(({ currency, columns, rows }) => [
    columns.map(({ label }, index) =>
      index > 0 || columns.some((column) => column.label.includes(currency)) ? label : `${label} (${currency})`,
    ),
    ...rows.map(({ code, name, cells }) => [
      code ? `${code} ${name}` : name,
      ...cells.map((cell) => (typeof cell === 'number' ? plainCoins(cell, currency) : (cell ?? ''))),
    ]),
  ])

export type ReportDocumentContent = {
  title: string
  subtitle?: string
  period?: string
  generatedDate?: string
  currency?: string
  columns: { key: string; label: string; align?: 'left' | 'right' }[]
  /** By the keys of the columns. One with `emphasis` stands out. */
  rows: Record<string, string>[]
  totals: { label: string; value: string; emphasis?: boolean }[]
  notes?: string
}

/** The same for paper. Results stand below the table, the last one in the colour of the brand. */
export function printedSheets(
  sheets: Sheet[],
  head: Omit<ReportDocumentContent, 'columns' | 'rows' | 'totals'>,
  locale: string,
) {
  const [first] = sheets
  const isSingle = sheets.length === 1
  const columns = first?.columns ?? []
  const results = isSingle ? (first?.rows.filter(({ kind }) => kind === 'result') ?? []) : []
  const printed: ReportDocumentContent = {
    ...head,
    currency: isSingle ? first?.currency : undefined,
    columns: columns.map(({ label, isText }, index) => ({
      key: String(index),
      label,
      align: index === 0 || isText ? 'left' : 'right',
    })),
    rows: sheets.flatMap((sheet) => [
      ...(isSingle ? [] : [{ 0: sheet.currency }]),
      ...sheet.rows
        .filter((row) => !results.includes(row))
        .map(({ kind, code, name, cells }) => ({
          ...(kind && { emphasis: 'yes' }),
          ...Object.fromEntries(
            [
              [code, name].filter(Boolean).join(' '),
              ...cells.map((cell) => writeCell(cell, sheet.currency, locale)),
            ].map((cell, index) => [String(index), cell]),
          ),
        })),
    ]),
    totals: results.map(({ name, cells }, index) => ({
      label: name,
      value: writeExactly(cells.find((cell) => typeof cell === 'number') ?? 0, first?.currency ?? 'USD', locale),
      emphasis: index === results.length - 1,
    })),
  }
  return printed
}
