import type { Box, Point } from '~/modules/create/services/page/element'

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

function linesAlong(axis: 'x' | 'y', boxes: Box[]): Line[] {
  const { place, size, across, length } = axes[axis]
  const lines = boxes.flatMap((box) =>
    [0, 0.5, 1].map((share) => ({
      at: box[place] + box[size] * share,
      from: box[across],
      to: box[across] + box[length],
    })),
  )
  return lines.toSorted((first, second) => first.at - second.at)
}

/** The edges and middles to which something may snap, sorted, so that each frame searches them quickly. */
export function snapLines(boxes: Box[], page: Box, guides: RulerGuide[] = []): SnapLines {
  const along = (axis: 'x' | 'y', orientation: RulerGuide['orientation']) => {
    const { across, length } = axes[axis]
    const own = guides
      .filter((guide) => guide.orientation === orientation)
      .map(({ position }) => ({ at: position, from: page[across], to: page[across] + page[length] }))
    return [...linesAlong(axis, [page, ...boxes]), ...own].toSorted((first, second) => first.at - second.at)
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
    const met: Line[] = []
    for (let index = firstFrom(lines, place - tolerance); index < lines.length; index += 1) {
      const line = lines[index]
      if (!line || line.at > place + tolerance) break
      met.push(line)
    }
    if (!met.length) return []
    const ends = [...met, { from: box[across], to: box[across] + box[length] }]
    return {
      axis,
      at: place,
      from: Math.min(...ends.map(({ from }) => from)),
      to: Math.max(...ends.map(({ to }) => to)),
    }
  })
}

export type Snapped = { way: Point; guides: GuideLine[] }

/** Which parts of a box look for lines: all of them when it moves, only the dragged edges when it is resized. */
export type SnapShares = { x: number[]; y: number[] }
const all = [0, 0.5, 1]

/** The little way that brings a box onto the nearest lines within reach, and the guides that show where it meets. */
export function snapBox(box: Box, lines: SnapLines, reach: number, shares: SnapShares = { x: all, y: all }): Snapped {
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
