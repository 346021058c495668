/*
 * Carries a block of cells to another place, or continues it over a larger range. Two ways of
 * treating formulas run through this code: a copy shifts its references by the distance, which
 * movedCell does, while a move keeps reading the same cells and makes formulas elsewhere follow,
 * which followMove provides. Both commands first work out their writes from the sheet as it stands
 * and then hand them to the book in one change, so they form a single step.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { followMove } from './followMove'
import { shiftFormulaReferences } from '~/modules/sheets/formulas/references'
import { toShownFormula, toStoredFormula } from '~/modules/sheets/formulas/storedFormula'
import {
  type CellPosition,
  isWithin,
  MAX_COLS,
  MAX_ROWS,
  overlap,
  type RangeBounds,
} from '~/modules/sheets/model/address'
import { cellAt, mergesOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import type { Cell } from '~/modules/sheets/model/sheet'
import { text } from '~/packages/core/text'
import { cellsIn, writeCell } from './cells'
import { seriesIn } from './fillSeries'
import { mergeCells, mergeOver, partCells } from './merging'

/** A cell as it stands in another place: its formula reads what lies as far away there. */
export function movedCell(
  book: Book,
  sheet: OpenSheet,
  cell: Cell,
  down: number,
  across: number,
  target = sheet,
): Cell {
  // Without a formula nothing depends on the place, so the very same cell is handed back.
  if (cell.formula === undefined) return cell
  // The shift works on the formula as shown, read against the sheet it comes from and stored again
  // for the one it goes to. Moved 3 columns across, =SUM(A1:A2) becomes =SUM(D1:D2).
  const shown = toShownFormula(cell.formula, sheet, book.workbook)
  return { ...cell, formula: toStoredFormula(shiftFormulaReferences(shown, down, across), target, book.workbook) }
}

const sizeOf = ({ startRow, endRow, startCol, endCol }: RangeBounds) =>
  [endRow - startRow + 1, endCol - startCol + 1] as const

/** With what the rows or columns of a block go on, where it was pulled in one direction. */
function valuesAfter(sheet: OpenSheet, source: RangeBounds, whole: RangeBounds, locale: string) {
  const [[rows, cols], [allRows, allCols]] = [sizeOf(source), sizeOf(whole)]
  const isDown = allRows > rows
  // One series for each column or row, worked out when its first cell is asked for and reused for
  // the rest.
  const known = new Map<number, ReturnType<typeof seriesIn>>()
  return (row: number, col: number): number | string | undefined => {
    // Pulled both ways or not at all, there is no one direction to count in, and undefined makes
    // the caller repeat the source.
    if (isDown === allCols > cols) return undefined
    const line = isDown ? col : row
    if (!known.has(line)) {
      const own = isDown ? { startCol: line, endCol: line } : { startRow: line, endRow: line }
      known.set(line, seriesIn(sheet, { ...source, ...own }, locale))
    }
    // The place is counted from the start of the source: after 3 given rows the next one is 3, and
    // the row above the source is -1.
    return known.get(line)?.(isDown ? row - source.startRow : col - source.startCol)
  }
}

/** Goes on with what is chosen, as far as it was pulled: a series by its step, all else again and again. Copies stay the same. */
export function fillFrom(book: Book, source: RangeBounds, whole: RangeBounds, isCopy = false): void {
  const sheet = book.sheet()
  const [rows, cols] = sizeOf(source)
  const valueAt = isCopy ? () => undefined : valuesAfter(sheet, source, whole, book.customs.locale)
  const merges = mergesOf(sheet).filter((merge) => overlap(merge, whole))
  const writes: Write[] = []
  for (let row = whole.startRow; row <= whole.endRow; row++)
    for (let col = whole.startCol; col <= whole.endCol; col++) {
      const isSource = row >= source.startRow && row <= source.endRow && col >= source.startCol && col <= source.endCol
      // A covered cell of a merge is passed over, so a filled value stands in the merge's first
      // cell alone.
      if (isSource || mergeOver(merges, row, col)) continue
      // The second remainder keeps the result positive when the block is pulled up or left. For a
      // source of 3 rows from row 4, row 3 gives -1, then 2, and so repeats row 6.
      const from = {
        row: source.startRow + ((((row - source.startRow) % rows) + rows) % rows),
        col: source.startCol + ((((col - source.startCol) % cols) + cols) % cols),
      }
      // An empty source cell is filled in as well and clears what stood in its target.
      const cell = cellAt(sheet, from.row, from.col) ?? { value: null }
      const moved = movedCell(book, sheet, cell, row - from.row, col - from.col)
      const value = valueAt(row, col)
      // Letters with looks of their own belong to the former words.
      writes.push(writeCell(sheet, row, col, value === undefined ? moved : { ...moved, value, richText: undefined }))
    }
  book.change(text('sheets:step.fill', 'Fill'), writes)
}

/** Merged cells go along with their block, and others make room for it. */
function carriedMerges(sheet: OpenSheet, source: RangeBounds, target: RangeBounds, isCopy: boolean): Write[] {
  const [down, across] = [target.startRow - source.startRow, target.startCol - source.startCol]
  const isCarried = ({ startRow, startCol, endRow, endCol }: RangeBounds) =>
    isWithin(startRow, startCol, source) && isWithin(endRow, endCol, source)
  const merges = mergesOf(sheet)
  // Merges that touch the target are parted even where they reach beyond it. Those in the source
  // are parted for a move and stay for a copy.
  const parted = merges.filter((merge) => overlap(merge, target) || (!isCopy && isCarried(merge)))
  const joined = merges.filter(isCarried).map(({ startRow, startCol, endRow, endCol }) => ({
    startRow: startRow + down,
    startCol: startCol + across,
    endRow: endRow + down,
    endCol: endCol + across,
  }))
  // Partings come first: when a block moves by one row, a merge may be parted and set up again at
  // the same place, and the later write counts.
  return [...parted.map((merge) => partCells(sheet, merge)), ...joined.map((merge) => mergeCells(sheet, merge))]
}

/** Carries a block elsewhere, or a copy of it. */
export function carryBlock(
  book: Book,
  source: RangeBounds,
  to: CellPosition,
  isCopy: boolean,
): RangeBounds | undefined {
  const sheet = book.sheet()
  const [rows, cols] = sizeOf(source)
  // A block dropped too near the edge is pulled back until it fits: 3 rows dropped on the last row
  // start at MAX_ROWS - 3.
  const start = { row: Math.min(to.row, MAX_ROWS - rows), col: Math.min(to.col, MAX_COLS - cols) }
  const [down, across] = [start.row - source.startRow, start.col - source.startCol]
  if (down === 0 && across === 0) return undefined
  const target = {
    startRow: start.row,
    startCol: start.col,
    endRow: start.row + rows - 1,
    endCol: start.col + cols - 1,
  }
  const cells = [...cellsIn(sheet, source)]
  const emptied = isCopy ? [] : cells.map(([row, col]) => writeCell(sheet, row, col, { value: null }))
  // The source yields writes for its filled cells alone, so old content of the target would
  // otherwise remain in the gaps.
  const replaced = [...cellsIn(sheet, target)].map(([row, col]) => writeCell(sheet, row, col, { value: null }))
  const { follow, others } = followMove(book, { from: sheet, area: source, to: sheet, down, across })
  const placed = cells.map(([row, col, cell]) => {
    const moved = cell.formula === undefined ? cell : { ...cell, formula: follow(cell.formula, sheet) }
    return writeCell(sheet, row + down, col + across, isCopy ? movedCell(book, sheet, cell, down, across) : moved)
  })
  // Formulas elsewhere go on reading the original when it is merely copied.
  const following = isCopy ? [] : others()
  const merges = carriedMerges(sheet, source, target, isCopy)
  // The order decides where source and target overlap. When A1 to A3 move down by one, A2 is
  // emptied twice and then gets the value of A1, while A1 stays empty.
  const last = new Map([...following, ...emptied, ...replaced, ...placed, ...merges].map((write) => [write[1], write]))
  const label = isCopy ? text('sheets:step.copy', 'Copy') : text('sheets:step.move', 'Move')
  // The caller gets the new area just when the change went through; undefined means that nothing
  // was carried.
  return book.change(label, [...last.values()]) ? target : undefined
}
