import type { Rgb } from '~/modules/photos/model/photoLayer'

/** Red, green, blue and opacity of each pixel, from 0 to 255. Adjustments change colours in place, and never the opacity. */
type Pixels = Uint8ClampedArray

const byte = (value: number) => Math.max(0, Math.min(255, Math.floor(value + 0.5)))

/** What a curve makes of each brightness. It runs softly through its points, which may come in any order. */
export function buildCurveTable(points: [input: number, output: number][]): Uint8Array {
  const sorted = points.toSorted(([one], [other]) => one - other)
  if (sorted.length < 2) return Uint8Array.from({ length: 256 }, (_, input) => input)
  const at = (index: number) => sorted[Math.max(0, Math.min(sorted.length - 1, index))] ?? [0, 0]
  return Uint8Array.from({ length: 256 }, (_, input) => {
    const found = sorted.findIndex(
      ([from], index) => index < sorted.length - 1 && input >= from && input <= at(index + 1)[0],
    )
    const segment = found === -1 ? (input < at(0)[0] ? 0 : sorted.length - 2) : found
    const [[, before], [from, start], [to, end], [, after]] = [-1, 0, 1, 2].map((step) => at(segment + step)) as [
      ...[[number, number], [number, number], [number, number], [number, number]],
    ]
    const share = to === from ? 0 : Math.max(0, Math.min(1, (input - from) / (to - from)))
    // How steep it is at both ends of the segment. The first and the last point have a neighbour on one side only.
    const leaving = (end - before) / (segment === 0 ? 1 : 2)
    const arriving = (after - start) / (segment === sorted.length - 2 ? 1 : 2)
    const square = 3 * (end - start) - 2 * leaving - arriving
    const cubic = 2 * (start - end) + leaving + arriving
    return byte(start + share * (leaving + share * (square + share * cubic)))
  })
}

/** In degrees; greys have none, and give 0. */
function hueOf(red: number, green: number, blue: number): number {
  const most = Math.max(red, green, blue)
  const range = most - Math.min(red, green, blue)
  if (range === 0) return 0
  const sector =
    most === red ? (green - blue) / range : most === green ? 2 + (blue - red) / range : 4 + (red - green) / range
  return (sector * 60 + 360) % 360
}

/** How colourful, from 0 to 1. */
function saturationOf(red: number, green: number, blue: number): number {
  const most = Math.max(red, green, blue)
  return most === 0 ? 0 : (most - Math.min(red, green, blue)) / most
}

/** Black and white, with a weight in percent for each hue, between which it goes evenly. */
export function applyGreyscaleMix(
  pixels: Pixels,
  ...weights: [red: number, yellow: number, green: number, cyan: number, blue: number, magenta: number]
): void {
  for (let at = 0; at < pixels.length; at += 4) {
    const red = pixels[at] ?? 0
    const green = pixels[at + 1] ?? 0
    const blue = pixels[at + 2] ?? 0
    const sector = hueOf(red, green, blue) / 60
    const from = Math.floor(sector)
    const weight = (weights[from % 6] ?? 0) * (1 - sector + from) + (weights[(from + 1) % 6] ?? 0) * (sector - from)
    const least = Math.min(red, green, blue)
    const grey = byte(least + ((Math.max(red, green, blue) - least) * weight) / 100)
    pixels[at] = pixels[at + 1] = pixels[at + 2] = grey
  }
}

const lightOf = (red: number, green: number, blue: number) => 0.299 * red + 0.587 * green + 0.114 * blue

/** Tints a picture as a filter before the lens does. */
export function applyPhotoFilter(pixels: Pixels, filter: Rgb, density: number, keepsLuminosity: boolean): void {
  const share = density / 100
  for (let at = 0; at < pixels.length; at += 4) {
    const red = pixels[at] ?? 0
    const green = pixels[at + 1] ?? 0
    const blue = pixels[at + 2] ?? 0
    const newRed = byte(red + (filter[0] - red) * share)
    const newGreen = byte(green + (filter[1] - green) * share)
    const newBlue = byte(blue + (filter[2] - blue) * share)
    const light = lightOf(newRed, newGreen, newBlue)
    const factor = keepsLuminosity && light > 0 ? lightOf(red, green, blue) / light : 1
    pixels[at] = byte(newRed * factor)
    pixels[at + 1] = byte(newGreen * factor)
    pixels[at + 2] = byte(newBlue * factor)
  }
}

const hues = { reds: 0, yellows: 60, greens: 120, cyans: 180, blues: 240, magentas: 300 }
export const colorRanges = [
  ...(['reds', 'yellows', 'greens', 'cyans', 'blues', 'magentas'] as const),
  ...(['whites', 'neutrals', 'blacks'] as const),
]
export type ColorRange = (typeof colorRanges)[number]
export const isColorRange = (name: string): name is ColorRange => (colorRanges as string[]).includes(name)

function weightOf(range: ColorRange, red: number, green: number, blue: number): number {
  const saturation = saturationOf(red, green, blue)
  const light = lightOf(red, green, blue) / 255
  if (range === 'whites') return light > 0.8 ? 1 - saturation : 0
  if (range === 'blacks') return light < 0.2 ? 1 - saturation : 0
  if (range === 'neutrals') return (1 - saturation) * 0.5
  const away = Math.abs(hueOf(red, green, blue) - hues[range])
  return Math.max(0, saturation * (1 - Math.min(away, 360 - away) / 30))
}

/** Changes the inks of one range of colours, in percent. */
export function applySelectiveColor(
  pixels: Pixels,
  range: ColorRange,
  ...[cyan, magenta, yellow, black]: [cyan: number, magenta: number, yellow: number, black: number]
): void {
  for (let at = 0; at < pixels.length; at += 4) {
    const red = pixels[at] ?? 0
    const green = pixels[at + 1] ?? 0
    const blue = pixels[at + 2] ?? 0
    const weight = weightOf(range, red, green, blue)
    if (weight === 0) continue
    const light = 1 - (black / 100) * weight * 0.5
    pixels[at] = byte((red - cyan * 2.55 * weight) * light)
    pixels[at + 1] = byte((green - magenta * 2.55 * weight) * light)
    pixels[at + 2] = byte((blue - yellow * 2.55 * weight) * light)
  }
}

/** Around the middle of a range all of a change counts, then less and less. In degrees. */
const [wholeRange, endOfRange] = [15, 45]

/** Changes hue, saturation and lightness of one range of colours. */
export function applyHueRange(
  pixels: Pixels,
  range: keyof typeof hues,
  ...[hue, saturation, lightness]: [hue: number, saturation: number, lightness: number]
): void {
  const factor = saturation > 0 ? saturation / 50 : saturation / 100
  for (let at = 0; at < pixels.length; at += 4) {
    const red = pixels[at] ?? 0
    const green = pixels[at + 1] ?? 0
    const blue = pixels[at + 2] ?? 0
    const [most, least] = [Math.max(red, green, blue), Math.min(red, green, blue)]
    if (most === least) continue
    const own = hueOf(red, green, blue)
    const away = Math.abs(own - hues[range])
    const weight = Math.min(1, (endOfRange - Math.min(away, 360 - away)) / (endOfRange - wholeRange))
    if (weight <= 0) continue
    const light = (most + least) / 2
    const lighter = light + (((lightness > 0 ? 255 : 0) - light) * Math.abs(lightness) * weight) / 100
    const room = Math.min(lighter, 255 - lighter) / Math.max(1, Math.min(light, 255 - light))
    const reach = Math.min(
      lighter,
      255 - lighter,
      ((most - least) / 2) * (1 + factor * weight) * (lightness === 0 ? 1 : Math.min(1, room)),
    )
    const turned = own + hue * weight + 720
    // From -1 to 1: how much of a colour there is at that hue.
    const share = (offset: number) => {
      const sector = ((turned + offset) % 360) / 60
      return Math.max(-1, Math.min(1, 3 - 2 * Math.abs(sector > 3 ? 6 - sector : sector)))
    }
    pixels[at] = byte(lighter + reach * share(0))
    pixels[at + 1] = byte(lighter + reach * share(240))
    pixels[at + 2] = byte(lighter + reach * share(120))
  }
}

export const hueRanges = ['reds', 'yellows', 'greens', 'cyans', 'blues', 'magentas'] as const
export const isHueRange = (name: string): name is keyof typeof hues => Object.hasOwn(hues, name)
