import type { Box } from '~/shared/drawing/vectors/geometry'

type Direction = 'HORIZONTAL' | 'VERTICAL'
type Bounds = { minX: number; minY: number; maxX: number; maxY: number }
export type Alignment = 'MIN' | 'CENTER' | 'MAX' | 'STRETCH'

const mean = (values: number[]) => values.reduce((total, value) => total + value, 0) / (values.length || 1)
const spread = (values: number[]) => {
  const middle = mean(values)
  return mean(values.map((value) => (value - middle) ** 2))
}
/** Whether two lengths lie beside each other for more than a third of the shorter one. */
const overlap = (from: number, size: number, otherFrom: number, otherSize: number) =>
  Math.min(from + size, otherFrom + otherSize) - Math.max(from, otherFrom) > 0.3 * Math.min(size, otherSize)

/** Whether boxes stand in a row or in a column. */
export function inferAutoLayoutDirection(boxes: Box[]): Direction {
  if (boxes.length < 2) return 'VERTICAL'
  let [stacked, beside] = [0, 0]
  for (const [place, first] of boxes.entries()) {
    for (const second of boxes.slice(place + 1)) {
      stacked += Number(overlap(first.x, first.width, second.x, second.width))
      beside += Number(overlap(first.y, first.height, second.y, second.height))
    }
  }
  if (stacked !== beside) return stacked > beside ? 'VERTICAL' : 'HORIZONTAL'
  const wide = spread(boxes.map(({ x, width }) => x + width / 2))
  return wide > spread(boxes.map(({ y, height }) => y + height / 2)) ? 'HORIZONTAL' : 'VERTICAL'
}

/** Nobody sees a difference of two pixels, nor a spread of its square. */
const close = 2

function crossAlignment(starts: number[], centres: number[], ends: number[]): Alignment {
  const [atStart, atCentre, atEnd] = [spread(starts), spread(centres), spread(ends)]
  const least = Math.min(atStart, atCentre, atEnd) + close ** 2
  if (Math.max(atStart, atCentre, atEnd) <= close ** 2) {
    const difference = mean(ends) - mean(starts)
    return Math.abs(difference) < close ? 'CENTER' : difference < 0 ? 'MAX' : 'MIN'
  }
  if (atCentre <= least && atCentre <= atStart) return 'CENTER'
  return atEnd <= least && atEnd < atStart ? 'MAX' : 'MIN'
}

/** By which edge boxes are lined up across their direction. */
export function inferAutoLayoutAlignment(
  boxes: Box[],
  direction: Direction,
  bounds: Bounds,
): { primary: Alignment; counter: Alignment } {
  if (boxes.length < 2) return { primary: 'MIN', counter: 'MIN' }
  const isRow = direction === 'HORIZONTAL'
  const [first, last] = isRow ? [bounds.minY, bounds.maxY] : [bounds.minX, bounds.maxX]
  const span = last - first
  const places = boxes.map(({ x, y, width, height }) => {
    const [start, size] = isRow ? [y - first, height] : [x - first, width]
    return { start, centre: start + size / 2, end: span - start - size }
  })
  const [starts, ends] = [places.map(({ start }) => start), places.map(({ end }) => end)]
  const isFull = span > 0 && [...starts, ...ends].every((rest) => Math.abs(rest) <= close)
  const centres = places.map(({ centre }) => centre)
  return { primary: 'MIN', counter: isFull ? 'STRETCH' : crossAlignment(starts, centres, ends) }
}
