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
