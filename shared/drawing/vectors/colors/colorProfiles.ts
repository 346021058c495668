import { coatedPaper } from './coatedPaper'
import type { Cmyk, RgbColor } from './colorValue'

type Light = [red: number, green: number, blue: number]

/** How inks look on a screen. */
type ColorProfile = { id: string; name: string; convert: (inks: Cmyk) => RgbColor }

/**
 * Measured colours: so many samples of each ink, evenly from none to all of it, with three bytes for each mixture. Black
 * changes first, then yellow, magenta and cyan.
 */
export type ColorTable = { gridSize: number; bytes: Uint8Array }

const toBytes = (base64: string) => Uint8Array.from(atob(base64), (sign) => sign.charCodeAt(0))

const tables = new Map<string, ColorTable>([['coated', { gridSize: 5, bytes: toBytes(coatedPaper) }]])

/** From then on the profile shows what was measured. */
export const setColorTable = (profileId: string, table: ColorTable): unknown => tables.set(profileId, table)

const toByte = (value: number) => Math.round(Math.max(0, Math.min(1, value)) * 255)
const toColor = ([red, green, blue]: Light): RgbColor => {
  return { type: 'rgb', r: toByte(red), g: toByte(green), b: toByte(blue) }
}

/** The colour of a table, between its samples as far as the inks lie between them. */
export function cmykLookupToRgb(profileId: string, { c, m, y, k }: Cmyk): RgbColor | null {
  const table = tables.get(profileId)
  if (!table) return null
  const { gridSize, bytes } = table
  const places = [c, m, y, k].map((ink) => {
    const place = (Math.max(0, Math.min(100, ink)) / 100) * (gridSize - 1)
    const index = Math.min(Math.floor(place), gridSize - 2)
    return { index, share: place - index }
  })
  const sum: Light = [0, 0, 0]
  const add = (inks: typeof places, before: number, weight: number): void => {
    const [ink, ...others] = inks
    if (!weight) return
    if (!ink) {
      for (const part of [0, 1, 2] as const) sum[part] += (bytes[before * 3 + part] ?? 0) * weight
      return
    }
    add(others, before * gridSize + ink.index, weight * (1 - ink.share))
    add(others, before * gridSize + ink.index + 1, weight * ink.share)
  }
  add(places, 0, 1)
  return { type: 'rgb', r: Math.round(sum[0]), g: Math.round(sum[1]), b: Math.round(sum[2]) }
}

const lightnessOf = ([red, green, blue]: Light) => 0.2126 * red + 0.7152 * green + 0.0722 * blue
const each = (light: Light, change: (part: number) => number): Light => {
  const [red, green, blue] = light
  return [change(red), change(green), change(blue)]
}

/** Moves colours away from grey. */
function saturated(light: Light, reach: (lightness: number) => number): Light {
  const lightness = lightnessOf(light)
  return each(light, (part) => lightness + (part - lightness) * reach(lightness))
}

const steeper = (part: number) => (part <= 0.5 ? 2 * part ** 2 : 1 - 2 * (1 - part) ** 2)

const natural = ([red, green, blue]: Light) =>
  saturated([red ** 0.97, green ** 0.97, blue ** 0.99], (lightness) => 1 + (1 - lightness) * 0.05)

/** How colours look where nothing was measured, from paper that takes away exactly what the inks say. */
const formulas: [id: string, name: string, change: (light: Light) => Light][] = [
  ['coated', 'Coated paper', natural],
  ['natural', 'Natural', natural],
  ['warm', 'Warm', ([red, green, blue]) => [red ** 0.95 * 1.02, green ** 0.98, blue ** 1.02 * 0.98]],
  ['cool', 'Cool', ([red, green, blue]) => [red * 0.99, green ** 0.98, blue ** 0.96 * 1.02]],
  ['clear', 'Clear', (light) => each(light, (part) => 0.5 + (part - 0.5) * 1.03)],
  [
    'vivid',
    'Vivid',
    (light) => {
      const mix = 0.3 + (Math.max(...light) - Math.min(...light)) * 0.4
      return saturated(
        each(light, (part) => part * (1 - mix) + steeper(part) * mix),
        () => 1.08,
      )
    },
  ],
]

export const colorProfiles: ColorProfile[] = formulas.map(([id, name, change]) => ({
  id,
  name,
  convert: (inks) => {
    const measured = cmykLookupToRgb(id, inks)
    if (measured) return measured
    const part = (ink: number) => (1 - Math.min(ink, 100) / 100) * (1 - Math.min(inks.k, 100) / 100)
    return toColor(change([part(inks.c), part(inks.m), part(inks.y)]))
  },
}))

let current = colorProfiles[0]

export const currentColorProfile = (): string => current?.id ?? ''

export function setColorProfile(profileId: string): void {
  current = colorProfiles.find(({ id }) => id === profileId) ?? current
}

/** Inks as the screen shows them now. */
export const cmykToRgb = (inks: Cmyk): RgbColor => current?.convert(inks) ?? toColor([0, 0, 0])
