import type { Point } from '~/shared/drawing/vectors/geometry'
import { colorDifferenceDE2000, type Lab, rgbToLab, sampleLabGaussian } from './colorDistance'
import type { PixelSource } from './photoSelection'

/** Pixels of the photo as it is seen, drawn smaller where it is very large. */
export type SeenPixels = { data: Uint8ClampedArray<ArrayBuffer>; width: number; height: number }

export const sourceOf = ({ data, width, height }: SeenPixels): PixelSource => ({
  width,
  height,
  getPixel: (x, y) => {
    const at = (y * width + x) * 4
    return [data[at] ?? 0, data[at + 1] ?? 0, data[at + 2] ?? 0, data[at + 3] ?? 0]
  },
})

/** Colours in steps of 8: their distances are worked out once, and looked up for each of millions of pixels. */
const steps = 32
const stepOf = (data: Uint8ClampedArray, at: number) =>
  (((data[at] ?? 0) >> 3) << 10) | (((data[at + 1] ?? 0) >> 3) << 5) | ((data[at + 2] ?? 0) >> 3)

let labs: Lab[] | undefined
function labsOfSteps(): Lab[] {
  labs ??= Array.from({ length: steps ** 3 }, (_, at) =>
    rgbToLab((at >> 10) * 8 + 4, ((at >> 5) & 31) * 8 + 4, (at & 31) * 8 + 4),
  )
  return labs
}

/** Which colours are near enough to one: the tolerance is a share of the largest distance, 255 being all of it. */
export function colorsWithin([L, a, b]: Lab, tolerance: number): Uint8Array {
  const distances = labsOfSteps().map(([L2, a2, b2]) => colorDifferenceDE2000(L, a, b, L2, a2, b2))
  const farthest = distances.reduce((most, distance) => Math.max(most, distance), 0)
  // The middle of a step lies up to so far from the colour itself.
  const limit = Math.max(2.5, (farthest * tolerance) / 255)
  return Uint8Array.from(distances, (distance) => (distance <= limit ? 1 : 0))
}

/** Marks all pixels that can be reached from the starts through those that fit. */
export function flood(
  { width, height }: { width: number; height: number },
  starts: number[],
  fits: (at: number) => boolean,
): Uint8Array {
  const found = new Uint8Array(width * height)
  const waiting = [...starts]
  // Whole stretches of a row at a time.
  while (waiting.length > 0) {
    const start = waiting.pop() ?? 0
    if (found[start] || !fits(start)) continue
    const first = start - (start % width)
    let left = start
    while (left > first && !found[left - 1] && fits(left - 1)) left--
    let right = start
    while (right < first + width - 1 && !found[right + 1] && fits(right + 1)) right++
    found.fill(255, left, right + 1)
    for (const by of [-width, width]) {
      if (left + by < 0 || left + by >= found.length) continue
      let isWithin = false
      for (let at = left + by; at <= right + by; at++) {
        const isNext = !found[at] && fits(at)
        if (isNext && !isWithin) waiting.push(at)
        isWithin = isNext
      }
    }
  }
  return found
}

/** What looks like the clicked place: only what hangs together with it, or all of the photo. */
export function selectByColor(seen: SeenPixels, { x, y }: Point, tolerance: number, isContiguous: boolean): Uint8Array {
  const { data, width, height } = seen
  const start = y * width + x
  const isClear = (at: number) => (data[at * 4 + 3] ?? 0) < 128
  const near = colorsWithin(sampleLabGaussian(sourceOf(seen), x, y), tolerance)
  const fits = isClear(start) ? isClear : (at: number) => !isClear(at) && near[stepOf(data, at * 4)] === 1
  if (isContiguous) return flood(seen, [start], fits)
  const found = new Uint8Array(width * height)
  for (let at = 0; at < found.length; at++) if (fits(at)) found[at] = 255
  return found
}

/** What belongs to the thing under a brush: its colours, as far as they hang together near it. */
export function selectAround(seen: SeenPixels, { x, y }: Point, radius: number): Uint8Array {
  const { data, width, height } = seen
  const reach = Math.max(1, Math.round(radius))
  const colors = new Uint32Array(steps ** 3)
  const starts: number[] = []
  for (let row = Math.max(0, y - reach); row <= Math.min(height - 1, y + reach); row++)
    for (let column = Math.max(0, x - reach); column <= Math.min(width - 1, x + reach); column++) {
      if (Math.hypot(column - x, row - y) > reach) continue
      const at = row * width + column
      starts.push(at)
      const step = stepOf(data, at * 4)
      colors[step] = (colors[step] ?? 0) + 1
    }
  const enough = Math.max(1, starts.length / 100)
  const own = new Uint8Array(colors.length)
  for (let step = 0; step < colors.length; step++) {
    if ((colors[step] ?? 0) < enough) continue
    const parts = [step >> 10, (step >> 5) & 31, step & 31]
    // With the steps beside it, since light changes colours a little.
    for (let near = 0; near < 27; near++) {
      const [r = 0, g = 0, b = 0] = parts.map((part, at) => part + (Math.floor(near / 3 ** at) % 3) - 1)
      if (Math.min(r, g, b) >= 0 && Math.max(r, g, b) < steps) own[(r << 10) | (g << 5) | b] = 1
    }
  }
  const far = reach * 5
  const [left, right, top, bottom] = [x - far, x + far, y - far, y + far]
  return flood(seen, starts, (at) => {
    const [column, row] = [at % width, Math.floor(at / width)]
    if (column < left || column > right || row < top || row > bottom) return false
    return own[stepOf(data, at * 4)] === 1
  })
}

/** What differs from the border of the picture. */
export function selectSubject(seen: SeenPixels): Uint8Array {
  const { data, width, height } = seen
  const edge = Math.max(1, Math.round(Math.min(width, height) / 50))
  const colors = new Uint32Array(steps ** 3)
  const starts: number[] = []
  for (let at = 0; at < width * height; at++) {
    const [column, row] = [at % width, Math.floor(at / width)]
    if (column >= edge && column < width - edge && row >= edge && row < height - edge) continue
    starts.push(at)
    const step = stepOf(data, at * 4)
    colors[step] = (colors[step] ?? 0) + 1
  }
  const usual = [...colors.entries()].filter(([, count]) => count > starts.length / 500)
  const ground = new Uint8Array(colors.length)
  const known = labsOfSteps()
  for (const [step] of usual) {
    const lab = known[step]
    if (!lab) continue
    known.forEach(([L, a, b], at) => {
      if (Math.abs(L - lab[0]) < 9 && Math.hypot(a - lab[1], b - lab[2]) < 9) ground[at] = 1
    })
  }
  const around = flood(seen, starts, (at) => (data[at * 4 + 3] ?? 0) < 128 || ground[stepOf(data, at * 4)] === 1)
  return around.map((value) => 255 - value)
}

/** Stretches a mask over the whole photo. */
export function stretchMask(
  mask: Uint8Array,
  from: { width: number; height: number },
  to: { width: number; height: number },
): Uint8Array {
  if (from.width === to.width && from.height === to.height) return mask
  const stretched = new Uint8Array(to.width * to.height)
  const columns = new Uint32Array(to.width)
  const shares = new Uint16Array(to.width)
  for (let x = 0; x < to.width; x++) {
    const place = Math.min(from.width - 1, Math.max(0, ((x + 0.5) * from.width) / to.width - 0.5))
    columns[x] = Math.floor(place)
    shares[x] = Math.round((place % 1) * 256)
  }
  for (let y = 0; y < to.height; y++) {
    const place = Math.min(from.height - 1, Math.max(0, ((y + 0.5) * from.height) / to.height - 0.5))
    const above = Math.floor(place) * from.width
    const below = Math.min(from.height - 1, Math.floor(place) + 1) * from.width
    const down = Math.round((place % 1) * 256)
    for (let x = 0; x < to.width; x++) {
      const column = columns[x] ?? 0
      const next = Math.min(from.width - 1, column + 1)
      const a = mask[above + column] ?? 0
      const [b, c, d] = [mask[above + next] ?? 0, mask[below + column] ?? 0, mask[below + next] ?? 0]
      // Most places lie within one or the other.
      if (a === b && a === c && a === d) {
        if (a) stretched[y * to.width + x] = a
        continue
      }
      const share = shares[x] ?? 0
      const upper = a * 256 + (b - a) * share
      const lower = c * 256 + (d - c) * share
      stretched[y * to.width + x] = (upper * 256 + (lower - upper) * down) >> 16
    }
  }
  return stretched
}
