import type { Box, Point } from '~/shared/drawing/vectors/geometry'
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

/** Colours that count as the same, in steps of 8; the last place stands for what is clear. */
export type SameColors = Uint8Array

const clear = steps ** 3
const stepAt = ({ data }: SeenPixels, pixel: number) =>
  (data[pixel * 4 + 3] ?? 0) < 128 ? clear : stepOf(data, pixel * 4)

/** What looks like the clicked place. */
export function colorsLike(seen: SeenPixels, { x, y }: Point, tolerance: number): SameColors {
  const same = new Uint8Array(clear + 1)
  if (stepAt(seen, y * seen.width + x) === clear) same[clear] = 1
  else same.set(colorsWithin(sampleLabGaussian(sourceOf(seen), x, y), tolerance))
  return same
}

/** All of the photo in these colours, or only what hangs together with the clicked place. */
export function selectByColor(seen: SeenPixels, { x, y }: Point, same: SameColors, isContiguous: boolean): Uint8Array {
  const { width, height } = seen
  const fits = (at: number) => same[stepAt(seen, at)] === 1
  if (isContiguous) return softEdges(seen, flood(seen, [y * width + x], fits))
  const found = new Uint8Array(width * height)
  for (let at = 0; at < found.length; at++) if (fits(at)) found[at] = 255
  return softEdges(seen, found)
}

function placesUnder({ width, height }: SeenPixels, { x, y }: Point, radius: number): number[] {
  const reach = Math.max(1, Math.round(radius))
  const places: number[] = []
  for (let row = Math.max(0, y - reach); row <= Math.min(height - 1, y + reach); row++)
    for (let column = Math.max(0, x - reach); column <= Math.min(width - 1, x + reach); column++)
      if (Math.hypot(column - x, row - y) <= reach) places.push(row * width + column)
  return places
}

/** The colours of the thing under a brush. */
export function colorsUnder(seen: SeenPixels, at: Point, radius: number): SameColors {
  const places = placesUnder(seen, at, radius)
  const counts = new Uint32Array(clear + 1)
  for (const place of places) {
    const step = stepAt(seen, place)
    counts[step] = (counts[step] ?? 0) + 1
  }
  const enough = Math.max(1, places.length / 100)
  const same = new Uint8Array(clear + 1)
  if ((counts[clear] ?? 0) >= enough) same[clear] = 1
  for (let step = 0; step < clear; step++) {
    if ((counts[step] ?? 0) < enough) continue
    const parts = [step >> 10, (step >> 5) & 31, step & 31]
    // With the steps beside it, since light changes colours a little.
    for (let near = 0; near < 27; near++) {
      const [r = 0, g = 0, b = 0] = parts.map((part, place) => part + (Math.floor(near / 3 ** place) % 3) - 1)
      if (Math.min(r, g, b) >= 0 && Math.max(r, g, b) < steps) same[(r << 10) | (g << 5) | b] = 1
    }
  }
  return same
}

/** More than this share of a photo is no thing, but what lies around things. */
const largestThing = 0.3

/** What belongs to the thing under a brush. Where that runs on and on, only what lies near is taken. */
export function selectAround(seen: SeenPixels, at: Point, radius: number, same: SameColors): Uint8Array {
  const { width } = seen
  const starts = placesUnder(seen, at, radius)
  const fits = (place: number) => same[stepAt(seen, place)] === 1
  const all = flood(seen, starts, fits)
  let count = 0
  for (const value of all) if (value) count++
  if (count < all.length * largestThing) return softEdges(seen, all)
  const far = Math.max(1, radius) * 3
  const isNear = (place: number) => Math.hypot((place % width) - at.x, Math.floor(place / width) - at.y) <= far
  return softEdges(
    seen,
    flood(seen, starts, (place) => isNear(place) && fits(place)),
  )
}

/**
 * Pixels on the edge show a little of both sides. Each becomes as strong as it looks like the inner one, so that a mask that is
 * stretched later has a smooth edge.
 */
function softEdges({ data, width, height }: SeenPixels, mask: Uint8Array): Uint8Array {
  const soft = mask.slice()
  const apart = (one: number, other: number) =>
    Math.abs((data[one * 4] ?? 0) - (data[other * 4] ?? 0)) +
    Math.abs((data[one * 4 + 1] ?? 0) - (data[other * 4 + 1] ?? 0)) +
    Math.abs((data[one * 4 + 2] ?? 0) - (data[other * 4 + 2] ?? 0))
  for (let y = 1; y < height - 1; y++)
    for (let x = 1; x < width - 1; x++) {
      const at = y * width + x
      if (mask[at]) continue
      let strongest = 0
      for (const by of [-1, 1, -width, width]) {
        if (!mask[at + by] || mask[at - by]) continue
        const both = apart(at + by, at - by)
        if (both > 24) strongest = Math.max(strongest, 1 - apart(at, at + by) / both)
      }
      if (strongest > 0) soft[at] = Math.round(strongest * 255)
    }
  return soft
}

/** A part of the photo that is seen more closely than the rest. */
export type SeenDetail = { seen: SeenPixels; /** In pixels of the photo. */ region: Box }

/** Draws the edge as finely as it is seen: where the rough mask says that something is near, colours decide. */
export function refineMask(
  mask: Uint8Array,
  size: { width: number; height: number },
  { seen, region }: SeenDetail,
  same: SameColors,
  reach: number,
): void {
  const scale = seen.width / region.width
  const { width } = size
  const [left, top] = [Math.max(0, Math.ceil(region.x)), Math.max(0, Math.ceil(region.y))]
  const right = Math.min(width, Math.floor(region.x + region.width))
  const bottom = Math.min(size.height, Math.floor(region.y + region.height))
  const rough = mask.slice(top * width, bottom * width)
  const isNear = (x: number, y: number) => {
    const row = (y - top) * width
    const [above, below] = [Math.max(0, y - top - reach) * width, Math.min(bottom - top - 1, y - top + reach) * width]
    const [before, after] = [Math.max(0, x - reach), Math.min(width - 1, x + reach)]
    return rough[row + x] || rough[row + before] || rough[row + after] || rough[above + x] || rough[below + x]
  }
  for (let y = top; y < bottom; y++) {
    const row = Math.min(seen.height - 1, Math.floor((y - region.y) * scale)) * seen.width
    for (let x = left; x < right; x++) {
      const pixel = row + Math.min(seen.width - 1, Math.floor((x - region.x) * scale))
      mask[y * width + x] = same[stepAt(seen, pixel)] === 1 && isNear(x, y) ? 255 : 0
    }
  }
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
  const placesOf = (count: number, room: number) =>
    Float32Array.from({ length: count }, (_, at) => Math.min(room - 1, Math.max(0, ((at + 0.5) * room) / count - 0.5)))
  const [xs, ys] = [placesOf(to.width, from.width), placesOf(to.height, from.height)]
  /** The first place that takes its value from a column and the next one. */
  const firsts = new Uint32Array(from.width + 1).fill(to.width)
  for (let x = to.width - 1; x >= 0; x--) firsts[Math.floor(xs[x] ?? 0)] = x
  for (let y = 0; y < to.height; y++) {
    const row = Math.floor(ys[y] ?? 0)
    const down = (ys[y] ?? 0) - row
    const [above, below] = [row * from.width, Math.min(from.height - 1, row + 1) * from.width]
    let column = 0
    while (column < from.width) {
      // Most of a mask is the same all around, and is laid down in one go.
      const value = mask[above + column] ?? 0
      let end = column
      while (end < from.width && mask[above + end] === value && mask[below + end] === value) end++
      const isLast = end === from.width
      const next = isLast ? end : Math.max(column + 1, end)
      const [start, stop] = [firsts[column] ?? 0, firsts[isLast ? end : Math.max(column, end - 1)] ?? 0]
      if (value > 0 && stop > start) stretched.fill(value, y * to.width + start, y * to.width + stop)
      for (let x = Math.max(start, stop); x < (firsts[next] ?? 0); x++) {
        const left = Math.floor(xs[x] ?? 0)
        const right = Math.min(from.width - 1, left + 1)
        const share = (xs[x] ?? 0) - left
        const upper = (mask[above + left] ?? 0) * (1 - share) + (mask[above + right] ?? 0) * share
        const lower = (mask[below + left] ?? 0) * (1 - share) + (mask[below + right] ?? 0) * share
        stretched[y * to.width + x] = upper + (lower - upper) * down + 0.5
      }
      column = next
    }
  }
  return stretched
}
