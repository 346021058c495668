import type { Box, Point } from '~/shared/drawing/page/element'

/** A line to be drawn where something meets, from one end to the other. */
export type GuideLine = { axis: 'x' | 'y'; at: number; from: number; to: number }

/** A place where edges and middles lie, and how far the boxes reach that have them there. */
type Line = { at: number; from: number; to: number }
export type SnapLines = { x: Line[]; y: Line[] }

type RulerGuide = { orientation: 'horizontal' | 'vertical'; position: number }

const axes = {
  x: { place: 'x', size: 'width', across: 'y', length: 'height' },
  y: { place: 'y', size: 'height', across: 'x', length: 'width' },
} as const

/** Where parts of a box lie: its edges and its middle. */
const parts = [0, 0.5, 1]

/**
 * The edges and middles to which something may snap, sorted, so that each frame searches them quickly. Those at the same
 * place are one line: boxes in rows have thousands of edges at a few places.
 */
export function snapLines(boxes: Box[], page: Box | undefined, guides: RulerGuide[] = []): SnapLines {
  const along = (axis: 'x' | 'y', orientation: RulerGuide['orientation']) => {
    const { place, size, across, length } = axes[axis]
    const lines = new Map<number, Line>()
    function add(at: number, box: Box): void {
      const [from, to] = [box[across], box[across] + box[length]]
      const line = lines.get(at)
      if (!line) lines.set(at, { at, from, to })
      else {
        line.from = Math.min(line.from, from)
        line.to = Math.max(line.to, to)
      }
    }
    for (const box of page ? [page, ...boxes] : boxes)
      for (const share of parts) add(box[place] + box[size] * share, box)
    for (const guide of guides) if (page && guide.orientation === orientation) add(guide.position, page)
    return Array.from(lines.values()).sort((first, second) => first.at - second.at)
  }
  return { x: along('x', 'vertical'), y: along('y', 'horizontal') }
}

function firstFrom(lines: Line[], at: number): number {
  let [low, high] = [0, lines.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if ((lines[middle]?.at ?? 0) < at) low = middle + 1
    else high = middle
  }
  return low
}

/** How far the nearest line is from any of the places; nothing within the reach. */
function nearest(lines: Line[], places: number[], reach: number): number | undefined {
  let best: number | undefined
  for (const place of places) {
    const next = firstFrom(lines, place)
    for (const line of [lines[next - 1], lines[next]]) {
      const distance = line && line.at - place
      if (distance === undefined || Math.abs(distance) > reach) continue
      if (best === undefined || Math.abs(distance) < Math.abs(best)) best = distance
    }
  }
  return best
}

const tolerance = 0.05

/** A guide for each place that meets lines, long enough to join what has them. */
function guidesAt(axis: 'x' | 'y', lines: Line[], places: number[], box: Box): GuideLine[] {
  const { across, length } = axes[axis]
  return places.flatMap((place) => {
    const first = firstFrom(lines, place - tolerance)
    let [from, to] = [box[across], box[across] + box[length]]
    let next = first
    for (let line = lines[next]; line && line.at <= place + tolerance; line = lines[(next += 1)]) {
      from = Math.min(from, line.from)
      to = Math.max(to, line.to)
    }
    return next > first ? { axis, at: place, from, to } : []
  })
}

export type Snapped = { way: Point; guides: GuideLine[] }

/** Which parts of a box look for lines: all of them when it moves, only the dragged edges when it is resized. */
export type SnapShares = { x: number[]; y: number[] }

/** The little way that brings a box onto the nearest lines within reach, and the guides that show where it meets. */
export function snapBox(
  box: Box,
  lines: SnapLines,
  reach: number,
  shares: SnapShares = { x: parts, y: parts },
): Snapped {
  const placesOf = (axis: 'x' | 'y') => {
    const { place, size } = axes[axis]
    return shares[axis].map((share) => box[place] + box[size] * share)
  }
  const way = {
    x: nearest(lines.x, placesOf('x'), reach) ?? 0,
    y: nearest(lines.y, placesOf('y'), reach) ?? 0,
  }
  const moved = { ...box, x: box.x + way.x, y: box.y + way.y }
  const guides = (['x', 'y'] as const).flatMap((axis) =>
    guidesAt(
      axis,
      lines[axis],
      placesOf(axis).map((place) => place + way[axis]),
      moved,
    ),
  )
  return { way, guides }
}
