/*
 * Writes sums for the chosen cells. With more than one row chosen, each column gets its total in
 * the row below, all in one change; otherwise a formula is opened in the editor for the person to
 * confirm or alter.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { chosenArea, goTo } from '~/modules/sheets/book/choose'
import type { Editing } from '~/modules/sheets/editing/createEditing'
import { typedCell, writeCell } from '~/modules/sheets/commands/cells'
import { rangeName, type RangeBounds } from '~/modules/sheets/model/address'
import { text } from '~/packages/core/text'

/** Sums below the chosen columns, or a formula for the numbers above or before the cell. */
export function addUp(book: Book, editing: Editing): void {
  const [sheet, area] = [book.sheet(), chosenArea(book)]
  const { active } = book.selection.get()
  const isNumber = (row: number, col: number) => typeof book.calculation.valueAt(sheet, row, col) === 'number'
  if (area.endRow > area.startRow) {
    // For A2:B5 this writes =SUM(A2:A5) into A6 and =SUM(B2:B5) into B6.
    const row = area.endRow + 1
    const writes = Array.from({ length: area.endCol - area.startCol + 1 }, (_, at) => {
      const col = area.startCol + at
      const summed = rangeName({ ...area, startCol: col, endCol: col })
      return writeCell(sheet, row, col, typedCell(book, sheet, row, col, `=SUM(${summed})`))
    })
    book.change(text('sheets:step.addUp', 'Add up'), writes)
    return goTo(book, { row, col: area.startCol })
  }
  // Walks up and left while the neighbours are numbers. From B5 with numbers in B2:B4 it finds
  // B2:B4; numbers above win over numbers before.
  let [row, col] = [active.row, active.col]
  while (row > 0 && isNumber(row - 1, active.col)) row--
  while (col > 0 && isNumber(active.row, col - 1)) col--
  const above: RangeBounds = { startRow: row, endRow: active.row - 1, startCol: active.col, endCol: active.col }
  const before: RangeBounds = { startRow: active.row, endRow: active.row, startCol: col, endCol: active.col - 1 }
  const found = row < active.row ? rangeName(above) : col < active.col ? rangeName(before) : ''
  // "=SUM(" is 5 long, so the caret lands just before the closing bracket, also when nothing was
  // found.
  editing.begin({ text: `=SUM(${found})`, caret: 5 + found.length })
  return editing.focus()
}
