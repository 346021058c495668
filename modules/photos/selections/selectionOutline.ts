import { type PhotoSelection, selected } from './photoSelection'

export type EdgeSegment = { x1: number; y1: number; x2: number; y2: number }

/** Each edge between a selected pixel and one that is not. For small selections only: the stage traces its view. */
export function selectionEdgeSegments({ mask, width, height, hasSelection, bounds }: PhotoSelection): EdgeSegment[] {
  if (!hasSelection || !bounds) return []
  const isIn = (x: number, y: number) =>
    x >= 0 && y >= 0 && x < width && y < height && (mask[y * width + x] ?? 0) >= selected
  const segments: EdgeSegment[] = []
  for (let y = Math.max(0, bounds.y - 1); y <= Math.min(height, bounds.y + bounds.height + 1); y++)
    for (let x = Math.max(0, bounds.x - 1); x <= Math.min(width, bounds.x + bounds.width + 1); x++) {
      if (isIn(x, y) !== isIn(x, y - 1)) segments.push({ x1: x, y1: y, x2: x + 1, y2: y })
      if (isIn(x, y) !== isIn(x - 1, y)) segments.push({ x1: x, y1: y, x2: x, y2: y + 1 })
    }
  return segments
}

/** Which sides of a cell a line joins, by which of its corners are selected: top 0, right 1, bottom 2, left 3. */
const joined: [from: number, to: number][][] = [
  [],
  [[3, 0]],
  [[0, 1]],
  [[3, 1]],
  [[1, 2]],
  [
    [3, 0],
    [1, 2],
  ],
  [[0, 2]],
  [[3, 2]],
  [[2, 3]],
  [[2, 0]],
  [
    [0, 1],
    [2, 3],
  ],
  [[2, 1]],
  [[1, 3]],
  [[1, 0]],
  [[0, 3]],
  [],
]

type Trace = {
  /** Calls with the points of each line: they run along it, so that it can be dashed. */
  line: (points: number[]) => void
  /** Gives up where it becomes longer than this. */
  most: number
}

/**
 * Follows the edge of what is selected through a raster of strengths. Gives back whether all of it could be told.
 * Of each edge between two points of the raster a line begins at most once, so that one list holds where each leads.
 */
export function traceOutline(strengths: Uint8Array, columns: number, rows: number, { line, most }: Trace): boolean {
  const next = new Int32Array(columns * rows * 2).fill(-1)
  const value = (at: number) => strengths[at] ?? 0
  const edgeOf = (cell: number, side: number) =>
    side === 0 ? cell * 2 : side === 1 ? (cell + 1) * 2 + 1 : side === 2 ? (cell + columns) * 2 : cell * 2 + 1
  const starts: number[] = []
  for (let row = 0; row < rows - 1; row++)
    for (let column = 0; column < columns - 1; column++) {
      const cell = row * columns + column
      const kind =
        (value(cell) >= selected ? 1 : 0) |
        (value(cell + 1) >= selected ? 2 : 0) |
        (value(cell + columns + 1) >= selected ? 4 : 0) |
        (value(cell + columns) >= selected ? 8 : 0)
      if (kind === 0 || kind === 15) continue
      for (const [from, to] of joined[kind] ?? []) {
        next[edgeOf(cell, from)] = edgeOf(cell, to)
        starts.push(edgeOf(cell, from))
      }
      if (starts.length > most) return false
    }
  /** Where between its two points the strength passes the middle. */
  const place = (edge: number, points: number[]) => {
    const at = edge >> 1
    const isDown = (edge & 1) === 1
    const [one, other] = [value(at), value(isDown ? at + columns : at + 1)]
    const share = one === other ? 0.5 : Math.min(1, Math.max(0, (selected - 0.5 - one) / (other - one)))
    points.push((at % columns) + (isDown ? 0 : share), Math.floor(at / columns) + (isDown ? share : 0))
  }
  const isEnd = new Set<number>()
  for (const start of starts) isEnd.add(next[start] ?? -1)
  const follow = (start: number) => {
    const points: number[] = []
    let edge = start
    while (edge !== -1) {
      place(edge, points)
      const to = next[edge] ?? -1
      next[edge] = -1
      edge = to
    }
    if (points.length > 2) line(points)
  }
  // Open lines, which run out of the raster, begin where no other one ends.
  for (const start of starts) if (!isEnd.has(start)) follow(start)
  for (const start of starts) if (next[start] !== -1) follow(start)
  return true
}
