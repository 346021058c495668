/*
 * Sets the selection of a workbook and finds the areas that commands work on. A selection has an
 * active cell, a head, which is the end that moves, and a range widened over merged cells. `move`
 * works out a target and leaves it to goTo or extendTo, which keep it within the sheet and write
 * the selection. usedRange and tableAround only read the cells.
 */
import { jumpToDataEdge } from '~/modules/sheets/grid/geometry'
import {
  boundsOf,
  type CellPosition,
  isWithin,
  MAX_COLS,
  MAX_ROWS,
  rangeOf,
  type RangeBounds,
} from '~/modules/sheets/model/address'
import { cellAt, mergesOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { Book } from './openBook'
import { expandRangeOverMerges, selectionAt } from './selection'

type Chosen = Pick<Book, 'sheet' | 'selection'>

/**
 * Places beyond an edge land on that edge: row -1 becomes 0.
 */
const within = ({ row, col }: CellPosition): CellPosition => ({
  row: Math.min(MAX_ROWS - 1, Math.max(0, row)),
  col: Math.min(MAX_COLS - 1, Math.max(0, col)),
})

/** Goes to a cell; in merged ones to the first, which holds their text. */
export function goTo({ sheet, selection }: Chosen, place: CellPosition): void {
  const merges = mergesOf(sheet())
  const { row, col } = within(place)
  const merge = merges.find((one) => isWithin(row, col, one))
  const active = merge ? { row: merge.startRow, col: merge.startCol } : { row, col }
  selection.set({ active, range: expandRangeOverMerges(selectionAt(active).range, merges), head: active })
}

/** Chooses all from the active cell to another one. */
export function extendTo({ sheet, selection }: Chosen, place: CellPosition): void {
  // The active cell stays and only the head moves, so repeated calls grow or shrink the range from
  // the same end.
  const { active } = selection.get()
  const head = within(place)
  selection.set({ active, head, range: expandRangeOverMerges({ start: active, end: head }, mergesOf(sheet())) })
}

export function choose({ selection }: Pick<Chosen, 'selection'>, area: RangeBounds): void {
  const range = rangeOf(area)
  selection.set({ active: range.start, range, head: range.end, isInView: true })
}

const isFilled = (sheet: OpenSheet) => (row: number, col: number) => {
  const cell = cellAt(sheet, row, col)
  // A formula counts even while it has no result. An empty text counts too, though usedRange does
  // not count it by itself.
  return cell !== undefined && (cell.value !== null || cell.formula !== undefined)
}

/** The next one that is in sight. */
export function cellBeside(sheet: OpenSheet, from: CellPosition, rows: number, cols: number): CellPosition {
  const merge = mergesOf(sheet).find((one) => isWithin(from.row, from.col, one))
  // Down or right starts from the far edge of merged cells, or the step would end within them and
  // goTo would lead back to their first cell. From a merge over rows 2 to 4, one step down goes to
  // 5.
  let row = (merge && rows > 0 ? merge.endRow : from.row) + rows
  let col = (merge && cols > 0 ? merge.endCol : from.col) + cols
  // Passes over hidden rows in the direction of the step, but ends at the first or last row of the
  // sheet even if that one is hidden.
  while (rows !== 0 && row > 0 && row < MAX_ROWS - 1 && sheet.rows.hidden.has(sheet.rows.idAt(row)))
    row += Math.sign(rows)
  while (cols !== 0 && col > 0 && col < MAX_COLS - 1 && sheet.cols.hidden.has(sheet.cols.idAt(col)))
    col += Math.sign(cols)
  return within({ row, col })
}

type Move = { rows: number; cols: number; isJump?: boolean; isExtending?: boolean }

export function move(book: Chosen, { rows, cols, isJump, isExtending }: Move): void {
  // Without a head of its own, the active cell serves as one.
  const { active, head = active } = book.selection.get()
  const [sheet, from] = [book.sheet(), isExtending ? head : active]
  const to = isJump
    ? jumpToDataEdge(from.row, from.col, rows, cols, isFilled(sheet))
    : cellBeside(sheet, from, rows, cols)
  if (isExtending) extendTo(book, to)
  else goTo(book, to)
}

/** The last row and column that show something. */
export function usedRange(sheet: OpenSheet): { maxRow: number; maxCol: number } {
  // Both count from 0, so an empty sheet gives the same result as one that holds only A1.
  const used = { maxRow: 0, maxCol: 0 }
  for (const [rowId, cells] of sheet.cells) {
    const row = sheet.rows.indexOf(rowId)
    // Cells may belong to a row id that has no place in the sheet; they must not widen the area.
    if (row === -1) continue
    for (const [colId, { value, formula, format }] of cells) {
      // An empty cell can still show something through its format. The names listed here do not
      // count alone: a cell with only a currency stays out, while one with another format that is
      // set widens the area.
      const hasLook =
        format &&
        Object.entries(format).some(
          ([name, set]) =>
            set &&
            set !== 'general' &&
            !['wrap', 'dateFormat', 'decimalPlaces', 'currency', 'borderStyle', 'borderColor', 'isFound'].includes(
              name,
            ),
        )
      if ((value === null || value === '') && formula === undefined && !hasLook) continue
      used.maxRow = Math.max(used.maxRow, row)
      used.maxCol = Math.max(used.maxCol, sheet.cols.indexOf(colId))
    }
  }
  return used
}

/** All that lies around a cell without a gap: what "choose all" means within a table. */
export function tableAround(sheet: OpenSheet, { row, col }: CellPosition): RangeBounds {
  const isThere = isFilled(sheet)
  const area: RangeBounds = { startRow: row, endRow: row, startCol: col, endCol: col }
  const inRow = (at: number) => {
    if (at < 0 || at >= MAX_ROWS) return false
    // Looks one cell past both sides, so cells that touch only at a corner join too. From B2 with
    // only C3 filled beside it, row 3 joins first and then column C, which gives B2:C3.
    for (let c = Math.max(0, area.startCol - 1); c <= area.endCol + 1; c++) if (isThere(at, c)) return true
    return false
  }
  const inCol = (at: number) => {
    if (at < 0 || at >= MAX_COLS) return false
    for (let r = Math.max(0, area.startRow - 1); r <= area.endRow + 1; r++) if (isThere(r, at)) return true
    return false
  }
  // Growing one way can bring new neighbours in another, so all four sides are tried again until a
  // round changes nothing.
  for (let isGrowing = true; isGrowing;) {
    const before = Object.values(area).join()
    while (inRow(area.startRow - 1)) area.startRow--
    while (inRow(area.endRow + 1)) area.endRow++
    while (inCol(area.startCol - 1)) area.startCol--
    while (inCol(area.endCol + 1)) area.endCol++
    isGrowing = Object.values(area).join() !== before
  }
  return area
}

export const chosenArea = ({ selection }: Pick<Chosen, 'selection'>): RangeBounds => boundsOf(selection.get().range)

/**
 * The ends belong to the area, hence the last index and not the count.
 */
export const wholeSheet: RangeBounds = { startRow: 0, endRow: MAX_ROWS - 1, startCol: 0, endCol: MAX_COLS - 1 }
