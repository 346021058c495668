import { readColor } from '~/packages/core/brand/readColor'
import { seededRandom } from '~/packages/core/seededRandom'
import { contrastOf, ensureContrast, hslOf, hslToHex, readableOn } from '~/packages/core/brand/brandTheme'

export type Palette = { name: string; colors: string[] }
/** What a colour is used for. Strong grounds, such as those of buttons, count as "other". */
export type ColorUse = 'text' | 'background' | 'other'
export type UsedColor = { hex: string; context: ColorUse; count: number }

/** The colours in a palette, whichever way it holds them. */
export function normalizePaletteColors(palette: unknown): string[] {
  if (Array.isArray(palette))
    return palette.flatMap((color: unknown) => {
      const {
        hex,
        value,
        color: own,
      } = (typeof color === 'object' && color ? color : { hex: color }) as {
        [field: string]: unknown
      }
      const found = [hex, value, own].find(Boolean)
      return typeof found === 'string' ? [found] : []
    })
  if (typeof palette !== 'object' || palette === null) return []
  return 'colors' in palette && Array.isArray(palette.colors)
    ? normalizePaletteColors(palette.colors)
    : Object.values(palette).filter((color): color is string => typeof color === 'string' && color !== '')
}

const harmonies = [
  { label: 'Analogous', turns: [0, 0, 30, -30, 15] },
  { label: 'Complementary', turns: [0, 0, 180, 0, 180] },
  { label: 'Triadic', turns: [0, 0, 120, 240, 0] },
  { label: 'Split Complementary', turns: [0, 0, 150, 210, 0] },
]
const lightness = [92, 18, 45, 55, 65]
const saturations = [
  [30, 20],
  [40, 25],
  [60, 30],
  [55, 30],
  [50, 30],
] as const

/** Five colours that go together: a light ground, dark letters and three between them. */
export function generateHarmonyPalette(seed: number): Palette {
  const random = seededRandom(seed)
  const hue = Math.floor(random() * 360)
  const harmony = harmonies[Math.floor(random() * harmonies.length)] ?? harmonies[0]!
  const colors = saturations.map(([least, more], index) => {
    const saturation = least + Math.floor(random() * more)
    return hslToHex((hue + harmony.turns[index]! + 360) % 360, saturation, lightness[index]!)
  })
  return { name: `${harmony.label} #${seed}`, colors }
}

function shuffled<Value>(values: Value[], seed: number): Value[] {
  const random = seededRandom(seed)
  const left = [...values]
  return values.map(() => left.splice(Math.floor(random() * left.length), 1)[0]!)
}

/** How far two colours lie apart: first by lightness, then by hue and strength. */
function distance(one: string, other: string): number {
  const [a, b] = [hslOf(one), hslOf(other)]
  const point = ({ hue, saturation, lightness: light }: typeof a) => {
    const reach = (saturation * (50 - Math.abs(light - 50))) / 100
    return [reach * Math.cos((hue * Math.PI) / 180), reach * Math.sin((hue * Math.PI) / 180), light]
  }
  const [from, to] = [point(a), point(b)]
  return Math.hypot(...from.map((value, index) => value - to[index]!))
}

/** Gives each colour the nearest one of a palette, and none twice before all are used. */
export function assignPaletteColors(sources: string[], targets: string[], seed = 1): Map<string, string> {
  const offered = shuffled(targets, Math.imul(seed, 2654435761))
  const left = new Set(offered)
  const nearest = (source: string, among: string[]) =>
    among.toSorted((one, other) => distance(source, one) - distance(source, other))[0]
  return new Map(
    sources.flatMap((source) => {
      const found = nearest(source, left.size > 0 ? [...left] : offered)
      if (found === undefined) return []
      left.delete(found)
      return [[source, found] as const]
    }),
  )
}

export type RecolorMap = Record<ColorUse, Map<string, string>>

const isLight = (color: string) => hslOf(color).lightness >= 60
/** White stays white, as paper and as letters on strong grounds. */
const isWhite = (color: string) => hslOf(color).lightness > 98

/** Which colour each one becomes, by what it is used for: white letters and a white ground go different ways. */
export function buildRecolorMap(used: UsedColor[], palette: string[], seed = 1): RecolorMap {
  const targets = [...new Set(palette.flatMap((color) => readColor(color)?.slice(0, 7) ?? []))]
  const [light, dark] = [targets.filter(isLight), targets.filter((color) => !isLight(color))]
  const of = (context: ColorUse) => [
    ...new Set(used.filter((one) => one.context === context && !isWhite(one.hex)).map(({ hex }) => hex)),
  ]
  return {
    background: assignPaletteColors(of('background'), light.length > 0 ? light : targets, seed),
    text: assignPaletteColors(of('text'), dark.length > 0 ? dark : targets, seed + 7),
    other: assignPaletteColors(of('other'), dark.length > 0 ? dark : targets, seed + 13),
  }
}

/** The same letters where they can be read on a ground, or others that can. */
export function readableText(color: string, ground: string): string {
  if (contrastOf(color, ground) >= 4.5) return color
  const moved = ensureContrast(color, ground)
  return contrastOf(moved, ground) >= 4.5 ? moved : readableOn(ground)
}

const colorText = /#[\da-f]{3,8}\b|rgba?\([^)]*\)/gi

/** The colour that a text names, with six digits. One that lets others through is none. */
export function toHexColor(text: string): string | undefined {
  const opaque = text.trim().replace(/^rgba\((.*),\s*1(?:\.0*)?\)$/i, 'rgb($1)')
  const color = readColor(opaque)
  return color && (color.length === 7 || color.endsWith('ff')) ? color.slice(0, 7) : undefined
}

/** Changes all colours in a value at once, so that two can change places. */
export const replaceColors = (value: string, colors: ReadonlyMap<string, string>): string =>
  value.replace(colorText, (found) => colors.get(toHexColor(found) ?? '') ?? found)

export const colorsIn = (value: string): string[] =>
  (value.match(colorText) ?? []).flatMap((found) => toHexColor(found) ?? [])

/** What a property of a style is for. */
export function contextOf(property: string, color: string): ColorUse {
  if (property === 'color') return 'text'
  return /^(background|bgcolor)/.test(property) && isLight(color) ? 'background' : 'other'
}
