/*
 * Builds a stored sheet, with its cells by address, out of rows that hold plain values, formulas
 * as text or whole cells.
 */
import { cellKey, type RangeBounds } from './address'
import { type Cell, emptySheet, type Sheet } from './sheet'

type Input = Cell | Cell['value'] | undefined
type Options = Partial<Pick<Sheet, 'colWidths' | 'rowHeights' | 'frozenRows' | 'frozenCols'>> & {
  merges?: RangeBounds[]
}

const cellOf = (input: Exclude<Input, null | undefined>): Cell => {
  if (typeof input === 'object') return input
  return typeof input === 'string' && input.startsWith('=') ? { value: null, formula: input } : { value: input }
}

/** A sheet out of its rows. A text that begins with "=" is a formula. */
export function sheetFromRows(name: string, rows: Input[][], options: Options = {}): Sheet {
  const { colWidths, rowHeights, frozenRows, frozenCols, merges = [] } = options
  const sheet = emptySheet(name)
  rows.forEach((row, r) =>
    row.forEach((input, c) => {
      // Nothing is stored for null or undefined, yet the columns still count: [1, null, 3] fills
      // the first and third. An empty text is kept.
      if (input !== null && input !== undefined) sheet.cells[cellKey(r, c)] = cellOf(input)
    }),
  )
  // Sizes and merges are copied, so the sheet doesn't share them with the options. Zero frozen
  // rows are left out.
  return {
    ...sheet,
    colWidths: { ...colWidths },
    rowHeights: { ...rowHeights },
    ...(frozenRows && { frozenRows }),
    ...(frozenCols && { frozenCols }),
    ...(merges.length > 0 && { mergedCells: merges.map((merge) => ({ ...merge })) }),
  }
}
