import { FormulaError, REF, VALUE } from '~/modules/sheets/formulas/errors'
import { readReference, sheetPrefix, writeReference } from '~/modules/sheets/formulas/references'
import { readTokens } from '~/modules/sheets/formulas/tokens'
import { type Argument, isArea, toNumber, toText } from '~/modules/sheets/formulas/values'
import { columnIndex, isInGrid, MAX_COLS, MAX_ROWS, type RangeBounds } from '~/modules/sheets/model/address'
import { single } from './conditions'
import { define, type Functions } from './definition'

/** "B2", "B2:C9", "B:C" or "2:5", as people see their places. */
function boundsIn(text: string): RangeBounds | undefined {
  const tokens = readTokens(`=${text}`).filter(({ kind }) => kind !== 'space')
  const [first, colon, last = first] = tokens
  if (first?.kind === 'lines' && tokens.length === 1) {
    const isRows = /\d/.test(first.text)
    const ends = first.text.replaceAll('$', '').toUpperCase().split(':')
    const [one = 0, other = 0] = ends.map((end) => (isRows ? Number(end) - 1 : columnIndex(end)))
    const [from, to] = [Math.min(one, other), Math.max(one, other)]
    return isRows
      ? { startRow: from, endRow: to, startCol: 0, endCol: MAX_COLS - 1 }
      : { startRow: 0, endRow: MAX_ROWS - 1, startCol: from, endCol: to }
  }
  const isRange = tokens.length === 3 && colon?.text === ':'
  if (first?.kind !== 'cell' || last?.kind !== 'cell' || !(isRange || tokens.length === 1)) return undefined
  const [one, other] = [readReference(first.text), readReference(last.text)]
  return {
    startRow: Math.min(one.row, other.row),
    endRow: Math.max(one.row, other.row),
    startCol: Math.min(one.col, other.col),
    endCol: Math.max(one.col, other.col),
  }
}

const numbersOf = (args: Argument[]): number[] | FormulaError => {
  const numbers = args.map((one) => toNumber(single(one)))
  return numbers.find((number) => number instanceof FormulaError) ?? numbers.map((number) => Math.trunc(Number(number)))
}

/** Cells that only the result says, so that they are worked out anew with each change. */
export const places: Functions = {
  OFFSET: define(
    '',
    ['range', 'one'],
    ([range, ...moves], { areaAt }) => {
      if (!isArea(range)) return range instanceof FormulaError ? range : VALUE
      const { startRow, startCol, sheet } = range
      const numbers = numbersOf(moves)
      if (numbers instanceof FormulaError) return numbers
      if (startRow === undefined || startCol === undefined || !areaAt) return VALUE
      const [down = 0, across = 0, height, width] = numbers
      // Left out between two commas, they are as large as before.
      const [rows, cols] = [height || range.rows, width || range.cols]
      const [row, col] = [startRow + down + Math.min(0, rows + 1), startCol + across + Math.min(0, cols + 1)]
      const area = { startRow: row, endRow: row + Math.abs(rows) - 1, startCol: col, endCol: col + Math.abs(cols) - 1 }
      return areaAt(area, sheet)
    },
    { isVolatile: true, isPlaced: true },
  ),
  INDIRECT: define(
    '',
    ['one'],
    ([address], { areaAt }) => {
      const written = single(address)
      if (written instanceof FormulaError) return written
      const [, sheet, cells = ''] = /^(.*!)?([^!]*)$/s.exec(toText(written).trim()) ?? []
      const area = boundsIn(cells)
      return area && areaAt ? areaAt(area, sheet) : REF
    },
    { isVolatile: true },
  ),
  ADDRESS: define('', ['one'], ([row, col, kind = 1, , sheet]) => {
    const numbers = numbersOf([row ?? null, col ?? null, kind ?? 1])
    if (numbers instanceof FormulaError) return numbers
    const [down = 0, across = 0, which = 1] = numbers
    const place = { row: down - 1, col: across - 1 }
    if (down < 1 || across < 1 || !isInGrid(place) || which < 1 || which > 4) return VALUE
    const written = writeReference({ ...place, isRowFixed: which <= 2, isColFixed: which === 1 || which === 3 })
    return sheet === undefined ? written : sheetPrefix(toText(single(sheet))) + written
  }),
}
