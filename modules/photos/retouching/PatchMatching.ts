import { clear, depthsOf, grown, leastShown, type Level, missing, placesIn, stays } from './fillLevels'

/** A patch reaches so far to each side. */
const reach = 3
/** How much it costs that a patch is taken lighter or darker than it is. */
const costOfLight = 0.05
const mostLight = 2
/** So much less a patch counts with each pixel that it lies further in. */
const fading = 1.5
/** What is near enough to a patch's colors to be the same thing in another light. */
const sameThing = 20
const blendRounds = 15
/** How much a voted color counts beside each neighbor, and how much further than asked each round goes, to be done sooner. */
const [ownVote, ahead] = [0.5, 1.5]
/** Where there are more patches, every other one votes. */
const mostVoting = 300_000

/** Finds for each patch that shows something missing the one that looks most like it among those that stay. */
export class PatchMatching {
  readonly level: Level
  /** What is missing. */
  readonly places: Uint32Array
  readonly depths: Uint8Array
  /** The middles of all patches that show something missing, and the number of each among them. */
  private readonly middles: Uint32Array
  private readonly numbers: Int32Array
  private readonly isSource: Uint8Array
  private readonly sources: Uint32Array
  private readonly random: () => number
  /** For each of the patches: from where it is taken, how much that differs, and how much lighter it is to be. */
  private readonly from: Int32Array
  private readonly cost: Float32Array
  private readonly light: Float32Array
  private readonly trust: Float32Array
  private readonly hasClear: boolean
  private lastLight = 1

  constructor(level: Level, random: () => number) {
    const { width, height, kinds } = level
    this.level = level
    this.random = random
    this.hasClear = kinds.includes(clear)
    const isMissing = kinds.map((kind) => (kind === missing ? 1 : 0))
    this.places = placesIn(isMissing)
    this.depths = depthsOf(level)
    this.middles = placesIn(grown(width, height, isMissing, reach))
    this.numbers = new Int32Array(kinds.length).fill(-1)
    for (let number = 0; number < this.middles.length; number++) this.numbers[this.middles[number] ?? 0] = number
    this.isSource = new Uint8Array(kinds.length)
    const isNear = grown(width, height, kinds, reach)
    for (let y = reach; y < height - reach; y++)
      for (let x = reach; x < width - reach; x++) if (!isNear[y * width + x]) this.isSource[y * width + x] = 1
    this.sources = placesIn(this.isSource)
    this.from = new Int32Array(this.middles.length).fill(-1)
    this.cost = new Float32Array(this.middles.length)
    this.light = new Float32Array(this.middles.length).fill(1)
    this.trust = Float32Array.from(this.middles, (at) => fading ** (-(this.depths[at] ?? 0) / 3))
  }

  get hasSources(): boolean {
    return this.sources.length > 0
  }

  /** Begins with what was found for the picture half as large; else anywhere. */
  begin(coarse?: PatchMatching): void {
    const { middles, from, light, sources, random } = this
    const { width } = this.level
    for (let number = 0; number < middles.length; number++) {
      const at = middles[number] ?? 0
      const x = at % width
      const y = (at - x) / width
      const half = coarse?.level.width ?? 0
      const known = coarse?.numbers[(y >> 1) * half + (x >> 1)] ?? -1
      const source = coarse?.from[known] ?? -1
      const finer = source < 0 ? -1 : (2 * Math.floor(source / half) + (y & 1)) * width + 2 * (source % half) + (x & 1)
      if (this.isSource[finer]) light[number] = coarse?.light[known] ?? 1
      from[number] = this.isSource[finer] ? finer : (sources[Math.floor(random() * sources.length)] ?? 0)
    }
  }

  /** How much a patch differs from another one in the light that suits it best; more than `most` need not be known. */
  private differ(at: number, from: number, most: number): number {
    const { hasClear } = this
    const { width, height, colors, kinds } = this.level
    const x = at % width
    const y = (at - x) / width
    const [left, right] = [Math.max(-reach, -x), Math.min(reach, width - 1 - x)]
    const bottom = Math.min(reach, height - 1 - y)
    let [own, both, others, cost, light] = [0, 0, 1, 0, 1]
    for (let down = Math.max(-reach, -y); down <= bottom; down++) {
      let place = at + down * width + left
      let here = place * 4
      let there = (from + down * width + left) * 4
      for (let aside = left; aside <= right; aside++, here += 4, there += 4, place++) {
        if (hasClear && kinds[place] === clear) continue
        const [r, g, b] = [colors[here] ?? 0, colors[here + 1] ?? 0, colors[here + 2] ?? 0]
        const [otherR, otherG, otherB] = [colors[there] ?? 0, colors[there + 1] ?? 0, colors[there + 2] ?? 0]
        own += r * r + g * g + b * b
        both += r * otherR + g * otherG + b * otherB
        others += otherR * otherR + otherG * otherG + otherB * otherB
      }
      light = (both + costOfLight * others) / ((1 + costOfLight) * others)
      cost = own + costOfLight * others - light * (both + costOfLight * others)
      if (cost >= most) return cost
    }
    this.lastLight = Math.min(mostLight, Math.max(1 / mostLight, light))
    return cost
  }

  private try(number: number, at: number, from: number): void {
    if (from < 0 || !this.isSource[from] || from === this.from[number]) return
    const most = this.cost[number] ?? 0
    const cost = this.differ(at, from, most)
    if (cost >= most) return
    this.cost[number] = cost
    this.from[number] = from
    this.light[number] = this.lastLight
  }

  /** Neighbours tell each other what they have found, and each looks around there. */
  private improve(isBackwards: boolean, farthest: number): void {
    const { middles, numbers, from, random } = this
    const { width, height } = this.level
    const by = isBackwards ? 1 : -1
    for (let index = 0; index < middles.length; index++) {
      const number = isBackwards ? middles.length - 1 - index : index
      const at = middles[number] ?? 0
      const [beside, below] = [numbers[at + by] ?? -1, numbers[at + by * width] ?? -1]
      if (beside >= 0) this.try(number, at, (from[beside] ?? 0) - by)
      if (below >= 0) this.try(number, at, (from[below] ?? 0) - by * width)
      for (let far = farthest; far >= 1; far /= 2) {
        const now = from[number] ?? 0
        const column = now % width
        const x = column + Math.round((2 * random() - 1) * far)
        const y = (now - column) / width + Math.round((2 * random() - 1) * far)
        if (x >= 0 && y >= 0 && x < width && y < height) this.try(number, at, y * width + x)
      }
    }
  }

  /** What is there has changed: looks for better patches, in so many passes and so far away. */
  search(passes: number, farthest: number): void {
    const { middles, cost, light, from } = this
    for (let number = 0; number < middles.length; number++) {
      cost[number] = this.differ(middles[number] ?? 0, from[number] ?? 0, Infinity)
      light[number] = this.lastLight
    }
    for (let pass = 0; pass < passes; pass++) this.improve(pass % 2 === 1, farthest)
  }

  /**
   * What the patches over a pixel would put there, the best ones and those nearest to the edge most: its color, and how that
   * changes to the right and downwards.
   */
  private vote(at: number, tolerance: number, votes: Float32Array, into: number): void {
    const { numbers, from, cost, light, trust } = this
    const { width, height, colors } = this.level
    const x = at % width
    const y = (at - x) / width
    const [left, right] = [Math.max(-reach, -x), Math.min(reach, width - 1 - x)]
    const [top, bottom] = [Math.max(-reach, -y), Math.min(reach, height - 1 - y)]
    const step = this.middles.length > mostVoting ? 2 : 1
    let least = Infinity
    for (let down = top; down <= bottom; down += step)
      for (let aside = left; aside <= right; aside += step) {
        const number = numbers[at + down * width + aside] ?? -1
        if (number >= 0) least = Math.min(least, cost[number] ?? 0)
      }
    const scale = -1 / (tolerance * (least + 200))
    let [r, g, b, sum] = [0, 0, 0, 0]
    let [besideR, besideG, besideB, sumBeside] = [0, 0, 0, 0]
    let [belowR, belowG, belowB, sumBelow] = [0, 0, 0, 0]
    for (let down = top; down <= bottom; down += step)
      for (let aside = left; aside <= right; aside += step) {
        const other = at + down * width + aside
        const number = numbers[other] ?? -1
        if (number < 0) continue
        const there = ((from[number] ?? 0) + at - other) * 4
        const weight = Math.exp(((cost[number] ?? 0) - least) * scale) * (trust[number] ?? 0) + 1e-12
        const lit = weight * (light[number] ?? 1)
        const [red, green, blue] = [colors[there] ?? 0, colors[there + 1] ?? 0, colors[there + 2] ?? 0]
        r += red * lit
        g += green * lit
        b += blue * lit
        sum += weight
        if (aside > -reach) {
          besideR += ((colors[there + 4] ?? 0) - red) * lit
          besideG += ((colors[there + 5] ?? 0) - green) * lit
          besideB += ((colors[there + 6] ?? 0) - blue) * lit
          sumBeside += weight
        }
        if (down > -reach) {
          const below = there + width * 4
          belowR += ((colors[below] ?? 0) - red) * lit
          belowG += ((colors[below + 1] ?? 0) - green) * lit
          belowB += ((colors[below + 2] ?? 0) - blue) * lit
          sumBelow += weight
        }
      }
    votes[into] = r / sum
    votes[into + 1] = g / sum
    votes[into + 2] = b / sum
    votes[into + 3] = besideR / (sumBeside || 1)
    votes[into + 4] = besideG / (sumBeside || 1)
    votes[into + 5] = besideB / (sumBeside || 1)
    votes[into + 6] = belowR / (sumBelow || 1)
    votes[into + 7] = belowG / (sumBelow || 1)
    votes[into + 8] = belowB / (sumBelow || 1)
  }

  /**
   * Paints what the patches say. The less tolerance, the more the best one has its way alone. Light that differs between
   * neighbours is evened out, also towards what stays; edges between things remain.
   */
  paint(tolerance: number): void {
    const { places, middles, numbers, level } = this
    const { width, height, colors, kinds } = level
    const votes = new Float32Array(middles.length * 9)
    const now = new Float32Array(middles.length * 3)
    const pull = new Float32Array(middles.length)
    const isAsked = grown(
      width,
      height,
      kinds.map((kind) => (kind === missing ? 1 : 0)),
      1,
    )
    for (let number = 0; number < middles.length; number++) {
      const at = middles[number] ?? 0
      if (!isAsked[at] || kinds[at] === clear) continue
      this.vote(at, tolerance, votes, number * 9)
      let apart = 0
      for (let channel = 0; channel < 3; channel++) {
        const voted = votes[number * 9 + channel] ?? 0
        const value = kinds[at] === stays ? (colors[at * 4 + channel] ?? 0) : voted
        now[number * 3 + channel] = value
        apart = Math.max(apart, Math.abs(value - voted))
      }
      pull[number] = 1 / (1 + (apart / sameThing) ** 2)
    }
    for (let round = 0; round < blendRounds; round++)
      for (const at of places) {
        const number = numbers[at] ?? 0
        const x = at % width
        const left = x > 0 ? (numbers[at - 1] ?? 0) : number
        const right = x < width - 1 ? (numbers[at + 1] ?? 0) : number
        const above = at >= width ? (numbers[at - width] ?? 0) : number
        const below = at + width < kinds.length ? (numbers[at + width] ?? 0) : number
        const [toLeft, toRight] = [left === number ? 0 : (pull[left] ?? 0), right === number ? 0 : (pull[right] ?? 0)]
        const [up, down] = [above === number ? 0 : (pull[above] ?? 0), below === number ? 0 : (pull[below] ?? 0)]
        for (let channel = 0; channel < 3; channel++) {
          const own = number * 9 + channel
          const wanted =
            ownVote * (votes[own] ?? 0) +
            toLeft * ((now[left * 3 + channel] ?? 0) + (votes[left * 9 + channel + 3] ?? 0)) +
            toRight * ((now[right * 3 + channel] ?? 0) - (votes[own + 3] ?? 0)) +
            up * ((now[above * 3 + channel] ?? 0) + (votes[above * 9 + channel + 6] ?? 0)) +
            down * ((now[below * 3 + channel] ?? 0) - (votes[own + 6] ?? 0))
          const before = now[number * 3 + channel] ?? 0
          const next = wanted / (ownVote + toLeft + toRight + up + down)
          now[number * 3 + channel] = before + ahead * (next - before)
        }
      }
    for (const at of places) {
      const number = (numbers[at] ?? 0) * 3
      colors[at * 4] = now[number] ?? 0
      colors[at * 4 + 1] = now[number + 1] ?? 0
      colors[at * 4 + 2] = now[number + 2] ?? 0
      if ((colors[at * 4 + 3] ?? 0) < leastShown) colors[at * 4 + 3] = 255
    }
  }
}
