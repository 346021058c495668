/*
 * Finds the columns of a table by building it without its rows, and makes a choice of each. The
 * value is the bare header, by which the config sorts; the label shows the same keys in the look
 * of their fields, so a day can read differently in the two.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { buildPivotTable } from './buildPivotTable'
import type { PivotConfig } from './pivotConfig'
import { isDay, type LookOf, shownHeader } from './fieldLooks'
import { recordsIn, type sourceOf } from './pivotSource'

type Source = NonNullable<ReturnType<typeof sourceOf>>

/** The columns by which the result can be sorted, each with its name as people read it. */
export function resultColumns(
  { calculation, customs }: Book,
  { sheet, area }: Source,
  config: PivotConfig,
  lookOf: LookOf,
): { value: string; label: string }[] {
  const { columnFields, valueFields } = config
  // Without columns their names are those of the values.
  if (columnFields.length === 0) {
    // Two figures may share a name, which is then offered once.
    const names = new Set(valueFields.map(({ field, label }) => label ?? field))
    return [...names].map((name) => ({ value: name, label: name }))
  }
  const records = recordsIn(sheet, area, calculation.valueAt)
  // Rows and totals do not change which columns there are. The filters stay, so a column they
  // empty out is not offered.
  const bare = { ...config, rowFields: [], showColumnTotals: false }
  const { columnHeaders, columnKeys } = buildPivotTable(records, bare, (field) => isDay(lookOf(field)))
  const columns = columnHeaders.map((value, at) => {
    const { field = '', label = field } = valueFields[at % valueFields.length] ?? {}
    return { value, label: shownHeader(columnKeys[at] ?? [], label, columnFields, lookOf, customs) }
  })
  // Different keys can join to the same header, as "a / b" with "c" and "a" with "b / c" do. A
  // sort could not tell them apart, so only the first is kept.
  return columns.filter(({ value }, at) => columnHeaders.indexOf(value) === at)
}
