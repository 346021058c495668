import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { Projection, Quad } from '~/modules/photos/model/fitted'
import { rasterizePolygon } from '~/modules/photos/selections/cleanMask'
import { edgeStrengthMap, quantizeColors } from '~/modules/photos/selections/maskRefinement'
import { emptySelection, type PhotoSelection, selectionOf } from '~/modules/photos/selections/photoSelection'
import { type Text, text } from '~/packages/core/text'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { quadOfBox } from './quads'

type Corner = [x: number, y: number]
type ObjectType = 'product' | 'screen' | 'paper' | 'fabric'

export type DetectedSurface = {
  /** In pixels of the photo. */
  corners: Quad
  objectType: ObjectType
  objectLabel: Text
  /** How well the corners describe what is selected, from 0 to 1. */
  confidence: number
  projection: Projection
  bulge: number
  /** All of a box is selected, which says where something is, and not where it ends. */
  isBox?: boolean
}

/** Surfaces are looked at in this size. */
export const analysisSide = 480
const covered = 32
const refineBy = 6

/** Where brightness changes, from 0 to 1. */
export function sobelMagnitude(luma: ArrayLike<number>, width: number, height: number): Float32Array {
  const edges = new Float32Array(width * height)
  let largest = 0
  for (let y = 1; y < height - 1; y++)
    for (let x = 1; x < width - 1; x++) {
      const p = (aside: number, down: number) => luma[(y + down) * width + x + aside] ?? 0
      const across = p(1, -1) + 2 * p(1, 0) + p(1, 1) - p(-1, -1) - 2 * p(-1, 0) - p(-1, 1)
      const below = p(-1, 1) + 2 * p(0, 1) + p(1, 1) - p(-1, -1) - 2 * p(0, -1) - p(1, -1)
      const edge = Math.hypot(across, below)
      edges[y * width + x] = edge
      largest = Math.max(largest, edge)
    }
  return largest > 0 ? edges.map((edge) => edge / largest) : edges
}

/** The outermost covered pixels towards the four corners, each moved to the clearest edge near it. */
export function findQuadCorners(
  alpha: ArrayLike<number>,
  edges: ArrayLike<number>,
  width: number,
  height: number,
): [Corner, Corner, Corner, Corner] {
  const isCovered = (x: number, y: number) => (alpha[y * width + x] ?? 0) >= covered
  const extremes = ([x, y]: Corner) => [-x - y, x - y, x + y, y - x]
  const found: [Corner, Corner, Corner, Corner] = [
    [0, 0],
    [width - 1, 0],
    [width - 1, height - 1],
    [0, height - 1],
  ]
  const most = [-Infinity, -Infinity, -Infinity, -Infinity]
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      if (!isCovered(x, y)) continue
      for (const [at, value] of extremes([x, y]).entries()) {
        if (value <= (most[at] ?? 0)) continue
        most[at] = value
        found[at] = [x, y]
      }
    }
  const refined = ([x, y]: Corner): Corner => {
    let best: Corner = [x, y]
    let strongest = edges[y * width + x] ?? 0
    for (let row = Math.max(0, y - refineBy); row <= Math.min(height - 1, y + refineBy); row++)
      for (let column = Math.max(0, x - refineBy); column <= Math.min(width - 1, x + refineBy); column++) {
        const edge = edges[row * width + column] ?? 0
        if (edge <= strongest || !isCovered(column, row)) continue
        best = [column, row]
        strongest = edge
      }
    return best
  }
  const [a, b, c, d] = found
  return [refined(a), refined(b), refined(c), refined(d)]
}

/** Whether what is selected bulges in its middle, as things that lie on their side do. */
export function classifySelectionShape({ mask, width, height, bounds }: PhotoSelection): 'tube' | 'plane' {
  if (!bounds) return 'plane'
  const [left, top] = [Math.round(bounds.x), Math.round(bounds.y)]
  const [wide, high] = [Math.round(bounds.width), Math.round(bounds.height)]
  if (wide < 8 || high < 8) return 'plane'
  let count = 0
  const spans = Array.from({ length: high }, (_, row) => {
    let [first, last] = [-1, -1]
    for (let column = 0; column < wide; column++) {
      const [x, y] = [left + column, top + row]
      if (x >= width || y >= height || (mask[y * width + x] ?? 0) <= 24) continue
      if (first === -1) first = column
      last = column
      count++
    }
    return first === -1 ? 0 : last - first + 1
  })
  const span = (share: number) => spans[Math.round((high - 1) * share)] ?? 0
  const ends = (span(0.15) + span(0.85)) / 2
  return wide / high > 1.1 && count / (wide * high) < 0.94 && ends > 0 && span(0.5) > 1.12 * ends ? 'tube' : 'plane'
}

/** How far the upper and the lower edge of a shape bend down in their middle, as shares of its width. */
function bendsOf({ mask, width, bounds }: PhotoSelection): { top: number; bottom: number } {
  if (!bounds) return { top: 0, bottom: 0 }
  const edgeAt = (share: number, isTop: boolean) => {
    const x = Math.round(bounds.x + (bounds.width - 1) * share)
    for (let step = 0; step < bounds.height; step++) {
      const y = isTop ? bounds.y + step : bounds.y + bounds.height - 1 - step
      if ((mask[y * width + x] ?? 0) >= covered) return y
    }
    return bounds.y
  }
  const bend = (isTop: boolean) => {
    const middle = [0.46, 0.5, 0.54].reduce((sum, share) => sum + edgeAt(share, isTop) / 3, 0)
    return (middle - (edgeAt(0.05, isTop) + edgeAt(0.95, isTop)) / 2) / bounds.width
  }
  return { top: bend(true), bottom: bend(false) }
}

/** An ellipse has fallen by so much of its height where the bend of its edge is measured. */
const fallen = 0.56

/** A shape without what stands out at its sides, such as the handle of a cup. */
function withoutHandles({ mask, width, height, bounds }: PhotoSelection): Uint8Array {
  const body = mask.slice()
  if (!bounds) return body
  const heights = new Uint16Array(width)
  for (let at = 0; at < mask.length; at++)
    if ((mask[at] ?? 0) >= covered) heights[at % width] = (heights[at % width] ?? 0) + 1
  const least = 0.6 * Math.max(...heights)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) if ((heights[x] ?? 0) < least) body[y * width + x] = 0
  return body
}

/** Whether a shape is as wide above as below, as tubes are. */
function hasStraightSides({ mask, width, bounds }: PhotoSelection): boolean {
  if (!bounds) return false
  const [lefts, rights] = [0.3, 0.5, 0.7].reduce<[number[], number[]]>(
    ([left, right], share) => {
      const start = Math.round(bounds.y + bounds.height * share) * width
      const row = mask.subarray(start + bounds.x, start + bounds.x + bounds.width)
      const isIn = (value: number) => value >= covered
      return [
        [...left, row.findIndex(isIn)],
        [...right, row.findLastIndex(isIn)],
      ]
    },
    [[], []],
  )
  const spread = (places: number[]) => Math.max(...places) - Math.min(...places)
  return Math.max(spread(lefts), spread(rights)) < 0.06 * bounds.width
}

type Proposal = {
  projection: Projection
  bulge: number
  /** The part of the shape on which the design lies. */ body: Uint8Array
}

/** How a picture would lie on what is selected. */
function proposeProjection(shape: PhotoSelection): Proposal {
  const { mask, width, bounds } = shape
  if (!bounds) return { projection: 'plane', bulge: 0, body: mask }
  const [rx, ry] = [bounds.width / 2, bounds.height / 2]
  let [isSame, isRound] = [0, 0]
  for (let y = 0; y < bounds.height; y++)
    for (let x = 0; x < bounds.width; x++) {
      const isIn = ((x + 0.5) / rx - 1) ** 2 + ((y + 0.5) / ry - 1) ** 2 <= 1
      if (isIn) isRound++
      if (isIn === (mask[(bounds.y + y) * width + bounds.x + x] ?? 0) >= covered) isSame++
    }
  if (isRound > 100 && isSame / (bounds.width * bounds.height) > 0.96 && Math.max(rx / ry, ry / rx) < 1.4)
    return { projection: 'sphere', bulge: 100, body: mask }
  const body = selectionOf(shape, withoutHandles(shape))
  const { top, bottom } = bendsOf(body)
  if (bottom < 0.02 || bottom > 0.35 || !hasStraightSides(body))
    return { projection: classifySelectionShape(shape), bulge: 0, body: mask }
  // The far side of a rim bends the other way: then the foot tells.
  const bend = (top > 0.01 ? (top + bottom) / 2 : bottom) / fallen
  return { projection: 'tube', bulge: Math.min(60, Math.round((bend / 0.35) * 100)), body: body.mask }
}

const labels = {
  screen: text('photos:fitting.screen', 'Screen'),
  paper: text('photos:fitting.paper', 'Paper'),
  fabric: text('photos:fitting.fabric', 'Fabric'),
  plane: text('photos:fitting.surface', 'Surface'),
  tube: text('photos:fitting.cup', 'Cup or bottle'),
  sphere: text('photos:fitting.ball', 'Ball'),
  cube: text('photos:fitting.box', 'Box'),
}

const grain = 4

/** The means of small squares: the grain of a photo is no texture. */
function withoutGrain({ data, width, height }: PixelBuffer): PixelBuffer {
  const even = new PixelBuffer(Math.ceil(width / grain), Math.ceil(height / grain))
  const sums = new Float32Array(even.data.length)
  const counts = new Uint8Array(even.width * even.height)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const into = Math.floor(y / grain) * even.width + Math.floor(x / grain)
      counts[into] = (counts[into] ?? 0) + 1
      for (let channel = 0; channel < 4; channel++)
        sums[into * 4 + channel] = (sums[into * 4 + channel] ?? 0) + (data[(y * width + x) * 4 + channel] ?? 0)
    }
  for (let at = 0; at < sums.length; at++) even.data[at] = (sums[at] ?? 0) / (counts[at >> 2] ?? 1)
  return even
}

/** What a flat thing is made of, by how even it is and how light. */
function materialOf(pixels: PixelBuffer): ObjectType {
  const even = withoutGrain(pixels)
  const edges = edgeStrengthMap(even)
  const { data, width } = even
  const colors: [number, number, number][] = []
  let [texture, count] = [0, 0]
  for (let at = 0; at < edges.length; at++) {
    if ([-width - 1, width + 1, 0].some((by) => (data[(at + by) * 4 + 3] ?? 0) < 250)) continue
    texture += Math.min(60, edges[at] ?? 0)
    count++
    if (count % 2 === 0) colors.push([data[at * 4] ?? 0, data[at * 4 + 1] ?? 0, data[at * 4 + 2] ?? 0])
  }
  const [most] = quantizeColors(colors, 4)
  const [r, g, b] = most?.color ?? [0, 0, 0]
  const [light, colorful] = [(r + g + b) / 3, Math.max(r, g, b) - Math.min(r, g, b)]
  const unrest = texture / Math.max(1, count)
  if (unrest > 6 && unrest < 40) return 'fabric'
  if (light < 60 && colorful < 50) return 'screen'
  if (light > 190 && colorful < 45) return 'paper'
  return 'product'
}

function smaller(region: PixelBuffer): PixelBuffer {
  const scale = Math.min(1, analysisSide / Math.max(region.width, region.height))
  if (scale === 1) return region
  const small = new PixelBuffer(
    Math.max(1, Math.round(region.width * scale)),
    Math.max(1, Math.round(region.height * scale)),
  )
  for (let y = 0; y < small.height; y++)
    for (let x = 0; x < small.width; x++) {
      const [column, row] = [Math.floor((x + 0.5) / scale), Math.floor((y + 0.5) / scale)]
      small.setPixel(x, y, ...region.getPixel(Math.min(region.width - 1, column), Math.min(region.height - 1, row)))
    }
  return small
}

/** The largest upright box that is covered all over, for things without corners of their own. */
function largestBox(alpha: Uint8Array, width: number, height: number): Box {
  const heights = new Uint16Array(width + 1)
  let best: Box = { x: 0, y: 0, width: 0, height: 0 }
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) heights[x] = (alpha[y * width + x] ?? 0) >= covered ? (heights[x] ?? 0) + 1 : 0
    const open: number[] = []
    for (let x = 0; x <= width; x++) {
      while (open.length > 0 && (heights[open.at(-1) ?? 0] ?? 0) >= (heights[x] ?? 0)) {
        const high = heights[open.pop() ?? 0] ?? 0
        const left = open.length > 0 ? (open.at(-1) ?? 0) + 1 : 0
        if (high * (x - left) > best.width * best.height)
          best = { x: left, y: y - high + 1, width: x - left, height: high }
      }
      open.push(x)
    }
  }
  return best
}

/** Below this share the corners say little of a shape. */
const leastFit = 0.75

/** Where a design would lie on what is selected, which comes cut out, with the box that it has in the photo. */
export function detectMockupScreen(region: PixelBuffer | undefined, bounds: Box): DetectedSurface | undefined {
  if (!region?.width || !region.height) return undefined
  const seen = smaller(region)
  const { data, width, height } = seen
  const count = width * height
  const luma = new Uint8Array(count)
  const alpha = new Uint8Array(count)
  let open = 0
  for (let at = 0; at < count; at++) {
    const [r = 0, g = 0, b = 0, opacity = 0] = data.subarray(at * 4, at * 4 + 4)
    luma[at] = Math.round(0.299 * r + 0.587 * g + 0.114 * b)
    alpha[at] = opacity
    if (opacity < covered) open++
  }
  if (open <= 0.05 * count) {
    const objectType = materialOf(seen)
    const inset = {
      x: bounds.x + 0.03 * bounds.width,
      y: bounds.y + 0.03 * bounds.height,
      width: 0.94 * bounds.width,
      height: 0.94 * bounds.height,
    }
    const objectLabel = labels[objectType === 'product' ? 'plane' : objectType]
    const confidence = 1 - open / count
    const found = { objectType, objectLabel, confidence, isBox: true }
    return { corners: quadOfBox(inset), ...found, projection: 'plane', bulge: 0 }
  }
  const whole = selectionOf(emptySelection(width, height), alpha)
  const { body, ...proposed } = proposeProjection(whole)
  const found = findQuadCorners(body, sobelMagnitude(luma, width, height), width, height)
  const polygon = found.map(([x, y]) => ({ x, y }))
  const within = rasterizePolygon(polygon, width, height)
  let [both, either] = [0, 0]
  for (let at = 0; at < count; at++) {
    const isIn = (body[at] ?? 0) >= covered
    if (isIn && within[at]) both++
    if (isIn || within[at]) either++
  }
  const confidence = both / Math.max(1, either)
  const place = ([x, y]: Corner) => ({
    x: bounds.x + (x * bounds.width) / width,
    y: bounds.y + (y * bounds.height) / height,
  })
  const isCurved = proposed.projection !== 'plane' || confidence < 0.82
  const objectType = isCurved ? 'product' : materialOf(seen)
  const objectLabel = labels[objectType === 'product' ? proposed.projection : objectType]
  if (confidence < leastFit && proposed.projection === 'plane') {
    const { x, y, width: wide, height: high } = largestBox(alpha, width, height)
    const [from, to] = [place([x, y]), place([x + wide, y + high])]
    const box = quadOfBox({ ...from, width: to.x - from.x, height: to.y - from.y })
    return { corners: box, objectType, objectLabel, confidence, ...proposed }
  }
  const [a, b, c, d] = [place(found[0]), place(found[1]), place(found[2]), place(found[3])]
  // Nobody prints a cup up to its rim.
  const inset = proposed.projection === 'tube' ? 0.07 : 0
  const between = (one: Point, other: Point) => ({
    x: one.x + (other.x - one.x) * inset,
    y: one.y + (other.y - one.y) * inset,
  })
  // A ball fills the box around it, not the corners between its edges.
  const corners: Quad =
    proposed.projection === 'sphere' ? quadOfBox(bounds) : [between(a, d), between(b, c), between(c, b), between(d, a)]
  return { corners, objectType, objectLabel, confidence, ...proposed }
}
