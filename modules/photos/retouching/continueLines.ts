import { clear, type Level, missing, stays } from './fillLevels'

/** So far around a pixel lines are looked for, and colors are taken from. */
const [seenFrom, takenFrom] = [3, 4]
/** How narrow the stripe is along which colors are taken where a line is clearly seen. */
const narrow = 25
const strongLine = 200
const grain = 300
/** From here on what lies around a pixel counts as a line, and no more as mere grain. */
const leastLine = 0.75

const reachOf = (far: number) =>
  Array.from({ length: (2 * far + 1) ** 2 }, (_, at) => {
    const [aside, down] = [(at % (2 * far + 1)) - far, Math.floor(at / (2 * far + 1)) - far]
    return { aside, down, length: Math.hypot(aside, down) }
  })
const seen = reachOf(seenFrom).map((one) => ({ ...one, weight: Math.exp((-2 * one.length ** 2) / seenFrom ** 2) }))
const taken = reachOf(takenFrom).filter(({ length }) => length > 0 && length <= takenFrom + 0.5)

/** The direction across the lines around a pixel, how strong they are, and how much there is nothing but them. */
function linesAround({ width, height, colors }: Level, kinds: Uint8Array, x: number, y: number) {
  let [xx, xy, yy, sum] = [0, 0, 0, 0]
  for (const { aside, down, weight } of seen) {
    const [column, row] = [x + aside, y + down]
    if (column < 1 || row < 1 || column >= width - 1 || row >= height - 1) continue
    const at = row * width + column
    if (kinds[at] || kinds[at - 1] || kinds[at + 1] || kinds[at - width] || kinds[at + width]) continue
    sum += weight
    for (let channel = 0; channel < 3; channel++) {
      const across = (colors[(at + 1) * 4 + channel] ?? 0) - (colors[(at - 1) * 4 + channel] ?? 0)
      const along = (colors[(at + width) * 4 + channel] ?? 0) - (colors[(at - width) * 4 + channel] ?? 0)
      xx += weight * across * across
      xy += weight * across * along
      yy += weight * along * along
    }
  }
  const apart = Math.hypot(xx - yy, 2 * xy)
  const angle = Math.atan2(2 * xy, xx - yy) / 2
  return {
    across: [Math.cos(angle), Math.sin(angle)] as const,
    strength: sum > 0 ? apart / sum : 0,
    clarity: apart / (xx + yy + grain * sum + 1e-6),
  }
}

/**
 * What is missing, with the lines that reach its edge drawn on through it, from the edge inwards. It has no grain. For each
 * pixel it says how sure it is that a line runs there, up to 255.
 */
export function continueLines(level: Level, places: Uint32Array, depths: Uint8Array) {
  const { width, height } = level
  const colors = level.colors.slice()
  const kinds = level.kinds.slice()
  const sure = new Uint8Array(kinds.length).fill(255)
  for (const at of places.toSorted((one, other) => (depths[one] ?? 0) - (depths[other] ?? 0))) {
    const x = at % width
    const y = (at - x) / width
    const { across, strength, clarity } = linesAround({ ...level, colors }, kinds, x, y)
    const stripe = -((1 + narrow * Math.exp(-strongLine / (strength + 1e-6))) ** 2) / (2 * takenFrom ** 2)
    let [r, g, b, trust, sum] = [0, 0, 0, 0, 0]
    for (const { aside, down, length } of taken) {
      const [column, row] = [x + aside, y + down]
      if (column < 0 || row < 0 || column >= width || row >= height) continue
      const other = row * width + column
      if (kinds[other] !== stays) continue
      const weight = Math.exp(stripe * (across[0] * aside + across[1] * down) ** 2) / length + 1e-9
      r += weight * (colors[other * 4] ?? 0)
      g += weight * (colors[other * 4 + 1] ?? 0)
      b += weight * (colors[other * 4 + 2] ?? 0)
      trust += weight * (sure[other] ?? 0)
      sum += weight
    }
    sure[at] = sum > 0 ? Math.min(trust / sum, (510 * Math.max(0, clarity - leastLine)) / (1 - leastLine)) : 0
    if (sum > 0) colors.set([r / sum, g / sum, b / sum, 255], at * 4)
    kinds[at] = sum > 0 ? stays : clear
  }
  return { colors, sure }
}

/** Draws these lines into what is there: all of it, or only where lines surely run. */
export function drawLines(level: Level, places: Uint32Array, depths: Uint8Array, isAll: boolean): void {
  const { colors, sure } = continueLines(level, places, depths)
  for (const at of places) {
    if (level.kinds[at] !== missing) continue
    const share = isAll ? 1 : (sure[at] ?? 0) / 255
    for (let into = at * 4; into < at * 4 + 3; into++)
      level.colors[into] = (level.colors[into] ?? 0) * (1 - share) + (colors[into] ?? 0) * share
  }
}
