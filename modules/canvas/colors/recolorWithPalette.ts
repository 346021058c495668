import { seededRandom } from '~/packages/core/seededRandom'
import { colorDistance } from '~/shared/drawing/paint/oklab'

export function seededShuffle<Item>(items: Item[], random: () => number): Item[] {
  const mixed = [...items]
  for (let at = mixed.length - 1; at > 0; at--) {
    const other = Math.floor(random() * (at + 1))
    const [one, two] = [mixed[at]!, mixed[other]!]
    mixed[at] = two
    mixed[other] = one
  }
  return mixed
}

const spread = 2_654_435_761
/** Whoever asks for another spread takes colours for equally near that are so roughly. */
const rough = 0.2

/**
 * Which colour of a palette each colour of a design becomes: the nearest that no more important one has taken, and once all
 * are taken the nearest. Another seed decides otherwise where two are as near.
 */
export function recolorWithPalette(colors: string[], palette: string[], seed = 1): Record<string, string> {
  const upper = palette.map((color) => color.toUpperCase())
  const offered = seededShuffle(upper, seededRandom(Math.imul(seed, spread)))
  const free = new Set(offered)
  const distance = (one: string, other: string) =>
    seed === 1 ? colorDistance(one, other) : Math.round(colorDistance(one, other) / rough)
  const next = new Map<string, string>()
  if (offered.length === 0) return {}
  for (const color of colors) {
    const among = free.size > 0 ? offered.filter((one) => free.has(one)) : offered
    const nearest = among.reduce((best, one) => (distance(color, one) < distance(color, best) ? one : best))
    free.delete(nearest)
    next.set(color, nearest)
  }
  return Object.fromEntries(next)
}
