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

/** Hue in degrees, and how colourful from 0 to 1. */
function hueOf(red: number, green: number, blue: number): { hue: number; saturation: number } {
  const [most, least] = [Math.max(red, green, blue), Math.min(red, green, blue)]
  const range = most - least
  if (range === 0) return { hue: 0, saturation: 0 }
  const sector =
    most === red ? (green - blue) / range : most === green ? 2 + (blue - red) / range : 4 + (red - green) / range
  return { hue: (sector * 60 + 360) % 360, saturation: range / most }
}

/** Black and white, with a weight in percent for each hue, between which it goes evenly. */
export function applyGreyscaleMix(
  pixels: Pixels,
  ...weights: [red: number, yellow: number, green: number, cyan: number, blue: number, magenta: number]
): void {
  for (let at = 0; at < pixels.length; at += 4) {
    const [red = 0, green = 0, blue = 0] = pixels.subarray(at, at + 3)
    const sector = hueOf(red, green, blue).hue / 60
    const from = Math.floor(sector)
    const weight = (weights[from % 6] ?? 0) * (1 - sector + from) + (weights[(from + 1) % 6] ?? 0) * (sector - from)
    const least = Math.min(red, green, blue)
    const grey = byte(least + ((Math.max(red, green, blue) - least) * weight) / 100)
    pixels.fill(grey, at, at + 3)
  }
}

const lightOf = (red: number, green: number, blue: number) => 0.299 * red + 0.587 * green + 0.114 * blue

/** Tints a picture as a filter before the lens does. */
export function applyPhotoFilter(pixels: Pixels, filter: Rgb, density: number, keepsLuminosity: boolean): void {
  const share = density / 100
  for (let at = 0; at < pixels.length; at += 4) {
    const [red = 0, green = 0, blue = 0] = pixels.subarray(at, at + 3)
    const tinted = [red, green, blue].map((value, channel) => byte(value + ((filter[channel] ?? 0) - value) * share))
    const [newRed = 0, newGreen = 0, newBlue = 0] = tinted
    const light = lightOf(newRed, newGreen, newBlue)
    const factor = keepsLuminosity && light > 0 ? lightOf(red, green, blue) / light : 1
    for (let channel = 0; channel < 3; channel++) pixels[at + channel] = byte((tinted[channel] ?? 0) * factor)
  }
}

const hues = { reds: 0, yellows: 60, greens: 120, cyans: 180, blues: 240, magentas: 300 }
export type ColorRange = keyof typeof hues | 'whites' | 'neutrals' | 'blacks'

function weightOf(range: ColorRange, red: number, green: number, blue: number): number {
  const { hue, saturation } = hueOf(red, green, blue)
  const light = lightOf(red, green, blue) / 255
  if (range === 'whites') return light > 0.8 ? 1 - saturation : 0
  if (range === 'blacks') return light < 0.2 ? 1 - saturation : 0
  if (range === 'neutrals') return (1 - saturation) * 0.5
  const away = Math.abs(hue - hues[range])
  return Math.max(0, saturation * (1 - Math.min(away, 360 - away) / 30))
}

/** Changes the inks of one range of colours, in percent. */
export function applySelectiveColor(
  pixels: Pixels,
  range: ColorRange,
  ...[cyan, magenta, yellow, black]: [cyan: number, magenta: number, yellow: number, black: number]
): void {
  const inks = [cyan, magenta, yellow]
  for (let at = 0; at < pixels.length; at += 4) {
    const [red = 0, green = 0, blue = 0] = pixels.subarray(at, at + 3)
    const weight = weightOf(range, red, green, blue)
    if (weight === 0) continue
    for (let channel = 0; channel < 3; channel++) {
      const inked = (pixels[at + channel] ?? 0) - ((inks[channel] ?? 0) / 100) * weight * 255
      pixels[at + channel] = byte(inked * (1 - (black / 100) * weight * 0.5))
    }
  }
}
