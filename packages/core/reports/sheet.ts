import { plainCoins, writeCoins } from '~/packages/core/coins'
import type { Letter } from '~/packages/core/languages/letterIn'

/** In which words and days a statement is written. */
export type Words = Pick<Letter, 't' | 'tag' | 'day'>
export type DateRange = { startDate: string; endDate: string }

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

/** A statement, as it is shown, printed, mailed and kept. Its first column holds the names. */
export type Sheet = { currency: string; columns: SheetColumn[]; rows: SheetRow[] }

export const titleRow = (id: string, name: string): SheetRow => ({ id, kind: 'title', name, cells: [] })

export function writeCell(cell: SheetCell | undefined, currency: string, locale: string, isChange = false): string {
  if (typeof cell !== 'number') return cell ?? ''
  return isChange && cell > 0 ? `+${writeCoins(cell, currency, locale)}` : writeCoins(cell, currency, locale)
}

const dateOf = (day: string) => new Date(`${day}T00:00:00Z`)

/** "Jan–Mar 2026", or the days where these are no whole months. */
export function writeRange({ startDate, endDate }: DateRange, locale: string): string {
  const [start, end] = [dateOf(startDate), dateOf(endDate)]
  const isWhole = start.getUTCDate() === 1 && new Date(end.getTime() + 86_400_000).getUTCDate() === 1
  // Finnish cuts no month short beside a year.
  const month = locale.startsWith('fi') ? 'long' : 'short'
  const look = isWhole ? ({ month, year: 'numeric' } as const) : ({ dateStyle: 'medium' } as const)
  return new Intl.DateTimeFormat(locale, { ...look, timeZone: 'UTC' }).formatRange(start, end)
}

/** By how much of itself an amount has changed: "+17.6%". */
export function writeChange(now: number, before: number, locale: string): string {
  if (before === 0) return '—'
  const look = { style: 'percent', maximumFractionDigits: 1, signDisplay: 'exceptZero' } as const
  return ((now - before) / Math.abs(before)).toLocaleString(locale, look)
}

/** Sheets as rows of a file, each currency with its own: the columns that hold amounts name it. */
export const sheetRows = (sheets: Sheet[]): string[][] =>
  sheets.flatMap(({ currency, columns, rows }) => [
    columns.map(({ label }, index) =>
      rows.some(({ cells }) => typeof cells[index - 1] === 'number') && !label.includes(currency)
        ? `${label} (${currency})`
        : label,
    ),
    ...rows.map(({ code, name, cells }) => [
      code ? `${code} ${name}` : name,
      ...cells.map((cell) => (typeof cell === 'number' ? plainCoins(cell, currency) : (cell ?? ''))),
    ]),
  ])
