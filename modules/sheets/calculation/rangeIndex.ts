import type { RangeBounds } from '~/modules/sheets/model/address'

/** A power of two above the number of rows. */
const half = 16_384
/** Ranges over more columns than this are looked through for each cell: there are few. */
const widest = 8

/** Finds the ranges in which a cell lies without looking at all of them, however many there are. */
export function createRangeIndex<Range extends { area: RangeBounds }>() {
  const nodes = new Map<number, Range[]>()
  const add = (key: number, range: Range) => {
    const there = nodes.get(key)
    if (there) there.push(range)
    else nodes.set(key, [range])
  }
  return {
    add(range: Range): void {
      const { startRow, endRow, startCol, endCol } = range.area
      const isWide = endCol - startCol >= widest
      for (let col = isWide ? -1 : startCol; col <= (isWide ? -1 : endCol); col++) {
        let [low, high] = [startRow + half, endRow + half + 1]
        // Each range lies on a few nodes of a tree over all rows.
        for (; low < high; low >>= 1, high >>= 1) {
          if (low & 1) add((col + 1) * 2 * half + low++, range)
          if (high & 1) add((col + 1) * 2 * half + --high, range)
        }
      }
    },
    visit(row: number, col: number, tell: (range: Range) => void): void {
      if (nodes.size === 0) return
      for (let node = row + half; node > 0; node >>= 1) {
        for (const range of nodes.get((col + 1) * 2 * half + node) ?? []) tell(range)
        for (const range of nodes.get(node) ?? []) {
          if (col >= range.area.startCol && col <= range.area.endCol) tell(range)
        }
      }
    },
  }
}
