import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { arrowheadMarker } from './arrowheads'

/** Corners of a rounded line. */
export const cornerRadius = 13
export const usualWidth = 3
/** Between a head and what it points at. */
const gap = 3

const distance = (from: Point, to: Point) => Math.hypot(to.x - from.x, to.y - from.y)

/** A point so far from one towards another. */
const towards = (from: Point, to: Point, length: number): Point => {
  const share = length / (distance(from, to) || 1)
  return { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share }
}

export const straightPath = (points: Point[]): string =>
  points.length < 2 ? '' : points.map(({ x, y }, index) => `${index ? 'L' : 'M'} ${x} ${y}`).join(' ')

/** A line through points with round corners, which are never longer than half of what meets in them. */
export function roundedRoutePath(points: Point[], radius: number): string {
  const [first, last] = [points[0], points.at(-1)]
  if (!first || !last || points.length < 3) return straightPath(points)
  const corners = points.slice(1, -1).map((corner, index) => {
    const [before, after] = [points[index] ?? corner, points[index + 2] ?? corner]
    const round = Math.min(radius, distance(corner, before) / 2, distance(corner, after) / 2)
    const [start, end] = [towards(corner, before, round), towards(corner, after, round)]
    return `L ${start.x} ${start.y} Q ${corner.x} ${corner.y} ${end.x} ${end.y}`
  })
  return [`M ${first.x} ${first.y}`, ...corners, `L ${last.x} ${last.y}`].join(' ')
}

export type DrawnHead = { path: string; transform: string; filled: boolean }

/** The end of a line that comes from another point: where the line stops, and the head on it. */
function endOf(end: Point, from: Point, kind: string | undefined, strokeWidth: number) {
  const marker = arrowheadMarker(kind)
  if (!marker) return { at: end }
  const scale = Math.max(1, strokeWidth * 0.6)
  // Whatever the head is, it stops before what it points at.
  const ahead = (marker.filled ? marker.width - marker.refX : 0) * scale
  const tip = towards(end, from, Math.min(gap + ahead, distance(end, from) / 2))
  const angle = (Math.atan2(end.y - from.y, end.x - from.x) * 180) / Math.PI
  const transform = `translate(${tip.x} ${tip.y}) rotate(${angle}) scale(${scale}) translate(${-marker.refX} ${-marker.refY})`
  const at = towards(tip, from, Math.min(marker.covers * scale, distance(tip, from) / 2))
  return { at, head: { path: marker.path, transform, filled: marker.filled } }
}

/** Of what a connector is drawn, in the space of its box. Nothing as long as nobody knows its way. */
export function connectorPaths(element: CanvasElement): { line: string; heads: (DrawnHead | undefined)[] } {
  const { connectorPoints: points = [], connectorShape, connectorFromHead, connectorToHead } = element
  const { strokeWidth = usualWidth } = element
  const [first, second, beforeLast, last] = [points[0], points[1], points.at(-2), points.at(-1)]
  if (!first || !second || !beforeLast || !last) return { line: '', heads: [undefined, undefined] }
  const start = endOf(first, second, connectorFromHead, strokeWidth)
  const end = endOf(last, beforeLast, connectorToHead ?? 'triangle-arrow', strokeWidth)
  const drawn = [start.at, ...points.slice(1, -1), end.at]
  const line =
    connectorShape === 'rounded' || !connectorShape ? roundedRoutePath(drawn, cornerRadius) : straightPath(drawn)
  return { line, heads: [start.head, end.head] }
}
