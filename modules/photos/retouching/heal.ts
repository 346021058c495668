/*
 * Covers marked pixels with soft round dabs of other pixels, matched to the colour around them,
 * and softens the seam of a filled region. A dab first measures how far the colours around it
 * differ from those it brings, then blends cell by cell and lowers the mask by what it has
 * covered. That mask is carried from dab to dab, so overlapping dabs finish each other's soft
 * rims, and healed pixels then count as surroundings. One eased table of tip values decides both
 * where colours are measured and how strongly they are laid on.
 */
import { roundBrushTip, roundHalfUp } from '~/modules/photos/brushes/brushTip'
import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { PixelSource } from '~/modules/photos/selections/photoSelection'

type Rgba = [red: number, green: number, blue: number, opacity: number]
/** The colour below a cell of the tip; nothing where it doesn't count. */
type Sample = (column: number, row: number) => Rgba | undefined

export const toByte = (value: number): number => Math.min(255, Math.max(0, roundHalfUp(value)))

const smootherstep = (share: number) => share ** 3 * (share * (6 * share - 15) + 10)
/**
 * Looked up by tip byte: 0 gives 0, 255 gives 1, and the curve is flat at both ends, so a dab has
 * no visible rim.
 */
const steps = Float64Array.from({ length: 256 }, (_, value) => smootherstep(value / 255))

const channels = [0, 1, 2, 3] as const

/** The colour between four pixels. */
export function sampleBufferBilinear({ getPixel }: PixelSource, x: number, y: number): Rgba {
  // getPixel is called without its object here, so it must not depend on this.
  const [left, top] = [Math.floor(x), Math.floor(y)]
  const [aside, down] = [x - left, y - top]
  // On whole coordinates the neighbours to the right and below are never asked for.
  if (aside === 0 && down === 0) return getPixel(left, top)
  const [a, b] = [getPixel(left, top), getPixel(left + 1, top)]
  const [c, d] = [getPixel(left, top + 1), getPixel(left + 1, top + 1)]
  const [r = 0, g = 0, blue = 0, opacity = 0] = channels.map((channel) => {
    const above = a[channel] + (b[channel] - a[channel]) * aside
    const below = c[channel] + (d[channel] - c[channel]) * aside
    return roundHalfUp(above + (below - above) * down)
  })
  return [r, g, blue, opacity]
}

export type ColorShift = {
  shiftR: number
  shiftG: number
  shiftB: number
  srcMeanR: number
  srcMeanG: number
  srcMeanB: number
}

/** How much the colours around a place differ from those that are to go there. */
export function healColorShift(tip: Uint8Array, size: number, sampleSource: Sample, sampleTarget: Sample): ColorShift {
  const [source, ring] = [
    { sum: [0, 0, 0], count: 0 },
    { sum: [0, 0, 0], count: 0 },
  ]
  const count = (into: typeof source, color: Rgba | undefined) => {
    // Nearly transparent pixels would distort the mean with colours that hardly show.
    if (!color || color[3] <= 64) return
    into.sum = into.sum.map((sum, channel) => sum + (color[channel] ?? 0))
    into.count++
  }
  for (let at = 0; at < size * size; at++) {
    const weight = steps[tip[at] ?? 0] ?? 0
    // The core of the tip measures what is brought, its faint rim what is already there; cells
    // between the two count for neither.
    if (weight > 0.7) count(source, sampleSource(at % size, Math.floor(at / size)))
    else if (weight > 0.03 && weight < 0.18) count(ring, sampleTarget(at % size, Math.floor(at / size)))
  }
  const meanOf = ({ sum, count: number }: typeof source, otherwise: number[]) =>
    number > 0 ? sum.map((one) => one / number) : otherwise
  const srcMean = meanOf(source, [128, 128, 128])
  // Without a usable ring its mean equals that of the source, so the shift becomes 0 and the
  // colours stay as they are.
  const [r = 0, g = 0, b = 0] = meanOf(ring, srcMean)
  const [srcMeanR = 0, srcMeanG = 0, srcMeanB = 0] = srcMean
  return { shiftR: r - srcMeanR, shiftG: g - srcMeanG, shiftB: b - srcMeanB, srcMeanR, srcMeanG, srcMeanB }
}

/**
 * Lays a piece of one place onto another, in the colours that are around there. The mask says how much each pixel still wants
 * healing; those with 0 stay as they are. Gives back how many pixels were written.
 */
export function healDab(
  source: PixelSource,
  target: PixelBuffer,
  healMask: Uint8Array,
  targetX: number,
  targetY: number,
  sourceX: number,
  sourceY: number,
  size: number,
): number {
  const tip = roundBrushTip(size, 58)
  const half = Math.floor(size / 2)
  const [left, top] = [targetX - half, targetY - half]
  // Read anew for each cell while the target is being written, so source and target must not share
  // pixels.
  const sampleSource = (column: number, row: number) =>
    sampleBufferBilinear(source, sourceX - half + column, sourceY - half + row)
  const isInside = (x: number, y: number) => x >= 0 && y >= 0 && x < target.width && y < target.height
  const { shiftR, shiftG, shiftB } = healColorShift(tip, size, sampleSource, (column, row) => {
    const [x, y] = [left + column, top + row]
    // Pixels still waiting for healing are left out, or the colour that is to go would tint the
    // shift.
    return isInside(x, y) && !healMask[y * target.width + x] ? target.getPixel(x, y) : undefined
  })
  let written = 0
  for (let at = 0; at < tip.length; at++) {
    const [x, y] = [left + (at % size), top + Math.floor(at / size)]
    if (!tip[at] || !isInside(x, y)) continue
    const place = y * target.width + x
    const open = healMask[place] ?? 0
    const weight = steps[tip[at] ?? 0] ?? 0
    const share = (weight * open) / 255
    if (share <= 0.01) continue
    const [r, g, b, opacity] = sampleSource(at % size, Math.floor(at / size))
    // The mask stays open here, so a later dab can still fill this pixel.
    if (opacity === 0) continue
    const [oldR, oldG, oldB] = target.getPixel(x, y)
    // The shift fades towards the middle: own 100, shift 20 and weight 0.6 give 108, which over an
    // old 50 at share 0.6 gives 85.
    const mix = (old: number, own: number, shift: number) =>
      toByte(old * (1 - share) + toByte(own + shift * (1 - weight)) * share)
    target.setPixel(x, y, mix(oldR, r, shiftR), mix(oldG, g, shiftG), mix(oldB, b, shiftB), 255)
    const left255 = toByte(open * (1 - weight))
    // Small remainders are dropped so that pixels get finished: from 255, weight 0.6 leaves 102,
    // but 0.9 leaves about 25 and so 0.
    healMask[place] = left255 < 28 ? 0 : left255
    written++
  }
  return written
}

/** Softens the pixels along the edge of a filled region. */
export function smoothMaskSeam(
  rgba: Uint8ClampedArray,
  mask: Uint8Array,
  width: number,
  height: number,
  passes: number,
): void {
  for (let pass = 0; pass < passes; pass++) {
    // Each pass reads from a copy, or pixels already softened would leak into their neighbours.
    const before = rgba.slice()
    for (let y = 1; y < height - 1; y++)
      for (let x = 1; x < width - 1; x++) {
        const at = y * width + x
        if (!mask[at]) continue
        const around = [-width - 1, -width, -width + 1, -1, 1, width - 1, width, width + 1]
        // Only masked pixels that touch an unmasked one change, however many passes run.
        if (around.every((by) => mask[at + by])) continue
        for (const channel of channels) {
          const value = (by: number) => before[(at + by) * 4 + channel] ?? 0
          const sides = value(-1) + value(1) + value(-width) + value(width)
          const corners = value(-width - 1) + value(-width + 1) + value(width - 1) + value(width + 1)
          // The weights add up to 16: a 100 with a column of 160 on its left becomes 115.
          rgba[at * 4 + channel] = roundHalfUp((4 * value(0) + 2 * sides + corners) / 16)
        }
      }
  }
}
