/*
 * Lays the result of a pivot table out as cells, by their places counted from the top left: the
 * field names and column headers in row 0, the rows below, the grand total last. Looks come from
 * the source fields through `lookOf`, and bold is laid over them for totals. Everything goes
 * through `put`, which keeps to the limits of a sheet.
 */
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { cellKey, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import type { Cell, CellFormat } from '~/modules/sheets/model/sheet'
import { groupCell, isDay, type LookOf, shownHeader } from './fieldLooks'
import type { PivotConfig, PivotResult, PivotRow, PivotValueField } from './pivotConfig'

const head: CellFormat = { bold: true, borderBottom: true }
const strong: CellFormat = { bold: true }

/** A count of days is no day, nor is how far they lie apart. */
function lookOfFigure({ field, aggregation }: PivotValueField, lookOf: LookOf): CellFormat | undefined {
  const look = lookOf(field)
  // The latest of some days is still a day, so min, max, average and median keep the look; a sum
  // of days becomes a plain number.
  const isOther = isDay(look) && (aggregation === 'sum' || aggregation === 'stdDev')
  // Counts drop any look, not just that of days: three amounts of money count as 3.
  return isOther || aggregation === 'count' || aggregation === 'countDistinct' ? undefined : look
}

/** The result as cells. A group is named in the first of its rows, also where it has no row of its own. */
export function pivotCells(
  { columnKeys, rows, grandTotal }: PivotResult,
  { rowFields, columnFields, valueFields }: PivotConfig,
  lookOf: LookOf,
  totalName: string,
  customs: Customs,
): Map<string, Cell> {
  const cells = new Map<string, Cell>()
  const put = (row: number, col: number, value: Cell['value'], format?: CellFormat) => {
    const look = format && Object.keys(format).length > 0 ? { format } : {}
    // A null without a format leaves no cell at all. What lies beyond the last row or column of a
    // sheet is dropped.
    if (row < MAX_ROWS && col < MAX_COLS && (value !== null || format)) cells.set(cellKey(row, col), { value, ...look })
  }
  // Without row fields the figures still begin in column 1, which leaves column 0 free for the
  // name of the total.
  const start = Math.max(1, rowFields.length)
  rowFields.forEach((field, col) => put(0, col, field, head))
  columnKeys.forEach((keys, at) => {
    // The figures repeat within each group of columns: with two figures, column 3 belongs to the
    // second, as 3 % 2 = 1.
    const { label, field } = valueFields[at % valueFields.length] ?? { field: '' }
    put(0, start + at, shownHeader(keys, label ?? field, columnFields, lookOf, customs), { ...head, align: 'right' })
  })

  const formats = valueFields.map((figure) => lookOfFigure(figure, lookOf))
  const write = (row: number, { values, isSubtotal, isGrandTotal }: PivotRow) =>
    values.forEach((value, at) => {
      const format = { ...formats[at % Math.max(1, formats.length)], ...((isSubtotal || isGrandTotal) && strong) }
      put(row, start + at, value, Object.keys(format).length > 0 ? format : undefined)
    })
  let above: string[] = []
  rows.forEach((row, at) => {
    const { path, isSubtotal } = row
    // A key counts as new if anything further out has changed, too: after East / Cup, the row West
    // / Cup names Cup again. After a subtotal with the path East, the row East / Cup names only
    // Cup.
    const isNew = (level: number) => path.slice(0, level + 1).some((key, place) => key !== above[place])
    path.forEach((key, level) => {
      if (!isNew(level)) return
      const { value, format } = groupCell(key, lookOf(rowFields[level] ?? ''))
      put(at + 1, level, value, format || isSubtotal ? { ...format, ...(isSubtotal && strong) } : undefined)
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
