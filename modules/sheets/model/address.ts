/*
 * Turns places in the grid into names such as "B7" and back, and compares rectangular areas.
 * Positions count from 0 inside and rows from 1 in names, so the shift by one happens here. Ranges
 * with free ends go through boundsOf before the area functions can use them.
 */
import { columnLetters } from '~/packages/core/documents/columnLetters'

export { columnLetters }

/** Rows and columns count from 0. */
export type CellPosition = { row: number; col: number }
/** Its ends may stand in either order. */
export type CellRange = { start: CellPosition; end: CellPosition }
/**
 * Both ends belong to the area, and each start must not exceed its end.
 */
export type RangeBounds = { startRow: number; endRow: number; startCol: number; endCol: number }

export const MAX_ROWS = 10_000
export const MAX_COLS = 256

/**
 * Expects capitals. Letters are digits from 1 to 26 without a zero: "AB" gives 1 * 26 + 2 = 28,
 * less one is 27. Empty text gives -1.
 */
export function columnIndex(letters: string): number {
  let index = 0
  for (let place = 0; place < letters.length; place++) index = index * 26 + letters.charCodeAt(place) - 64
  return index - 1
}

export const cellKey = (row: number, col: number): string => columnLetters(col) + (row + 1)

/** "B7" as a place; nothing for what is no address. A workbook has up to a million of them, so no pattern reads them. */
export function parseCellKey(text: string): CellPosition | undefined {
  let [at, col, row] = [0, 0, 0]
  // Past the end charCodeAt gives NaN, which fails both comparisons and ends the loop.
  for (let code = text.charCodeAt(0); code >= 65 && code <= 90; code = text.charCodeAt(++at)) col = col * 26 + code - 64
  const letters = at
  for (let code = text.charCodeAt(at); code >= 48 && code <= 57; code = text.charCodeAt(++at))
    row = row * 10 + code - 48
  // Refuses "B", "7", "B0", "B07" and "B7x", so every place has just one key. The grid's size
  // isn't checked: stored keys also carry numbers of inserted rows, which lie far beyond it.
  return letters > 0 && row > 0 && at === text.length && text[letters] !== '0'
    ? { row: row - 1, col: col - 1 }
    : undefined
}

export const isInGrid = ({ row, col }: CellPosition): boolean =>
  row >= 0 && row < MAX_ROWS && col >= 0 && col < MAX_COLS

export const boundsOf = ({ start, end }: CellRange): RangeBounds => ({
  startRow: Math.min(start.row, end.row),
  endRow: Math.max(start.row, end.row),
  startCol: Math.min(start.col, end.col),
  endCol: Math.max(start.col, end.col),
})

export const rangeOf = ({ startRow, endRow, startCol, endCol }: RangeBounds): CellRange => ({
  start: { row: startRow, col: startCol },
  end: { row: endRow, col: endCol },
})

export const isWithin = (row: number, col: number, area: RangeBounds): boolean =>
  row >= area.startRow && row <= area.endRow && col >= area.startCol && col <= area.endCol

/**
 * One shared cell is enough: E5:E12 and E12:F13 overlap in E12.
 */
export const overlap = (one: RangeBounds, other: RangeBounds): boolean =>
  one.startRow <= other.endRow &&
  one.endRow >= other.startRow &&
  one.startCol <= other.endCol &&
  one.endCol >= other.startCol

/** "E5:E12", or "E5" for one cell. */
export function rangeName({ startRow, endRow, startCol, endCol }: RangeBounds): string {
  const first = cellKey(startRow, startCol)
  return startRow === endRow && startCol === endCol ? first : `${first}:${cellKey(endRow, endCol)}`
}
