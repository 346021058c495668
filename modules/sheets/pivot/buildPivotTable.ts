/*
 * Turns records into the rows and columns of a pivot table. Records are filtered first; the column
 * groups then come from those that are left, and a walk through the row fields splits them level
 * by level into rows. Each row computes its figures from its own records, in the order of the
 * column headers. Sorting by a figure comes last, over the finished rows.
 */
import { translations } from '~/packages/core/translations'
import { aggregateValues, matchesPivotFilter } from './aggregateValues'
import { dayKey, dayOfKey } from './fieldLooks'
import type { PivotConfig, PivotFilter, PivotRecord, PivotResult, PivotRow } from './pivotConfig'

type IsDay = (field: string) => boolean

/** Whole days are compared, whatever their hours: what was fired on 3 August was not fired after it. */
function passes(record: PivotRecord, filter: PivotFilter, isDay: IsDay): boolean {
  const { field, operator, value: wanted } = filter
  const value = record[field]
  if (typeof value !== 'number' || !isDay(field)) return matchesPivotFilter(record, filter)
  // Searched as the text of the day, since the number behind it is not what people see.
  if (operator === 'contains') return matchesPivotFilter({ [field]: dayKey(value) }, filter)
  const day = typeof wanted === 'object' ? (wanted?.map(dayOfKey) ?? null) : dayOfKey(wanted)
  // A value of 100.75 becomes 100, so it is equal to day 100 and not above it.
  return matchesPivotFilter({ [field]: Math.floor(value) }, { ...filter, value: day })
}

/** Records that have the same values in all of these fields. The key never mixes them up, as joined words might. */
function groupBy(
  records: PivotRecord[],
  fields: string[],
  isDay: IsDay,
): Map<string, { values: string[]; records: PivotRecord[] }> {
  const textOf = (record: PivotRecord, field: string) => {
    const value = record[field]
    return typeof value === 'number' && isDay(field) ? dayKey(value) : String(value ?? '')
  }
  const groups = new Map<string, { values: string[]; records: PivotRecord[] }>()
  for (const record of records) {
    const values = fields.map((field) => textOf(record, field))
    // With a single field the key is the value itself, which the walk below uses as heading and
    // path.
    const key = values.length === 1 ? (values[0] ?? '') : JSON.stringify(values)
    const group = groups.get(key)
    if (group) group.records.push(record)
    else groups.set(key, { values, records: [record] })
  }
  return groups
}

/** Summarises records by rows and columns. `isDay` names the fields whose numbers are days. */
export function buildPivotTable(records: PivotRecord[], config: PivotConfig, isDay: IsDay = () => false): PivotResult {
  const { rowFields, columnFields, valueFields, filters = [], sort, showSubtotals, showColumnTotals } = config
  const kept = records.filter((record) => filters.every((filter) => passes(record, filter, isDay)))

  const found = columnFields.length > 0 ? [...groupBy(kept, columnFields, isDay)] : []
  const columns = found
    .map(([key, { values }]) => ({ key, values, label: values.join(' / ') }))
    .toSorted((one, other) => (one.label < other.label ? -1 : one.label > other.label ? 1 : 0))
  const columnHeaders = (columns.length > 0 ? columns : [{ label: 'Total' }]).flatMap(({ label }) =>
    valueFields.map((value) => {
      const name = value.label ?? value.field
      // A lone column group needs no prefix, so its headers are just the names of the figures.
      return columns.length > 1 ? `${label} - ${name}` : name
    }),
  )

  // Each group spans as many headers as there are figures. With two figures, header 3 belongs to
  // group 1, as 3 / 2 is rounded down.
  const columnKeys = columnHeaders.map((_, at) =>
    columns.length > 1 ? (columns[Math.floor(at / valueFields.length)]?.values ?? []) : [],
  )

  function valuesOf(group: PivotRecord[]): (number | null)[] {
    const parts = columns.length > 0 ? groupBy(group, columnFields, isDay) : undefined
    // Follows the order of all columns, not of those in this group. A column without records gets
    // an empty list, so its count is 0 and its sum null.
    const shares = parts ? columns.map(({ key }) => parts.get(key)?.records ?? []) : [group]
    return shares.flatMap((share) =>
      valueFields.map(({ field, aggregation }) => aggregateValues(share, field, aggregation)),
    )
  }

  const { compare } = new Intl.Collator(translations.language)
  const rows: PivotRow[] = []
  function walk(group: PivotRecord[], level: number, above: string[]): void {
    const field = rowFields[level]
    // Without row fields the walk ends here at once and there are no rows.
    if (field === undefined) return
    const isLast = level === rowFields.length - 1
    const parts = [...groupBy(group, [field], isDay)].toSorted(([one], [other]) => compare(one, other))
    for (const [key, { records: own }] of parts) {
      const path = [...above, key]
      const headers = rowFields.map((_, at) => (at === level ? key : ''))
      if (isLast) rows.push({ headers, values: valuesOf(own), level, path })
      else {
        // The subtotal stands before its parts and is computed from the records, since medians or
        // counts of different values cannot be added up.
        if (showSubtotals) rows.push({ headers, values: valuesOf(own), level, isSubtotal: true, path })
        walk(own, level + 1, path)
      }
    }
  }
  walk(kept, 0, [])

  // A sort that names no present header gives -1, and the rows keep the order of the walk.
  const by = sort ? columnHeaders.indexOf(sort.field) : -1
  const sign = sort?.direction === 'desc' ? -1 : 1
  // Figures that are null sort as 0, and rows with equal figures keep their order.
  const sorted =
    by === -1 ? rows : rows.toSorted((one, other) => ((one.values[by] ?? 0) - (other.values[by] ?? 0)) * sign)
  // Computed from the filtered records rather than the rows, so it holds without row fields too.
  const total: PivotRow = { headers: ['Grand Total'], values: valuesOf(kept), level: 0, isGrandTotal: true, path: [] }
  return {
    columnHeaders,
    columnKeys,
    rows: sorted,
    ...(showColumnTotals && { grandTotal: total }),
    meta: { rowCount: rows.length, columnCount: columnHeaders.length, sourceRowCount: records.length },
  }
}
