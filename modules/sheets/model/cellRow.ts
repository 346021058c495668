import { unpacked } from './packedCells'
import type { Cell, PackedCell } from './sheet'

/**
 * The cells of a row, by the numbers of their columns. One that nobody has changed stays the list that was stored, and makes a
 * cell when somebody asks for it.
 */
export class CellRow {
  private written: Map<number, Cell> | undefined
  private readonly stored: PackedCell[]

  constructor(stored: PackedCell[] = []) {
    this.stored = stored
  }

  get(col: number): Cell | undefined {
    return this.written ? this.written.get(col) : unpacked(this.stored[col])
  }

  set(col: number, cell: Cell): void {
    this.open().set(col, cell)
  }

  delete(col: number): void {
    this.open().delete(col)
  }

  get size(): number {
    if (this.written) return this.written.size
    let count = 0
    for (const cell of this.stored) if (cell !== null) count++
    return count
  }

  *[Symbol.iterator](): Generator<[col: number, cell: Cell]> {
    if (this.written) return yield* this.written
    for (let col = 0; col < this.stored.length; col++) {
      const cell = unpacked(this.stored[col])
      if (cell) yield [col, cell]
    }
  }

  /** Without making the other cells: there may be a million of them. */
  formulas(): [col: number, formula: string][] {
    const found: [number, string][] = []
    if (this.written) {
      for (const [col, { formula }] of this.written) if (formula !== undefined) found.push([col, formula])
      return found
    }
    for (let col = 0; col < this.stored.length; col++) {
      const cell = this.stored[col]
      if (typeof cell === 'object' && cell?.formula !== undefined) found.push([col, cell.formula])
    }
    return found
  }

  /** The list stays as it is, as others may have it, too. */
  private open(): Map<number, Cell> {
    return (this.written ??= new Map(this))
  }
}
