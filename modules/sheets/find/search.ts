/*
 * Finds the cells whose shown text contains the wanted one, regardless of case and of spaces
 * around it. Blank input finds nothing.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { shownText } from '~/modules/sheets/grid/cellLook'
import type { CellPosition } from '~/modules/sheets/model/address'
import type { OpenSheet } from '~/modules/sheets/model/openSheet'

export type Search = { wanted: string; hits: CellPosition[]; current: number }

/** Where a text stands on the sheet, as people see it, row by row. */
export function findText(book: Book, sheet: OpenSheet, wanted: string): CellPosition[] {
  const text = wanted.trim().toLowerCase()
  if (!text) return []
  const hits: CellPosition[] = []
  for (const [rowId, cells] of sheet.cells) {
    const row = sheet.rows.indexOf(rowId)
    // Cells are kept by id; an id without a place in the order has no position to report.
    if (row === -1) continue
    for (const [colId] of cells) {
      const col = sheet.cols.indexOf(colId)
      if (col !== -1 && shownText(book, sheet, row, col).toLowerCase().includes(text)) hits.push({ row, col })
    }
  }
  // Stored order need not be the order on screen, and the find bar relies on the latter.
  return hits.toSorted((one, other) => one.row - other.row || one.col - other.col)
}
