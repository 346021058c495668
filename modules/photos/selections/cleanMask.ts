import type { Point } from '~/shared/drawing/vectors/geometry'
import { selected } from './photoSelection'
import { stepsFrom } from './reshapeSelection'
import { crossings } from './selectShapes'

const round = (value: number) => Math.floor(value + 0.5)

/** How far a disc reaches to both sides in each of its rows. */
function discRows(radius: number): { row: number; reach: number }[] {
  const size = round(radius)
  return Array.from({ length: 2 * size + 1 }, (_, at) => {
    const row = at - size
    return { row, reach: Math.floor(Math.sqrt(size * size - row * row)) }
  })
}

/** How many selected pixels each row holds up to a place, so that any stretch of it is told by two of them. */
function countsOf(mask: Uint8Array, width: number, height: number): Uint32Array {
  const counts = new Uint32Array((width + 1) * height)
  for (let row = 0; row < height; row++)
    for (let column = 0; column < width; column++) {
      const at = row * (width + 1) + column
      counts[at + 1] = (counts[at] ?? 0) + ((mask[row * width + column] ?? 0) >= selected ? 1 : 0)
    }
  return counts
}

/** Takes away what lies nearer to the edge than the radius; the border of the picture is an edge, too. */
export function erodeMask(mask: Uint8Array, width: number, height: number, radius: number): Uint8Array {
  const eroded = mask.slice()
  const rows = discRows(radius)
  const counts = countsOf(mask, width, height)
  const isWhole = (x: number, y: number) =>
    rows.every(({ row, reach }) => {
      const [left, right, at] = [x - reach, x + reach + 1, (y + row) * (width + 1)]
      if (left < 0 || right > width || y + row < 0 || y + row >= height) return false
      return (counts[at + right] ?? 0) - (counts[at + left] ?? 0) === right - left
    })
  for (let at = 0; at < mask.length; at++)
    if ((mask[at] ?? 0) >= selected && !isWhole(at % width, Math.floor(at / width))) eroded[at] = 0
  return eroded
}

export function dilateMask(mask: Uint8Array, width: number, height: number, radius: number): Uint8Array {
  const dilated = mask.slice()
  const rows = discRows(radius)
  const counts = countsOf(mask, width, height)
  const isNear = (x: number, y: number) =>
    rows.some(({ row, reach }) => {
      if (y + row < 0 || y + row >= height) return false
      const [left, right, at] = [Math.max(0, x - reach), Math.min(width, x + reach + 1), (y + row) * (width + 1)]
      return (counts[at + right] ?? 0) > (counts[at + left] ?? 0)
    })
  for (let at = 0; at < mask.length; at++)
    if ((mask[at] ?? 0) < selected && isNear(at % width, Math.floor(at / width))) dilated[at] = 255
  return dilated
}

/** A ramp with its middle on the outline. */
export function softenMaskEdge(mask: Uint8Array, width: number, height: number, radius: number): Uint8Array {
  const size = Math.max(1, round(radius))
  const isIn = (at: number) => (mask[at] ?? 0) >= selected
  const edges = new Uint8Array(mask.length)
  for (let at = 0; at < mask.length; at++)
    for (const beside of [at % width > 0 ? at - 1 : at, at >= width ? at - width : at])
      if (isIn(at) !== isIn(beside)) edges[at] = edges[beside] = 255
  const distances = new Float32Array(mask.length).fill(size + 1)
  stepsFrom(distances, { width, height }, edges, true, size)
  return mask.map((_, at) => {
    const share = (distances[at] ?? 0) / size
    if (isIn(at)) return share >= 1 ? 255 : round(128 + 127 * share)
    return share >= 1 ? 0 : round(127 * (1 - share))
  })
}

/** Walks each connected region of pixels that are selected or not, and tells how it is made. */
function eachRegion(
  mask: Uint8Array,
  width: number,
  height: number,
  isWanted: (value: number) => boolean,
  tell: (pixels: Uint32Array, isAtBorder: boolean) => void,
): void {
  const seen = new Uint8Array(mask.length)
  const stack = new Uint32Array(mask.length)
  for (let start = 0; start < mask.length; start++) {
    if (seen[start] || !isWanted(mask[start] ?? 0)) continue
    // Pixels that were looked at stay at the front; those to come lie behind them.
    let [done, end, isAtBorder] = [0, 0, false]
    const take = (at: number) => {
      if (seen[at] || !isWanted(mask[at] ?? 0)) return
      seen[at] = 1
      stack[end++] = at
    }
    take(start)
    while (done < end) {
      const at = stack[done++] ?? 0
      const column = at % width
      const [isFirst, isLast] = [column === 0, column === width - 1]
      const [isTop, isBottom] = [at < width, at >= width * (height - 1)]
      isAtBorder ||= isFirst || isLast || isTop || isBottom
      if (!isFirst) take(at - 1)
      if (!isLast) take(at + 1)
      if (!isTop) take(at - width)
      if (!isBottom) take(at + width)
    }
    tell(stack.subarray(0, end), isAtBorder)
  }
}

/** Selects holes of at most so many pixels. What reaches the border of the picture is no hole. */
export function fillMaskHoles(mask: Uint8Array, width: number, height: number, largest: number): void {
  const isOut = (value: number) => value < selected
  eachRegion(mask, width, height, isOut, (pixels, isAtBorder) => {
    if (!isAtBorder && pixels.length <= largest) for (const at of pixels) mask[at] = 255
  })
}

/** Drops specks of fewer pixels. */
export function removeMaskSpecks(mask: Uint8Array, width: number, height: number, smallest: number): void {
  const isIn = (value: number) => value >= selected
  eachRegion(mask, width, height, isIn, (pixels) => {
    if (pixels.length < smallest) for (const at of pixels) mask[at] = 0
  })
}

/** Closes single missing pixels. */
export function closeMaskGaps(mask: Uint8Array, width: number, height: number): void {
  const isIn = (at: number) => ((mask[at] ?? 0) >= selected ? 1 : 0)
  for (let pass = 0; pass < 2; pass++)
    for (let y = 1; y < height - 1; y++)
      for (let x = 1; x < width - 1; x++) {
        const at = y * width + x
        if (isIn(at)) continue
        const sides = isIn(at - 1) + isIn(at + 1) + isIn(at - width) + isIn(at + width)
        if (sides < 3) continue
        const corners = isIn(at - width - 1) + isIn(at - width + 1) + isIn(at + width - 1) + isIn(at + width + 1)
        if (sides === 4 || corners >= 2) mask[at] = 255
      }
}

/** Three means over a window, across and down; the values at the edges go on beyond them. */
export function blurCoverage(
  coverage: ArrayLike<number>,
  width: number,
  height: number,
  radius: number,
): ArrayLike<number> {
  if (radius < 1) return coverage
  const reach = round(radius)
  let from = new Float32Array(coverage)
  let to = new Float32Array(from.length)
  const mean = (start: number, step: number, count: number) => {
    const at = (place: number) => from[start + Math.min(count - 1, Math.max(0, place)) * step] ?? 0
    let sum = 0
    for (let place = -reach; place <= reach; place++) sum += at(place)
    for (let place = 0; place < count; place++) {
      to[start + place * step] = sum / (2 * reach + 1)
      sum += at(place + reach + 1) - at(place - reach)
    }
  }
  for (let pass = 0; pass < 3; pass++) {
    for (let row = 0; row < height; row++) mean(row * width, 1, width)
    ;[from, to] = [to, from]
    for (let column = 0; column < width; column++) mean(column, width, height)
    ;[from, to] = [to, from]
  }
  return from
}

/** 1 within an outline, 0 elsewhere. */
export function rasterizePolygon(points: Point[], width: number, height: number): Uint8Array {
  const mask = new Uint8Array(width * height)
  if (points.length < 3) return mask
  const ys = points.map(({ y }) => round(y))
  for (let row = Math.max(0, Math.min(...ys)); row <= Math.min(height - 1, Math.max(...ys)); row++) {
    const found = crossings(points, row)
    for (let pair = 0; pair + 1 < found.length; pair += 2) {
      const left = Math.max(0, round(found[pair] ?? 0))
      const right = Math.min(width - 1, round(found[pair + 1] ?? 0))
      if (right >= left) mask.fill(1, row * width + left, row * width + right + 1)
    }
  }
  return mask
}
