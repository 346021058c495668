import { cellKey, type CellPosition, parseCellKey } from './address'
import type { Cell, PackedCell, Sheet } from './sheet'

/** Nothing where the cell is empty. */
export const unpacked = (cell: PackedCell | undefined): Cell | undefined =>
  cell === null || cell === undefined ? undefined : typeof cell === 'object' ? cell : { value: cell }

export function packed(cell: Cell): PackedCell {
  for (const name in cell) if (name !== 'value' && cell[name as keyof Cell] !== undefined) return cell
  return cell.value
}

/** One cell of a stored sheet. */
export const cellIn = ({ cells }: Pick<Sheet, 'cells'>, row: number, col: number): Cell | undefined =>
  Array.isArray(cells) ? unpacked(cells.find(([at]) => at === row)?.[1][col]) : cells[cellKey(row, col)]

/** The cells of a stored sheet, in whichever form it holds them. */
export function* cellsOf({ cells }: Pick<Sheet, 'cells'>): Generator<CellPosition & { cell: Cell }> {
  if (Array.isArray(cells))
    for (const [row, list] of cells)
      for (const [col, held] of list.entries()) {
        const cell = unpacked(held)
        if (cell) yield { row, col, cell }
      }
  else
    for (const key in cells) {
      const [place, cell] = [parseCellKey(key), cells[key]]
      if (place && cell) yield { ...place, cell }
    }
}
