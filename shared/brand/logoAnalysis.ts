import { readColor } from '~/packages/core/brand/readColor'
import { hslOf, hslOfParts, hslToHex } from '~/packages/core/brand/brandTheme'

/** What a logo stands on: nothing, where it lets the page shine through, or a colour of its own. */
export type LogoBackground = { transparentRatio: number; backgroundColor: string | null; backgroundUniformity: number }
export type BrandColorGuess = { primary: string; secondary: string }

type Pixels = ArrayLike<number>
type Color = [red: number, green: number, blue: number]

const hex = (parts: number[]) => `#${parts.map((part) => Math.round(part).toString(16).padStart(2, '0')).join('')}`
const colorAt = (pixels: Pixels, at: number): Color => [pixels[at] ?? 0, pixels[at + 1] ?? 0, pixels[at + 2] ?? 0]
const distance = (one: Color, other: Color) => Math.hypot(one[0] - other[0], one[1] - other[1], one[2] - other[2])

export const isPale = (color: string): boolean => hslOf(color).lightness > 80

const opaque = 128
/** Colours closer than this are one, where a picture was packed. */
const sameColor = 24

function* edgeOf(width: number, height: number): Generator<number> {
  const at = (x: number, y: number) => (y * width + x) * 4
  for (let x = 0; x < width; x++) yield* [at(x, 0), at(x, height - 1)]
  for (let y = 1; y < height - 1; y++) yield* [at(0, y), at(width - 1, y)]
}

/** Reads from its edge what a logo stands on. */
export function analyzeLogoBackground(pixels: Pixels, width: number, height: number): LogoBackground {
  const count = width * height
  let transparent = 0
  for (let at = 3; at < count * 4; at += 4) if ((pixels[at] ?? 0) < opaque) transparent++
  const edge = [...edgeOf(width, height)]
    .filter((at) => (pixels[at + 3] ?? 0) >= opaque)
    .map((at) => colorAt(pixels, at))
  const buckets = new Map<number, { sum: Color; count: number }>()
  for (const color of edge) {
    const [red, green, blue] = color.map((part) => Math.round(part / 16)) as Color
    // oxlint-disable-next-line no-bitwise
    const key = (red << 8) | (green << 4) | blue
    const { sum, count: before } = buckets.get(key) ?? { sum: [0, 0, 0], count: 0 }
    buckets.set(key, { sum: sum.map((part, index) => part + color[index]!) as Color, count: before + 1 })
  }
  const transparentRatio = count > 0 ? transparent / count : 0
  const [most] = [...buckets.values()].toSorted((one, other) => other.count - one.count)
  if (!most) return { transparentRatio, backgroundColor: null, backgroundUniformity: 0 }
  const ground = most.sum.map((part) => part / most.count) as Color
  const same = edge.filter((color) => distance(color, ground) <= sameColor)
  return { transparentRatio, backgroundColor: hex(ground), backgroundUniformity: same.length / edge.length }
}

/** Whether what is drawn is pale and lets its ground shine through. */
export function isPaleSign(pixels: Pixels): boolean {
  const drawn = { count: 0, pale: 0 }
  for (let at = 0; at < pixels.length; at += 4) {
    if ((pixels[at + 3] ?? 0) < opaque) continue
    drawn.count++
    if (isPale(hex(colorAt(pixels, at)))) drawn.pale++
  }
  return drawn.count < (pixels.length / 4) * 0.95 && drawn.pale > drawn.count / 2
}

/** A companion for a colour that stands alone: beside it on the wheel, and clearly lighter or darker. */
function secondaryOf([red, green, blue]: Color): string {
  const { hue, saturation, lightness } = hslOfParts(red / 255, green / 255, blue / 255)
  return hslToHex(hue + 30, saturation * 0.7, lightness < 50 ? lightness + 28 : lightness - 28)
}

const guess = (primary: Color, secondary = secondaryOf(primary)): BrandColorGuess => ({
  primary: hex(primary),
  secondary,
})

/** Pixels of nearly one colour. */
type Shade = { sum: Color; count: number }
type Hue = { count: number; shades: Map<string, Shade> }

/** Whether a colour lies between two others, as where letters meet their ground. */
function isBetween(color: Color, one: Color, other: Color): boolean {
  const along = (place: Color) => place.reduce((sum, part, at) => sum + (part - one[at]!) * (other[at]! - one[at]!), 0)
  const share = along(color) / (along(other) || 1)
  return distance(color, one.map((part, at) => part + share * (other[at]! - part)) as Color) < 32
}

/** From here on nobody takes two colours for one. */
const clearlyOther = 70

/** The colours that make a logo what it is: white, greys, what shines through and its ground do not count. */
export function dominantColors(pixels: Pixels, excludeColor?: string): BrandColorGuess | null {
  const digits = readColor(excludeColor ?? '')
  const excluded = digits && ([1, 3, 5].map((start) => Number.parseInt(digits.slice(start, start + 2), 16)) as Color)
  const hues = new Map<number, Hue>()
  const dark = { sum: [0, 0, 0] as Color, count: 0 }
  for (let at = 0; at < pixels.length; at += 4) {
    const color = colorAt(pixels, at)
    if ((pixels[at + 3] ?? 0) < 200 || (excluded && distance(color, excluded) <= sameColor)) continue
    const [red, green, blue] = color
    const { hue, saturation, lightness } = hslOfParts(red / 255, green / 255, blue / 255)
    if (lightness <= 80) {
      dark.count++
      dark.sum = [dark.sum[0] + red, dark.sum[1] + green, dark.sum[2] + blue]
    }
    if (saturation < 18 || lightness < 10 || lightness > 92) continue
    const bucket = Math.floor(hue / 30)
    const found = hues.get(bucket) ?? { count: 0, shades: new Map<string, Shade>() }
    hues.set(bucket, { ...found, count: found.count + 1 })
    const key = color.map((part) => Math.round(part / 16)).join()
    const shade = found.shades.get(key) ?? { sum: [0, 0, 0], count: 0 }
    const sum = shade.sum.map((part, index) => part + color[index]!) as Color
    found.shades.set(key, { sum, count: shade.count + 1 })
  }
  if (hues.size === 0) {
    return dark.count > 0 ? guess(dark.sum.map((part) => Math.round(part / dark.count)) as Color) : null
  }
  const ranked = [...hues.values()].map(({ count, shades }) => {
    // What most of its pixels have: the strongest one is often a blend at an edge.
    const [{ sum, count: most }] = [...shades.values()].toSorted((one, other) => other.count - one.count) as [Shade]
    const color = sum.map((part) => part / most) as Color
    const [red, green, blue] = color.map((part) => part / 255) as Color
    const { saturation, lightness } = hslOfParts(red, green, blue)
    return {
      color,
      count,
      isEven: most > count / 2,
      weight: saturation * (1 - Math.abs(lightness - 50) / 60) * Math.log10(count + 10),
    }
  })
  ranked.sort((one, other) => other.weight - one.weight)
  const [first] = ranked as [(typeof ranked)[0]]
  const ground: Color = excluded || [255, 255, 255]
  const second = ranked.find(
    ({ color, count, isEven }) =>
      distance(color, first.color) > clearlyOther &&
      count > first.count / 20 &&
      // Edges of letters have many shades, a pale colour of the logo has one.
      (isEven || !isBetween(color, first.color, ground)),
  )
  return guess(first.color, second && hex(second.color))
}
