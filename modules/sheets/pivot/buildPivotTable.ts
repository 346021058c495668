import { aggregateValues, matchesPivotFilter } from './aggregateValues'
import type { PivotConfig, PivotRecord, PivotResult, PivotRow } from './pivotConfig'

const textOf = (value: PivotRecord[string]) => String(value ?? '')

/** Records that have the same values in all of these fields. The key never mixes them up, as joined words might. */
function groupBy(records: PivotRecord[], fields: string[]): Map<string, { values: string[]; records: PivotRecord[] }> {
  const groups = new Map<string, { values: string[]; records: PivotRecord[] }>()
  for (const record of records) {
    const values = fields.map((field) => textOf(record[field]))
    const key = values.length === 1 ? (values[0] ?? '') : JSON.stringify(values)
    const group = groups.get(key)
    if (group) group.records.push(record)
    else groups.set(key, { values, records: [record] })
  }
  return groups
}

/** Summarises records by rows and columns. */
export function buildPivotTable(records: PivotRecord[], config: PivotConfig): PivotResult {
  const { rowFields, columnFields, valueFields, filters = [], sort, showSubtotals, showColumnTotals } = config
  const kept = records.filter((record) => filters.every((filter) => matchesPivotFilter(record, filter)))

  const found = columnFields.length > 0 ? [...groupBy(kept, columnFields)] : []
  const columns = found
    .map(([key, { values }]) => ({ key, label: values.join(' / ') }))
    .toSorted((one, other) => (one.label < other.label ? -1 : one.label > other.label ? 1 : 0))
  const columnHeaders = (columns.length > 0 ? columns : [{ label: 'Total' }]).flatMap(({ label }) =>
    valueFields.map((value) => {
      const name = value.label ?? value.field
      return columns.length > 1 ? `${label} - ${name}` : name
    }),
  )

  function valuesOf(group: PivotRecord[]): (number | null)[] {
    const parts = columns.length > 0 ? groupBy(group, columnFields) : undefined
    const shares = parts ? columns.map(({ key }) => parts.get(key)?.records ?? []) : [group]
    return shares.flatMap((share) =>
      valueFields.map(({ field, aggregation }) => aggregateValues(share, field, aggregation)),
    )
  }

  const { compare } = new Intl.Collator()
  const rows: PivotRow[] = []
  function walk(group: PivotRecord[], level: number, above: string[]): void {
    const field = rowFields[level]
    if (field === undefined) return
    const isLast = level === rowFields.length - 1
    const parts = [...groupBy(group, [field])].toSorted(([one], [other]) => compare(one, other))
    for (const [key, { records: own }] of parts) {
      const path = [...above, key]
      const headers = rowFields.map((_, at) => (at === level ? key : ''))
      if (isLast) rows.push({ headers, values: valuesOf(own), level, path })
      else {
        if (showSubtotals) rows.push({ headers, values: valuesOf(own), level, isSubtotal: true, path })
        walk(own, level + 1, path)
      }
    }
  }
  walk(kept, 0, [])

  const by = sort ? columnHeaders.indexOf(sort.field) : -1
  const sign = sort?.direction === 'desc' ? -1 : 1
  const sorted =
    by === -1 ? rows : rows.toSorted((one, other) => ((one.values[by] ?? 0) - (other.values[by] ?? 0)) * sign)
  const total: PivotRow = { headers: ['Grand Total'], values: valuesOf(kept), level: 0, isGrandTotal: true, path: [] }
  return {
    columnHeaders,
    rows: sorted,
    ...(showColumnTotals && { grandTotal: total }),
    meta: { rowCount: rows.length, columnCount: columnHeaders.length, sourceRowCount: records.length },
  }
}
