import type { Results } from '~/modules/sheets/calculation/calculate'
import { cellsIn } from '~/modules/sheets/commands/cells'
import { formatDateValue, toSerial } from '~/modules/sheets/formats/dates'
import { type Customs, formatValue } from '~/modules/sheets/formats/formatValue'
import type { RangeBounds } from '~/modules/sheets/model/address'
import type { OpenSheet } from '~/modules/sheets/model/openSheet'
import type { CellFormat } from '~/modules/sheets/model/sheet'

/** How the numbers of a field are shown where they come from; nothing for a field that holds none. */
export type LookOf = (field: string) => CellFormat | undefined

function firstLook(sheet: OpenSheet, area: RangeBounds, col: number, results: Results): CellFormat | undefined {
  for (const [row] of cellsIn(sheet, { ...area, startRow: area.startRow + 1, startCol: col, endCol: col })) {
    if (typeof results.valueAt(sheet, row, col) !== 'number') continue
    const { numberFormat, dateFormat, decimalPlaces, numberCode, currency } = results.formatAt(sheet, row, col) ?? {}
    if (numberFormat === 'text') return {}
    const look = { numberFormat, dateFormat, decimalPlaces, numberCode, currency }
    return Object.fromEntries(Object.entries(look).filter(([, set]) => set !== undefined))
  }
  return undefined
}

/** Looks at a column once, when its field is first asked for. */
export function looksOf(sheet: OpenSheet, area: RangeBounds, fields: string[], results: Results): LookOf {
  const known = new Map<string, CellFormat | undefined>()
  return (field) => {
    if (!known.has(field)) {
      const at = fields.indexOf(field)
      known.set(field, at === -1 ? undefined : firstLook(sheet, area, area.startCol + at, results))
    }
    return known.get(field)
  }
}

export const isDay = (look: CellFormat | undefined): boolean => look?.numberFormat === 'date'

/** Days are grouped and put into order as 2026-08-03, whatever their form in the sheet. */
export const dayKey = (day: number): string => formatDateValue(day, 'YYYY-MM-DD')

/** The number of a day that is written as its key; anything else stays as it is. */
export const dayOfKey = <Value>(key: Value): Value | number =>
  typeof key === 'string' && /^\d{4}-\d\d-\d\d$/.test(key) ? toSerial(Date.parse(key)) : key

/** What a group has in common, as a cell shows it. */
export function groupCell(
  key: string,
  look: CellFormat | undefined,
): { value: string | number | null; format?: CellFormat } {
  if (key === '') return { value: null }
  const value = isDay(look) ? dayOfKey(key) : look && String(Number(key)) === key ? Number(key) : key
  if (typeof value === 'string' || !look) return { value }
  // A group holds all hours of its day.
  const dateFormat = look.dateFormat?.replace(/[\s,]*\[?h.*$/i, '')
  return { value, format: isDay(look) && dateFormat ? { ...look, dateFormat } : look }
}

/** The name of a column of the result, as people read it. */
export function shownHeader(keys: string[], name: string, fields: string[], lookOf: LookOf, customs: Customs): string {
  if (keys.length === 0) return name
  const parts = keys.map((key, at) => {
    const { value, format } = groupCell(key, lookOf(fields[at] ?? ''))
    return formatValue(value, format, customs)
  })
  return `${parts.join(' / ')} - ${name}`
}
