import { selected } from './photoSelection'

type Pixels = { data: Uint8ClampedArray; width: number; height: number }
export type Color = [red: number, green: number, blue: number]

const round = (value: number) => Math.floor(value + 0.5)

/** How much the colours beside each pixel differ. The border has no edge. */
export function edgeStrengthMap({ data, width, height }: Pixels): Uint8Array {
  const edges = new Uint8Array(width * height)
  for (let y = 1; y < height - 1; y++)
    for (let x = 1; x < width - 1; x++) {
      const at = (y * width + x) * 4
      let sum = 0
      for (let channel = at; channel < at + 3; channel++)
        sum +=
          Math.abs((data[channel + 4] ?? 0) - (data[channel - 4] ?? 0)) +
          Math.abs((data[channel + width * 4] ?? 0) - (data[channel - width * 4] ?? 0))
      edges[y * width + x] = Math.min(255, round(sum / 3))
    }
  return edges
}

/** Smaller is nearer, as people see it. */
export const colorDistance = (r1: number, g1: number, b1: number, r2: number, g2: number, b2: number): number =>
  2 * (r1 - r2) ** 2 + 4 * (g1 - g2) ** 2 + 3 * (b1 - b2) ** 2

/** The few colours that stand for many, the most frequent first. */
export function quantizeColors(samples: Color[], k: number): { color: Color; count: number }[] {
  if (samples.length === 0) return [{ color: [255, 255, 255], count: 1 }]
  const n = Math.max(1, Math.min(k, samples.length))
  let centres = Array.from({ length: n }, (_, at): Color => samples[Math.floor((at / n) * samples.length)] ?? [0, 0, 0])
  const nearest = ([r, g, b]: Color) => {
    let [best, least] = [0, Infinity]
    for (const [at, [red, green, blue]] of centres.entries()) {
      const distance = colorDistance(r, g, b, red, green, blue)
      if (distance < least) [best, least] = [at, distance]
    }
    return best
  }
  const count = () => {
    const sums = centres.map(() => [0, 0, 0, 0])
    for (const sample of samples) {
      const sum = sums[nearest(sample)]
      sum?.forEach((value, part) => (sum[part] = value + (sample[part] ?? 1)))
    }
    return sums
  }
  for (let turn = 0; turn < 8; turn++)
    centres = count().map(([r = 0, g = 0, b = 0, members = 0], at): Color => {
      if (members === 0) return centres[at] ?? [0, 0, 0]
      return [round(r / members), round(g / members), round(b / members)]
    })
  const members = count().map((sum) => sum[3] ?? 0)
  return centres
    .map((color, at) => ({ color, count: members[at] ?? 0 }))
    .toSorted((one, other) => other.count - one.count)
}

/** Drops what lies apart and is small beside the largest part. */
export function keepLargeMaskIslands(mask: Uint8Array, width: number, height: number): void {
  const islandOf = new Uint32Array(mask.length)
  const sizes = [0]
  const stack: number[] = []
  for (let start = 0; start < mask.length; start++) {
    if ((mask[start] ?? 0) < selected || islandOf[start]) continue
    const island = sizes.length
    let size = 0
    islandOf[start] = island
    stack.push(start)
    for (let at = stack.pop(); at !== undefined; at = stack.pop()) {
      size++
      const [x, y] = [at % width, Math.floor(at / width)]
      for (let row = Math.max(0, y - 1); row <= Math.min(height - 1, y + 1); row++)
        for (let column = Math.max(0, x - 1); column <= Math.min(width - 1, x + 1); column++) {
          const next = row * width + column
          if ((mask[next] ?? 0) < selected || islandOf[next]) continue
          islandOf[next] = island
          stack.push(next)
        }
    }
    sizes.push(size)
  }
  if (sizes.length <= 2) return
  const least = Math.max(0.12 * sizes.reduce((most, size) => Math.max(most, size), 0), 0.002 * width * height)
  for (let at = 0; at < mask.length; at++) {
    const island = islandOf[at] ?? 0
    mask[at] = island > 0 && (sizes[island] ?? 0) >= least ? 255 : 0
  }
}

/** Takes the steps out of an edge. What is the same all around stays as it is. */
export function smoothMaskBoundaries(
  values: Uint8Array | Uint8ClampedArray,
  width: number,
  height: number,
  passes: number,
): void {
  for (let pass = 0; pass < passes; pass++) {
    const before = values.slice()
    for (let y = 0; y < height; y++)
      for (let x = 0; x < width; x++) {
        const own = before[y * width + x] ?? 0
        let [sum, count, isEven] = [0, 0, true]
        for (let row = Math.max(0, y - 1); row <= Math.min(height - 1, y + 1); row++)
          for (let column = Math.max(0, x - 1); column <= Math.min(width - 1, x + 1); column++) {
            const value = before[row * width + column] ?? 0
            isEven &&= value === own
            sum += value
            count++
          }
        if (!isEven) values[y * width + x] = round(sum / count)
      }
  }
}

/** Cuts out by a mask. Along a soft edge the colours of the old ground give way to those within. */
export function applySoftMaskDecontaminated({ data, width, height }: Pixels, mask: Uint8Array): void {
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const at = y * width + x
      const share = (mask[at] ?? 0) / 255
      const own = at * 4
      if (share === 1) continue
      if (share > 0) {
        const sums = [0, 0, 0]
        let count = 0
        for (let row = Math.max(0, y - 2); row <= Math.min(height - 1, y + 2); row++)
          for (let column = Math.max(0, x - 2); column <= Math.min(width - 1, x + 2); column++) {
            const other = row * width + column
            if ((mask[other] ?? 0) < 220) continue
            count++
            for (const part of [0, 1, 2]) sums[part] = (sums[part] ?? 0) + (data[other * 4 + part] ?? 0)
          }
        const other = 0.7 * (1 - share)
        if (count > 0)
          for (const part of [0, 1, 2])
            data[own + part] = round((data[own + part] ?? 0) * (1 - other) + ((sums[part] ?? 0) / count) * other)
      }
      data[own + 3] = round((data[own + 3] ?? 0) * share)
    }
}
