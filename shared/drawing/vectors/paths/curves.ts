import type { Point } from '~/shared/drawing/vectors/geometry'

/** A curve by its ends and the two points that bend it. */
export type Cubic = [from: Point, first: Point, second: Point, to: Point]

const between = (from: Point, to: Point, share: number): Point => ({
  x: from.x + (to.x - from.x) * share,
  y: from.y + (to.y - from.y) * share,
})

export function cubicAt([from, first, second, to]: Cubic, share: number): Point {
  const rest = 1 - share
  const [a, b, c, d] = [rest ** 3, 3 * rest * rest * share, 3 * rest * share * share, share ** 3]
  return {
    x: a * from.x + b * first.x + c * second.x + d * to.x,
    y: a * from.y + b * first.y + c * second.y + d * to.y,
  }
}

/** Points on a curve, without the one where it begins. */
export const flattenCubic = (cubic: Cubic, steps: number): Point[] =>
  Array.from({ length: steps }, (_, step) => (step === steps - 1 ? cubic[3] : cubicAt(cubic, (step + 1) / steps)))

/** The same curve as two that meet at a share of it. */
export function splitCubic([from, first, second, to]: Cubic, share: number): { left: Cubic; right: Cubic } {
  const [near, middle, far] = [between(from, first, share), between(first, second, share), between(second, to, share)]
  const [left, right] = [between(near, middle, share), between(middle, far, share)]
  const meeting = between(left, right, share)
  return { left: [from, near, left, meeting], right: [meeting, right, far, to] }
}

/** The piece of a curve between two shares, backwards where the first is the larger one. */
export function pieceOfCubic(cubic: Cubic, start: number, end: number): Cubic {
  if (start > end) return pieceOfCubic(cubic, end, start).toReversed() as Cubic
  const { right } = splitCubic(cubic, start)
  return start >= 1 ? right : splitCubic(right, (end - start) / (1 - start)).left
}

/** Where a curve turns back along one axis, between its ends. */
function turningShares(from: number, first: number, second: number, to: number): number[] {
  const [a, b, c] = [to - 3 * second + 3 * first - from, 2 * (second - 2 * first + from), first - from]
  const roots =
    Math.abs(a) < 1e-9
      ? [-c / b]
      : [(-b + Math.sqrt(b * b - 4 * a * c)) / (2 * a), (-b - Math.sqrt(b * b - 4 * a * c)) / (2 * a)]
  return roots.filter((share) => share > 0 && share < 1)
}

/** The outermost points of a curve, its ends among them. */
export function extremesOfCubic(cubic: Cubic): Point[] {
  const [from, first, second, to] = cubic
  const shares = [...turningShares(from.x, first.x, second.x, to.x), ...turningShares(from.y, first.y, second.y, to.y)]
  return [from, ...shares.map((share) => cubicAt(cubic, share)), to]
}
