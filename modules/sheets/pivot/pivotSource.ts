import { cellsIn } from '~/modules/sheets/commands/cells'
import { totalRowsIn } from '~/modules/sheets/commands/totalRows'
import { FormulaError } from '~/modules/sheets/formulas/errors'
import { toText, type Value } from '~/modules/sheets/formulas/values'
import type { RangeBounds } from '~/modules/sheets/model/address'
import { areaBetween, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { Workbook } from '~/modules/sheets/model/workbook'
import type { PivotConfig, PivotRecord } from './pivotConfig'

/** What a sheet with a pivot table is made of. Its range is remembered by the numbers of rows and columns. */
export type PivotSetting = { sheetId: string; first: string; last: string; config: PivotConfig }

export const pivotOf = ({ settings }: OpenSheet): PivotSetting | undefined =>
  settings.get('pivot') as PivotSetting | undefined

export type ValueAt = (sheet: OpenSheet, row: number, col: number) => Value

export function sourceOf(workbook: Workbook, { sheetId, first, last }: PivotSetting) {
  const sheet = workbook.sheets.get(sheetId)
  const area = sheet?.settings.has('name') ? areaBetween(sheet, first, last) : undefined
  return sheet && area ? { sheet, area } : undefined
}

/** The names of the columns, from the first row of the range. Each is there once. */
export function fieldsIn(sheet: OpenSheet, area: RangeBounds, valueAt: ValueAt): string[] {
  const taken = new Set<string>()
  const fields: string[] = []
  for (let col = area.startCol; col <= area.endCol; col++) {
    const plain = toText(valueAt(sheet, area.startRow, col)).trim()
    let name = plain
    for (let count = 2; name !== '' && taken.has(name); count++) name = `${plain} ${count}`
    taken.add(name)
    fields.push(name)
  }
  return fields
}

function valueOf(value: Value): string | number | null {
  if (value instanceof FormulaError) return null
  return typeof value === 'boolean' ? toText(value) : value
}

/** One record for each row below the heading that holds anything. Totals are none, or all would count twice. */
export function recordsIn(sheet: OpenSheet, area: RangeBounds, valueAt: ValueAt): PivotRecord[] {
  const fields = fieldsIn(sheet, area, valueAt)
  const records = new Map<number, PivotRecord>()
  const below = { ...area, startRow: area.startRow + 1 }
  const totals = totalRowsIn(sheet, below)
  for (const [row, col] of cellsIn(sheet, below)) {
    if (totals.has(row)) continue
    const field = fields[col - area.startCol]
    const value = valueOf(valueAt(sheet, row, col))
    if (!field || value === null || value === '') continue
    const record = records.get(row)
    if (record) record[field] = value
    else records.set(row, { [field]: value })
  }
  return [...records.values()]
}
