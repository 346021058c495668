import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { PixelSource } from '~/modules/photos/selections/photoSelection'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { sampleBufferBilinear } from './heal'

/** Copies what lies around one point onto another. All places are in pixels of the buffers. */
export function cloneDab(
  target: PixelBuffer,
  source: PixelSource,
  to: Point,
  from: Point,
  tip: Uint8Array,
  size: number,
  alpha: number,
): void {
  const half = Math.floor(size / 2)
  const [left, top] = [Math.floor(to.x) - half, Math.floor(to.y) - half]
  // Whole steps keep what is copied as sharp as it was.
  const [aside, down] = [Math.round(from.x - to.x), Math.round(from.y - to.y)]
  for (let row = Math.max(0, -top); row < Math.min(size, target.height - top); row++)
    for (let column = Math.max(0, -left); column < Math.min(size, target.width - left); column++) {
      const coverage = tip[row * size + column] ?? 0
      if (coverage === 0) continue
      const [x, y] = [left + column, top + row]
      const [r, g, b, opacity] = sampleBufferBilinear(source, x + aside, y + down)
      target.blendPixel(x, y, r, g, b, Math.round((coverage / 255) * alpha * opacity))
    }
}

/** A colour that is this far from another one fits no worse than any other: it belongs to what is to be covered. */
const mostApart = 5000
const around = [0.6, 0.85, 1.1].flatMap((far) =>
  Array.from({ length: 16 }, (_, turn) => {
    const angle = (turn * Math.PI) / 8
    return [Math.cos(angle) * far, Math.sin(angle) * far] as const
  }),
)

/** How unlike the surroundings of two places are; what is clear fits nowhere. */
function difference(source: PixelSource, target: PixelSource, from: Point, to: Point, size: number): number {
  let sum = 0
  for (const [right, below] of around) {
    const [aside, down] = [Math.round(right * size), Math.round(below * size)]
    const one = source.getPixel(Math.round(from.x) + aside, Math.round(from.y) + down)
    const other = target.getPixel(Math.round(to.x) + aside, Math.round(to.y) + down)
    if (one[3] < 64) sum += 2 * mostApart
    else if (other[3] >= 64)
      sum += Math.min(mostApart, (one[0] - other[0]) ** 2 + (one[1] - other[1]) ** 2 + (one[2] - other[2]) ** 2)
  }
  return sum
}

/** The place near the wanted one that goes best with what is there already. */
export function findCloneSource(
  source: PixelSource,
  target: PixelSource,
  to: Point,
  wanted: Point,
  size: number,
): Point {
  let best = { at: wanted, cost: difference(source, target, wanted, to, size) }
  for (let reach = size / 2; reach >= 1; reach /= 2) {
    const middle = best.at
    for (let turn = 0; turn < 8; turn++) {
      const angle = (turn * Math.PI) / 4
      const at = { x: middle.x + Math.cos(angle) * reach, y: middle.y + Math.sin(angle) * reach }
      const cost = difference(source, target, at, to, size)
      if (cost < best.cost) best = { at, cost }
    }
  }
  return best.at
}
