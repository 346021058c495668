import type { CanvasElement } from '~/shared/drawing/page/element'
import { applyMatrix, type Box, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'

export const round = (value: number): number => Math.round(value * 1000) / 1000

const unless = (value: number, usual: number) => (Math.abs(value - usual) < 1e-4 ? undefined : round(value))

type Placed = Pick<CanvasElement, 'x' | 'y' | 'width' | 'height' | 'rotation' | 'scaleX' | 'scaleY' | 'skewX'>

/** How much wider and higher things are drawn. */
export function scalesOf({ a, b, c, d }: Matrix): { wide: number; high: number } {
  const wide = Math.hypot(a, b) || 1e-6
  return { wide, high: Math.abs(a * d - b * c) / wide || 1e-6 }
}

/** How much longer lines are drawn. */
export const scaleOf = ({ a, b, c, d }: Matrix): number => Math.sqrt(Math.abs(a * d - b * c))

/**
 * A box of a drawing as an element has it: its size, its place and its turns about its middle. Letters grow evenly, so that
 * what is left of the width becomes a stretch.
 */
export function placeBox(matrix: Matrix, { x, y, width, height }: Box, isEven = false): Placed {
  const { a, b, c, d } = matrix
  const { wide, high } = scalesOf(matrix)
  const size = { width: width * (isEven ? high : wide), height: height * high }
  const middle = applyMatrix(matrix, { x: x + width / 2, y: y + height / 2 })
  const stretch = isEven ? wide / high : 1
  const placed: Placed = {
    x: round(middle.x - size.width / 2),
    y: round(middle.y - size.height / 2),
    width: round(size.width),
    height: round(size.height),
  }
  const turns = {
    rotation: unless((Math.atan2(b, a) * 180) / Math.PI, 0),
    scaleX: unless(stretch, 1),
    scaleY: a * d - b * c < 0 ? -1 : undefined,
    skewX: unless((Math.atan((a * c + b * d) / (wide * high) / stretch) * 180) / Math.PI, 0),
  }
  for (const [name, value] of Object.entries(turns)) if (value !== undefined) Object.assign(placed, { [name]: value })
  return placed
}

/** From a space of one by one to a box. */
export const intoBox = (matrix: Matrix, { x, y, width, height }: Box): Matrix =>
  multiply(matrix, { ...identity, a: width, d: height, e: x, f: y })
