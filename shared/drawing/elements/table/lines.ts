import { readTabbedText } from '~/packages/core/clipboard/readTabbedText'

export type Side = 'row' | 'column'

/** Rows of cells with one more row or column before a place. */
export const withLine = <Cell>(rows: Cell[][], side: Side, at: number, empty: Cell): Cell[][] =>
  side === 'row'
    ? rows.toSpliced(
        at,
        0,
        Array.from(rows[0] ?? [], () => empty),
      )
    : rows.map((cells) => cells.toSpliced(at, 0, empty))

export const withCellText = <Cell>(rows: Cell[][], row: number, column: number, text: string): Cell[][] =>
  rows.map((cells, at) =>
    at === row ? cells.map((cell, place) => (place === column ? { ...cell, text } : cell)) : cells,
  )

export const withoutLine = <Cell>(rows: Cell[][], side: Side, at: number): Cell[][] =>
  side === 'row' ? rows.toSpliced(at, 1) : rows.map((cells) => cells.toSpliced(at, 1))

/** Larger ones belong into a sheet. */
const mostCells = 2000

/** The cells that somebody has copied from a sheet or a page. Undefined for a single one, and for more than a table takes. */
export function copiedCells(text: string): string[][] | undefined {
  if (!/[\t\n]/.test(text.trimEnd())) return undefined
  const rows = readTabbedText(text)
  const count = rows.length * Math.max(...rows.map((cells) => cells.length))
  return count > 1 && count <= mostCells ? rows : undefined
}

/** Rows of cells with texts over them from a cell on, and with as many more lines as these take. */
export function withTexts<Cell>(
  rows: Cell[][],
  texts: string[][],
  { row = 0, column = 0 },
  write: (text: string, cell?: Cell) => Cell,
): Cell[][] {
  const height = Math.max(rows.length, row + texts.length)
  const width = Math.max(rows[0]?.length ?? 0, column + Math.max(...texts.map((cells) => cells.length)))
  return Array.from({ length: height }, (_, y) =>
    Array.from({ length: width }, (_cell, x) => {
      const [cell, text] = [rows[y]?.[x], texts[y - row]?.[x - column]]
      return text === undefined ? (cell ?? write('')) : write(text, cell)
    }),
  )
}
