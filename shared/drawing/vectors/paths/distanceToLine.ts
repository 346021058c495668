import type { Point } from '~/shared/drawing/vectors/geometry'

/** How far a point lies from the straight line between two others. */
export function distanceToLine(point: Point, from: Point, to: Point): number {
  const [wide, high] = [to.x - from.x, to.y - from.y]
  const length = wide * wide + high * high
  const share = length ? ((point.x - from.x) * wide + (point.y - from.y) * high) / length : 0
  const near = Math.max(0, Math.min(1, share))
  return Math.hypot(point.x - from.x - wide * near, point.y - from.y - high * near)
}
