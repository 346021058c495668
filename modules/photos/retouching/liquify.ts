/*
 * Warps a pixel buffer in place, one round press at a time. For each pixel that a press moves, it
 * looks up a nearby place in a copy of the picture and writes the colour found there. The falloff
 * and the strength together decide how far away that place lies, and the mode decides in which
 * direction.
 */
import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { sampleBufferBilinear } from './heal'

export const liquifyModes = ['forward', 'twirl', 'pinch', 'bloat'] as const
export type LiquifyMode = (typeof liquifyModes)[number]

export type LiquifySettings = { liquifyMode?: LiquifyMode; strength?: number; size: number; hardness?: number }

/** How strongly a place is moved that lies so far from the middle. */
export function liquifyFalloff(distance: number, radius: number, hardness = 50): number {
  if (distance >= radius) return 0
  const share = distance / radius
  // Hardness is clamped to 0 to 100, and the core of full strength ends at 90% of the radius at
  // most, so the division below cannot meet zero. At hardness 50 the core is 0.45; a share of
  // 0.725 lies halfway from there to the rim and gives 0.5.
  const core = (Math.min(100, Math.max(0, hardness)) / 100) * 0.9
  return share <= core ? 1 : 0.5 * (1 + Math.cos((Math.PI * (share - core)) / (1 - core)))
}

/** One press at x, y after the pointer moved by dx, dy: pixels within the circle take the colours of places beside them. */
export function liquifyStep(
  buffer: PixelBuffer,
  x: number,
  y: number,
  dx: number,
  dy: number,
  { liquifyMode = 'forward', strength = 50, size, hardness = 50 }: LiquifySettings,
  strengthMultiplier = 1,
): void {
  const radius = Math.max(1, Math.round(size / 2))
  const [left, right] = [Math.max(0, Math.floor(x - radius)), Math.min(buffer.width - 1, Math.ceil(x + radius))]
  const [top, bottom] = [Math.max(0, Math.floor(y - radius)), Math.min(buffer.height - 1, Math.ceil(y + radius))]
  if (right <= left || bottom <= top) return
  const force = Math.min(1, (strength / 100) * strengthMultiplier)
  const length = Math.hypot(dx, dy)
  const [alongX, alongY] = length > 0.01 ? [dx / length, dy / length] : [0, 0]
  // Reading from this copy keeps pixels that were written earlier in the loop from being moved a
  // second time.
  const before = new PixelBuffer(buffer.width, buffer.height, buffer.data.slice())
  for (let row = top; row <= bottom; row++)
    for (let column = left; column <= right; column++) {
      const [fromX, fromY] = [column - x, row - y]
      const pull = liquifyFalloff(Math.hypot(fromX, fromY), radius, hardness) * force
      if (pull <= 0) continue
      let [aside, down] = [-alongX * length * pull, -alongY * length * pull]
      if (liquifyMode === 'twirl') {
        const angle = -pull * 0.15
        aside = fromX * (Math.cos(angle) - 1) - fromY * Math.sin(angle)
        down = fromX * Math.sin(angle) + fromY * (Math.cos(angle) - 1)
      } else if (liquifyMode !== 'forward') {
        // A positive share reads from farther out, which draws the picture towards the middle.
        const share = pull * (liquifyMode === 'pinch' ? 0.1 : -0.1)
        aside = fromX * share
        down = fromY * share
      }
      const [sourceX, sourceY] = [
        Math.min(buffer.width - 1, Math.max(0, column + aside)),
        Math.min(buffer.height - 1, Math.max(0, row + down)),
      ]
      buffer.setPixel(column, row, ...sampleBufferBilinear(before, sourceX, sourceY))
    }
}
