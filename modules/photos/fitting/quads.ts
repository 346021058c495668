import type { Quad } from '~/modules/photos/model/fitted'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'

/** A quad as a box: its middle, its mean sides, and which way they run. */
export type QuadFrame = { cx: number; cy: number; w: number; h: number; wd: Point; hd: Point }

const distance = (one: Point, other: Point) => Math.hypot(other.x - one.x, other.y - one.y)
const between = (one: Point, other: Point, share: number): Point => ({
  x: one.x + (other.x - one.x) * share,
  y: one.y + (other.y - one.y) * share,
})
const unit = (from: Point, to: Point): Point => {
  const length = distance(from, to) || 1
  return { x: (to.x - from.x) / length, y: (to.y - from.y) / length }
}

export function quadFrame([a, b, c, d]: Quad): QuadFrame {
  return {
    cx: (a.x + b.x + c.x + d.x) / 4,
    cy: (a.y + b.y + c.y + d.y) / 4,
    w: (distance(a, b) + distance(d, c)) / 2,
    h: (distance(a, d) + distance(b, c)) / 2,
    wd: unit(a, b),
    hd: unit(a, d),
  }
}

const cross = (a: Point, b: Point, c: Point) => (b.x - a.x) * (c.y - b.y) - (b.y - a.y) * (c.x - b.x)

/** Above 0 where the corners run clockwise. */
export const quadArea = ([a, b, c, d]: Quad): number => ((c.x - a.x) * (d.y - b.y) - (c.y - a.y) * (d.x - b.x)) / 2

export function isConvex([a, b, c, d]: Quad): boolean {
  const turns = [cross(a, b, c), cross(b, c, d), cross(c, d, a), cross(d, a, b)]
  return turns.every((turn) => turn > 0) || turns.every((turn) => turn < 0)
}

export const quadOfBox = ({ x, y, width, height }: Box): Quad => [
  { x, y },
  { x: x + width, y },
  { x: x + width, y: y + height },
  { x, y: y + height },
]

export const boxOfQuad = (quad: Quad): Box => {
  const [xs, ys] = [quad.map(({ x }) => x), quad.map(({ y }) => y)]
  const [x, y] = [Math.min(...xs), Math.min(...ys)]
  return { x, y, width: Math.max(...xs) - x, height: Math.max(...ys) - y }
}

/** The outline of a quad whose corners are rounded by a share of its shortest side, as an SVG path. */
export function roundedQuadPath(quad: Quad, radiusFraction: number): string {
  const write = ({ x, y }: Point) => `${x.toFixed(1)},${y.toFixed(1)}`
  const corners = quad.map((corner, at) => {
    const [before, after] = [quad[(at + 3) % 4] ?? corner, quad[(at + 1) % 4] ?? corner]
    return { corner, before, after, toBefore: distance(corner, before), toAfter: distance(corner, after) }
  })
  const shortest = Math.min(...corners.map(({ toAfter }) => toAfter))
  const radius = shortest * Math.min(0.499, radiusFraction)
  if (radius < 0.5) return `M ${quad.map(write).join(' L ')} Z`
  const parts = corners.map(({ corner, before, after, toBefore, toAfter }, at) => {
    const reach = Math.min(radius, toBefore * 0.499, toAfter * 0.499)
    const [from, to] = [between(corner, before, reach / toBefore), between(corner, after, reach / toAfter)]
    return `${at === 0 ? 'M' : 'L'} ${write(from)} Q ${write(corner)} ${write(to)}`
  })
  return `${parts.join(' ')} Z`
}
