import { seededRandom } from '~/packages/core/seededRandom'
import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { fillEvenly } from './fillEvenly'
import { smoothMaskSeam } from './heal'

/** A picture in one of the sizes in which it is filled, from coarse to fine. */
type Level = {
  width: number
  height: number
  colors: Uint8ClampedArray
  /** 1 where something is to be filled in. */
  hole: Uint8Array
  /** The places of the hole, row by row. */
  places: Uint32Array
}

const placesIn = (hole: Uint8Array) => {
  const places = new Uint32Array(hole.reduce((sum, one) => sum + one, 0))
  let count = 0
  for (let at = 0; at < hole.length; at++) if (hole[at]) places[count++] = at
  return places
}

const levelOf = (width: number, height: number, colors: Uint8ClampedArray, hole: Uint8Array): Level => ({
  width,
  height,
  colors,
  hole,
  places: placesIn(hole),
})

/** Half as large. What touches the hole belongs to it. */
function halved({ width, height, colors, hole }: Level): Level {
  const [wide, high] = [Math.ceil(width / 2), Math.ceil(height / 2)]
  const small = new Uint8ClampedArray(wide * high * 4)
  const open = new Uint8Array(wide * high)
  for (let y = 0; y < high; y++)
    for (let x = 0; x < wide; x++) {
      const into = y * wide + x
      const [right, below] = [Math.min(width - 1, 2 * x + 1), Math.min(height - 1, 2 * y + 1)]
      const four = [2 * y * width + 2 * x, 2 * y * width + right, below * width + 2 * x, below * width + right]
      if (four.some((at) => hole[at])) open[into] = 1
      for (let channel = 0; channel < 4; channel++)
        small[into * 4 + channel] = four.reduce((sum, at) => sum + (colors[at * 4 + channel] ?? 0), 0) / 4
    }
  return levelOf(wide, high, small, open)
}

/** Whether a whole patch around a place shows something that stays. */
function sourcesOf({ width, height, colors, hole }: Level, reach: number): Uint8Array {
  const counts = new Uint32Array((width + 1) * (height + 1))
  for (let y = 0; y < height; y++) {
    let sum = 0
    for (let x = 0; x < width; x++) {
      const at = y * width + x
      if (hole[at] || (colors[at * 4 + 3] ?? 0) < 128) sum++
      counts[(y + 1) * (width + 1) + x + 1] = (counts[y * (width + 1) + x + 1] ?? 0) + sum
    }
  }
  const isSource = new Uint8Array(width * height)
  for (let y = reach; y < height - reach; y++)
    for (let x = reach; x < width - reach; x++) {
      const [top, bottom] = [(y - reach) * (width + 1), (y + reach + 1) * (width + 1)]
      const [left, right] = [x - reach, x + reach + 1]
      const sum =
        (counts[bottom + right] ?? 0) -
        (counts[bottom + left] ?? 0) -
        (counts[top + right] ?? 0) +
        (counts[top + left] ?? 0)
      if (sum === 0) isSource[y * width + x] = 1
    }
  return isSource
}

type Match = { /** For each place of the picture, from where it is filled. */ from: Int32Array; cost: Float32Array }

/** How strongly lines run into the hole at a place of its edge. */
function linesInto({ width, height, colors }: Level, left: Uint8Array, at: number, reach: number): number {
  const [x, y] = [at % width, Math.floor(at / width)]
  const isLeft = (column: number, row: number) =>
    column < 0 || row < 0 || column >= width || row >= height || left[row * width + column] ? 1 : 0
  const [normalX, normalY] = [isLeft(x + 1, y) - isLeft(x - 1, y), isLeft(x, y + 1) - isLeft(x, y - 1)]
  let strongest = 0
  for (let row = Math.max(1, y - reach); row <= Math.min(height - 2, y + reach); row++)
    for (let column = Math.max(1, x - reach); column <= Math.min(width - 2, x + reach); column++) {
      const place = row * width + column
      if (left[place] || left[place - 1] || left[place + 1] || left[place - width] || left[place + width]) continue
      let [across, down] = [0, 0]
      for (let channel = 0; channel < 3; channel++) {
        across += (colors[(place + 1) * 4 + channel] ?? 0) - (colors[(place - 1) * 4 + channel] ?? 0)
        down += (colors[(place + width) * 4 + channel] ?? 0) - (colors[(place - width) * 4 + channel] ?? 0)
      }
      strongest = Math.max(strongest, Math.abs(across * normalY - down * normalX))
    }
  return strongest / 765
}

/**
 * Fills a small hole from its edge inwards, a whole patch at a time and first where lines run into it: so they go on on the
 * other side. Gives back from where each place was filled.
 */
function continueInwards(level: Level, reach: number, sources: Uint32Array, waver: () => number): Int32Array {
  const { width, height, colors, hole, places } = level
  const from = new Int32Array(hole.length).fill(-1)
  const left = hole.slice()
  const trust = Float32Array.from(hole, (one) => 1 - one)
  const offsets = Array.from({ length: (2 * reach + 1) ** 2 }, (_, at) => {
    const [aside, down] = [(at % (2 * reach + 1)) - reach, Math.floor(at / (2 * reach + 1)) - reach]
    return { aside, down, by: down * width + aside }
  })
  const patchAt = (at: number) => {
    const [x, y] = [at % width, Math.floor(at / width)]
    return offsets.filter(
      ({ aside, down }) => x + aside >= 0 && x + aside < width && y + down >= 0 && y + down < height,
    )
  }
  for (let open = places.length; open > 0;) {
    let next = { at: -1, weight: -1, trusted: 0 }
    for (const at of places) {
      const isEdge = left[at] && [-1, 1, -width, width].some((by) => !(left[at + by] ?? 1))
      if (!isEdge) continue
      const trusted = patchAt(at).reduce((sum, { by }) => sum + (trust[at + by] ?? 0), 0) / offsets.length
      const weight = trusted * (0.05 + linesInto(level, left, at, reach))
      if (weight > next.weight) next = { at, weight, trusted }
    }
    if (next.at < 0) break
    const { at, trusted } = next
    const patch = patchAt(at)
    const known = patch.filter(({ by }) => !left[at + by]).map(({ by }) => by)
    let best = { place: sources[0] ?? 0, cost: Infinity }
    for (const place of sources) {
      const factor = waver()
      let cost = 0
      for (const by of known) {
        const [here, there] = [(at + by) * 4, (place + by) * 4]
        for (let channel = 0; channel < 3; channel++)
          cost += ((colors[here + channel] ?? 0) - (colors[there + channel] ?? 0)) ** 2
        if (cost * factor >= best.cost) break
      }
      if (cost * factor < best.cost) best = { place, cost: cost * factor }
    }
    for (const { by } of patch) {
      if (!left[at + by]) continue
      colors.copyWithin((at + by) * 4, (best.place + by) * 4, (best.place + by) * 4 + 4)
      from[at + by] = best.place + by
      trust[at + by] = trusted
      left[at + by] = 0
      open--
    }
  }
  return from
}

/** Finds for each place of the hole the patch that looks most like what is there by now. */
class Matching {
  readonly match: Match
  private readonly level: Level
  private readonly reach: number
  private readonly isSource: Uint8Array
  private readonly random: () => number

  constructor(level: Level, reach: number, isSource: Uint8Array, random: () => number) {
    const count = level.width * level.height
    this.level = level
    this.reach = reach
    this.isSource = isSource
    this.random = random
    this.match = { from: new Int32Array(count).fill(-1), cost: new Float32Array(count).fill(Infinity) }
  }

  /** How much two patches differ; more than `most` need not be known. */
  private differ(at: number, from: number, most: number): number {
    const { reach } = this
    const { width, height, colors } = this.level
    const [x, y] = [at % width, Math.floor(at / width)]
    const [left, right] = [Math.max(-reach, -x), Math.min(reach, width - 1 - x)]
    const bottom = Math.min(reach, height - 1 - y)
    let sum = 0
    for (let down = Math.max(-reach, -y); down <= bottom; down++) {
      let here = (at + down * width + left) * 4
      let there = (from + down * width + left) * 4
      for (let aside = left; aside <= right; aside++, here += 4, there += 4) {
        const r = (colors[here] ?? 0) - (colors[there] ?? 0)
        const g = (colors[here + 1] ?? 0) - (colors[there + 1] ?? 0)
        const b = (colors[here + 2] ?? 0) - (colors[there + 2] ?? 0)
        sum += r * r + g * g + b * b
      }
      if (sum >= most) return sum
    }
    return sum
  }

  private try(at: number, from: number): void {
    const { match, isSource } = this
    if (from < 0 || !isSource[from] || from === match.from[at]) return
    const cost = this.differ(at, from, match.cost[at] ?? Infinity)
    if (cost >= (match.cost[at] ?? Infinity)) return
    match.cost[at] = cost
    match.from[at] = from
  }

  /** Begins with what is known of each place; else anywhere. */
  begin(sources: Uint32Array, known: (at: number) => number): void {
    const { level, match, random, isSource } = this
    for (const at of level.places) {
      const found = known(at)
      match.from[at] = isSource[found] ? found : (sources[Math.floor(random() * sources.length)] ?? -1)
    }
  }

  /** What is there has changed. */
  measure(): void {
    const { match } = this
    for (const at of this.level.places) match.cost[at] = this.differ(at, match.from[at] ?? 0, Infinity)
  }

  /** Neighbours tell each other what they have found, and each looks around there. */
  improve(isBackwards: boolean, farthest: number): void {
    const { level, match, random } = this
    const { width, height, places, hole } = level
    const by = isBackwards ? 1 : -1
    for (let index = 0; index < places.length; index++) {
      const at = places[isBackwards ? places.length - 1 - index : index] ?? 0
      for (const step of [by, by * width]) if (hole[at + step]) this.try(at, (match.from[at + step] ?? 0) - step)
      for (let far = farthest; far >= 1; far /= 2) {
        const now = match.from[at] ?? 0
        const x = (now % width) + Math.round((2 * random() - 1) * far)
        const y = Math.floor(now / width) + Math.round((2 * random() - 1) * far)
        if (x >= 0 && y >= 0 && x < width && y < height) this.try(at, y * width + x)
      }
    }
  }

  /** Each place takes the mean of what all patches over it would put there, the best ones most. */
  paint(): void {
    const { level, match, reach } = this
    const { width, height, colors, hole, places } = level
    const size = (2 * reach + 1) ** 2
    let mean = 0
    for (const at of places) mean += (match.cost[at] ?? 0) / size / places.length
    const scale = 1 / (size * Math.max(20, mean))
    const painted = new Uint8ClampedArray(places.length * 3)
    for (const [index, at] of places.entries()) {
      const [x, y] = [at % width, Math.floor(at / width)]
      let [r, g, b, sum] = [0, 0, 0, 0]
      for (let down = -reach; down <= reach; down++) {
        if (y + down < 0 || y + down >= height) continue
        for (let aside = -reach; aside <= reach; aside++) {
          const other = at + down * width + aside
          if (x + aside < 0 || x + aside >= width || !hole[other]) continue
          const from = ((match.from[other] ?? 0) - down * width - aside) * 4
          const weight = Math.exp(-(match.cost[other] ?? 0) * scale) + 1e-6
          r += (colors[from] ?? 0) * weight
          g += (colors[from + 1] ?? 0) * weight
          b += (colors[from + 2] ?? 0) * weight
          sum += weight
        }
      }
      painted.set([r / sum, g / sum, b / sum], index * 3)
    }
    for (const [index, at] of places.entries()) {
      colors.set(painted.subarray(index * 3, index * 3 + 3), at * 4)
      colors[at * 4 + 3] = 255
    }
  }
}

/** So few places are filled one patch after the other. */
const fewPlaces = 1500
const mostCompared = 16_000_000

/** From where a place is filled, by what was found for a picture half as large. */
const finer =
  ({ match, width: half }: { match: Match; width: number }, width: number) =>
  (at: number) => {
    const [x, y] = [at % width, Math.floor(at / width)]
    const known = match.from[(y >> 1) * half + (x >> 1)] ?? -1
    return known < 0 ? -1 : (2 * Math.floor(known / half) + (y & 1)) * width + 2 * (known % half) + (x & 1)
  }

/**
 * Puts what lies around a region in its place, with its lines and its grain. Each seed gives another result. Answers whether
 * anything was there to fill it from.
 */
export function fillFromAround(image: PixelBuffer, mask: Uint8Array, seed = 1): boolean {
  if (seed === 1 && fillEvenly(image, mask)) return true
  const { width, height, data } = image
  const random = seededRandom(seed)
  const hole = mask.map((value) => (value ? 1 : 0))
  const levels = [levelOf(width, height, data, hole)]
  /** Each patch is compared with all others. */
  const isLarge = ({ places, hole: { length } }: Level) =>
    places.length > fewPlaces || (places.length > fewPlaces / 6 && places.length * length > mostCompared)
  for (let level = levels[0]; level && isLarge(level); level = levels.at(-1)) levels.push(halved(level))
  let coarse: { match: Match; width: number } | undefined
  let isFilled = false
  for (const level of levels.toReversed()) {
    const many = level.places.length
    const reach = many > 60_000 ? 2 : 3
    const isSource = sourcesOf(level, reach)
    const sources = placesIn(isSource)
    // The last level is the picture itself.
    isFilled = sources.length > 0
    if (!isFilled) continue
    const matching = new Matching(level, reach, isSource, random)
    if (coarse) {
      matching.begin(sources, finer(coarse, level.width))
      matching.measure()
      matching.paint()
    } else {
      // Another try takes what fits nearly as well.
      const roomy = placesIn(sourcesOf(level, 2 * reach))
      const from = continueInwards(level, reach, roomy.length > 0 ? roomy : sources, () =>
        seed === 1 ? 1 : 1 + random() / 2,
      )
      matching.begin(sources, (at) => from[at] ?? -1)
    }
    const rounds = many > 60_000 ? 1 : 2
    for (let round = 0; round < rounds; round++) {
      matching.measure()
      matching.improve(false, many > 60_000 ? 1 : 4)
      if (many <= 60_000) matching.improve(true, 4)
      matching.paint()
    }
    coarse = { match: matching.match, width: level.width }
  }
  if (isFilled) smoothMaskSeam(data, mask, width, height, 1)
  return isFilled
}
