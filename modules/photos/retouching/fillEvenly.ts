import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { seededRandom } from '~/packages/core/seededRandom'

type Color = [red: number, green: number, blue: number]
type Seen = { x: number; y: number; color: Color }
/** What a small part of the surroundings looks like on the whole. */
type Spot = { x: number; y: number; sum: Color; count: number }

const channels = [0, 1, 2] as const
const most = 3000
/** So far may a part lie off, and single pixels within it, before the ground is more than light and grain. */
const [mostOff, mostGrain] = [9, 14]
/** Less is no grain, but rounding. */
const leastGrain = 0.8

/** What lies close around a region; nothing where some of that is clear. */
function seenAround({ width, height, data }: PixelBuffer, mask: Uint8Array): Seen[] | undefined {
  const edge: number[] = []
  let area = 0
  for (let at = 0; at < mask.length; at++) {
    if (!mask[at]) continue
    area++
    const x = at % width
    const isInside = x > 0 && x < width - 1 && mask[at - 1] && mask[at + 1] && mask[at - width] && mask[at + width]
    if (!isInside) edge.push(at)
  }
  // Soft remains of what is to go lie right beside it.
  const far = Math.max(2, Math.min(8, Math.round(Math.sqrt(area) / 10)))
  const step = Math.max(1, (edge.length * 8) / most)
  const seen: Seen[] = []
  for (let index = 0; index < edge.length; index += step) {
    const at = edge[Math.floor(index)] ?? 0
    for (const by of [Math.ceil(far / 2), far])
      for (const [aside, down] of [
        [by, 0],
        [-by, 0],
        [0, by],
        [0, -by],
      ] as const) {
        const [x, y] = [(at % width) + aside, Math.floor(at / width) + down]
        if (x < 0 || y < 0 || x >= width || y >= height || mask[y * width + x]) continue
        const place = (y * width + x) * 4
        if ((data[place + 3] ?? 0) < 250) return undefined
        seen.push({ x, y, color: [data[place] ?? 0, data[place + 1] ?? 0, data[place + 2] ?? 0] })
      }
  }
  return seen.length < 12 ? undefined : seen
}

/** The light that runs evenly over all of them: a plane for each colour. */
function planeThrough(seen: Seen[]): (x: number, y: number) => Color {
  const mean = (of: (one: Seen) => number) => seen.reduce((sum, one) => sum + of(one), 0) / seen.length
  const [middleX, middleY] = [mean(({ x }) => x), mean(({ y }) => y)]
  const xx = mean(({ x }) => (x - middleX) ** 2)
  const yy = mean(({ y }) => (y - middleY) ** 2)
  const xy = mean(({ x, y }) => (x - middleX) * (y - middleY))
  const size = xx * yy - xy * xy
  const planes = channels.map((channel) => {
    const middle = mean(({ color }) => color[channel])
    const xc = mean(({ x, color }) => (x - middleX) * (color[channel] - middle))
    const yc = mean(({ y, color }) => (y - middleY) * (color[channel] - middle))
    return size > 1 ? { middle, x: (xc * yy - yc * xy) / size, y: (yc * xx - xc * xy) / size } : { middle, x: 0, y: 0 }
  })
  const at = (x: number, y: number, channel: number) => {
    const plane = planes[channel]
    return plane ? plane.middle + plane.x * (x - middleX) + plane.y * (y - middleY) : 0
  }
  return (x, y) => [at(x, y, 0), at(x, y, 1), at(x, y, 2)]
}

/**
 * Fills a region in an even ground, such as a sky or a wall, with its light and its grain alone: so nothing comes from further
 * away. False where the ground is not even.
 */
export function fillEvenly(buffer: PixelBuffer, mask: Uint8Array): boolean {
  const seen = seenAround(buffer, mask)
  if (!seen) return false
  const { width, data } = buffer
  const light = planeThrough(seen)
  const offs = seen.map(({ x, y, color }) => {
    const [r, g, b] = light(x, y)
    return { x, y, color: [color[0] - r, color[1] - g, color[2] - b] as Color }
  })
  const [xs, ys] = [seen.map(({ x }) => x), seen.map(({ y }) => y)]
  const least = (list: number[]) => list.reduce((one, other) => Math.min(one, other))
  const greatest = (list: number[]) => list.reduce((one, other) => Math.max(one, other))
  const side = Math.max(6, (greatest(xs) - least(xs)) / 10, (greatest(ys) - least(ys)) / 10)
  const spots = new Map<string, Spot>()
  const spotOf = ({ x, y }: Seen) => `${Math.floor(x / side)} ${Math.floor(y / side)}`
  for (const one of offs) {
    const spot = spots.get(spotOf(one)) ?? { x: 0, y: 0, sum: [0, 0, 0], count: 0 }
    for (const channel of channels) spot.sum[channel] += one.color[channel]
    spots.set(spotOf(one), { ...spot, x: spot.x + one.x, y: spot.y + one.y, count: spot.count + 1 })
  }
  const means = new Map(
    [...spots].map(([key, { x, y, sum, count }]) => [
      key,
      { x: x / count, y: y / count, color: sum.map((one) => one / count) as Color },
    ]),
  )
  if ([...means.values()].some(({ color }) => color.some((one) => Math.abs(one) > mostOff))) return false
  const grain = offs.map((one) => {
    const mean = means.get(spotOf(one))?.color ?? [0, 0, 0]
    return one.color.map((value, channel) => value - (mean[channel] ?? 0)) as Color
  })
  const strength = Math.sqrt(grain.reduce((sum, [r, g, b]) => sum + r * r + g * g + b * b, 0) / grain.length / 3)
  if (strength > mostGrain) return false
  const random = seededRandom(seen.length)
  const around = [...means.values()]
  for (let at = 0; at < mask.length; at++) {
    if (!mask[at]) continue
    const [x, y] = [at % width, Math.floor(at / width)]
    const color = light(x, y)
    let [r, g, b, sum] = [0, 0, 0, 0]
    for (const spot of around) {
      const weight = 1 / ((spot.x - x) ** 2 + (spot.y - y) ** 2 + 1)
      r += spot.color[0] * weight
      g += spot.color[1] * weight
      b += spot.color[2] * weight
      sum += weight
    }
    const [grainR, grainG, grainB] = (strength > leastGrain && grain[Math.floor(random() * grain.length)]) || [0, 0, 0]
    data.set(
      [
        Math.round(color[0] + r / sum + grainR),
        Math.round(color[1] + g / sum + grainG),
        Math.round(color[2] + b / sum + grainB),
        255,
      ],
      at * 4,
    )
  }
  return true
}
