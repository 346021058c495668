import { typedImportValue } from '~/modules/sheets/files/typedImportValue'
import { cellKey, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import type { Cell, CellFormat } from '~/modules/sheets/model/sheet'
import type { PivotConfig, PivotResult, PivotRow } from './pivotConfig'

const head: CellFormat = { bold: true, borderBottom: true }
const strong: CellFormat = { bold: true }

/** The result as cells. A group is named in the first of its rows, also where it has no row of its own. */
export function pivotCells(
  { columnHeaders, rows, grandTotal }: PivotResult,
  { rowFields, valueFields }: PivotConfig,
  /** How the values of a field are shown where they come from. */
  formatOf: (field: string) => CellFormat | undefined,
  totalName: string,
): Map<string, Cell> {
  const cells = new Map<string, Cell>()
  const put = (row: number, col: number, value: Cell['value'], format?: CellFormat) => {
    const look = format && Object.keys(format).length > 0 ? { format } : {}
    if (row < MAX_ROWS && col < MAX_COLS && (value !== null || format)) cells.set(cellKey(row, col), { value, ...look })
  }
  const start = Math.max(1, rowFields.length)
  rowFields.forEach((field, col) => put(0, col, field, head))
  columnHeaders.forEach((name, at) => put(0, start + at, name, { ...head, align: 'right' }))

  const formats = valueFields.map(({ field, aggregation }) =>
    aggregation === 'count' || aggregation === 'countDistinct' ? undefined : formatOf(field),
  )
  const write = (row: number, { values, isSubtotal, isGrandTotal }: PivotRow) =>
    values.forEach((value, at) => {
      const format = { ...formats[at % Math.max(1, formats.length)], ...((isSubtotal || isGrandTotal) && strong) }
      put(row, start + at, value, Object.keys(format).length > 0 ? format : undefined)
    })
  let above: string[] = []
  rows.forEach((row, at) => {
    const { path, isSubtotal } = row
    const isNew = (level: number) => path.slice(0, level + 1).some((key, place) => key !== above[place])
    path.forEach((key, level) => {
      if (isNew(level)) put(at + 1, level, typedImportValue(key), isSubtotal ? strong : undefined)
    })
    above = path
    write(at + 1, row)
  })
  if (grandTotal) {
    put(rows.length + 1, 0, totalName, strong)
    write(rows.length + 1, grandTotal)
  }
  return cells
}
