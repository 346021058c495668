import { columnLetters, type RangeBounds } from '~/modules/sheets/model/address'
import type { OpenSheet } from '~/modules/sheets/model/openSheet'
import { cellsIn } from './cells'

const summing =
  /^=\s*(?:SUM|SUBTOTAL|AVERAGE|MEDIAN|MIN|MAX|COUNTA?)\(\s*(?:\d+\s*,\s*)?\$?([A-Z]+)\$?\d+:\$?([A-Z]+)\$?\d+\s*\)$/i

/** Rows with a cell that adds up its own column, as the last one of a table does: whoever works with its figures would count them twice. */
export function totalRowsIn(sheet: OpenSheet, area: RangeBounds): Set<number> {
  const rows = new Set<number>()
  for (const [row, col, { formula }] of cellsIn(sheet, area)) {
    const [, first, last] = summing.exec(formula ?? '') ?? []
    const own = first && columnLetters(sheet.cols.idAt(col))
    if (own && first.toUpperCase() === own && last?.toUpperCase() === own) rows.add(row)
  }
  return rows
}
