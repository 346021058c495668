import type { Json } from '~/packages/db/database.types'
import { readColor } from './readColor'
import { jsonObject } from '~/packages/db/jsonObject'

/** Position and opacity are percents; without an opacity nothing shines through. */
export type GradientStop = { color: string; position: number; opacity?: number }

/** Whole percents. */
export type CmykValue = { c: number; m: number; y: number; k: number }

export type BrandColor = {
  id: string
  name: string
  type: 'solid' | 'gradient'
  /** Of a gradient: the one colour that stands for it. */
  hex: string
  usage?: string
  gradientType?: 'linear' | 'radial'
  angle?: number
  stops?: GradientStop[]
  /** How it is printed, where that is not worked out from the hex value. */
  cmyk?: CmykValue
}

export type BrandFont = { id: string; family: string; weights: number[]; source: string; label: string }

/** One requested change to a kit, for the colours or fonts of a name, or for the one with an id. */
export type BrandKitEditAction = {
  action: 'add_color' | 'remove_color' | 'update_color' | 'add_font' | 'remove_font' | 'update_font'
  targetName?: string
  /** The colour or font meant, or the id that a new one gets: names may be given twice. */
  targetId?: string
  colorName?: string
  colorType?: 'solid' | 'gradient'
  hexValue?: string
  /** Null takes it away, as with the role of a font. */
  usage?: string | null
  gradientType?: 'linear' | 'radial'
  gradientAngle?: number
  gradientStops?: GradientStop[]
  /** Null takes the print value away. */
  cmyk?: CmykValue | null
  fontFamily?: string
  fontRole?: string | null
}

const listIn = (stored: Json | undefined): Json[] => (Array.isArray(stored) ? stored : [])
const textIn = (value: Json | undefined): string | undefined =>
  typeof value === 'string' && value !== '' ? value : undefined
const numberIn = (value: Json | undefined): number | undefined => (typeof value === 'number' ? value : undefined)

/** What was stored before colours and fonts had ids is known by its place. The first change stores that as its id. */
const placeId = (index: number) => `at-${index}`

function cmykIn(stored: Json | undefined): CmykValue | undefined {
  const { c, m, y, k } = jsonObject(stored)
  const parts = [c, m, y, k].map(numberIn)
  const [cyan = 0, magenta = 0, yellow = 0, key = 0] = parts
  return parts.some((part) => part !== undefined) ? { c: cyan, m: magenta, y: yellow, k: key } : undefined
}

function stopsIn(stored: Json | undefined): GradientStop[] | undefined {
  if (!Array.isArray(stored)) return undefined
  return stored.flatMap((stop) => {
    const { color, position, opacity } = jsonObject(stop)
    const hex = textIn(color)
    return hex ? [{ color: hex, position: numberIn(position) ?? 0, opacity: numberIn(opacity) ?? 100 }] : []
  })
}

/** The colours of a kit or a palette, also of those that hold them in an object with palettes. */
export function brandColorsOf(stored: Json | undefined): BrandColor[] {
  const { colors, palettes } = jsonObject(stored)
  const all = Array.isArray(stored)
    ? stored
    : [...listIn(colors), ...listIn(palettes).flatMap((palette) => listIn(jsonObject(palette).colors))]
  return all.flatMap((entry, index): BrandColor[] => {
    const color = typeof entry === 'string' ? { hex: entry } : jsonObject(entry)
    const stops = stopsIn(color.stops)
    const isGradient = color.type === 'gradient'
    const written = [color.hex, color.value, color.color].map(textIn).find(Boolean) ?? (isGradient && stops?.[0]?.color)
    const hex = written && readColor(written)?.slice(0, 7)
    if (!hex) return []
    return [
      {
        // What other pages keep in a colour stays.
        ...color,
        id: textIn(color.id) ?? placeId(index),
        name: textIn(color.name) ?? `Color ${index + 1}`,
        type: isGradient ? 'gradient' : 'solid',
        hex,
        usage: textIn(color.usage) ?? textIn(color.role),
        gradientType: isGradient ? (color.gradientType === 'radial' ? 'radial' : 'linear') : undefined,
        angle: numberIn(color.angle),
        stops,
        cmyk: cmykIn(color.cmyk),
      },
    ]
  })
}

const plainWeights = [400, 700]

export const brandFontsOf = (stored: Json | undefined): BrandFont[] =>
  listIn(stored).flatMap((entry, index): BrandFont[] => {
    const font = typeof entry === 'string' ? { family: entry } : jsonObject(entry)
    const family = textIn(font.family)
    if (!family) return []
    const weights = [...listIn(font.weights), font.weight].map(Number).filter((weight) => weight > 0)
    return [
      {
        ...font,
        id: textIn(font.id) ?? placeId(index),
        family,
        weights: weights.length > 0 ? weights : plainWeights,
        source: textIn(font.source) ?? 'google',
        label: textIn(font.label) ?? textIn(font.usage) ?? textIn(font.name) ?? '',
      },
    ]
  })

type Named = { id: string; names: (string | undefined)[] }

/** Whether an action means this colour or font: the one of its id, else all that are called or used so. */
function isMeant({ targetId, targetName }: BrandKitEditAction, newName: string | undefined, { id, names }: Named) {
  if (targetId) return id === targetId
  const key = (targetName || newName)?.toLowerCase()
  return Boolean(key) && names.some((name) => name?.toLowerCase() === key)
}

const colorNames = ({ id, name, usage }: BrandColor): Named => ({ id, names: [name, usage] })
const fontNames = ({ id, family, label }: BrandFont): Named => ({ id, names: [family, label] })

function changedColor(color: BrandColor, action: BrandKitEditAction): BrandColor {
  const { colorName, hexValue, colorType, usage, gradientType, gradientStops, gradientAngle, cmyk } = action
  return {
    ...color,
    ...(colorName && { name: colorName }),
    ...(hexValue && { hex: hexValue }),
    ...(colorType && { type: colorType }),
    ...((usage || usage === null) && { usage: usage ?? undefined }),
    ...(gradientType && { gradientType }),
    ...(gradientStops && { stops: gradientStops }),
    ...(gradientAngle !== undefined && { angle: gradientAngle }),
    ...(cmyk !== undefined && { cmyk: cmyk ?? undefined }),
  }
}

/** The colours after some changes, one after the other. */
export function applyBrandColorEdits(colors: BrandColor[], actions: BrandKitEditAction[]): BrandColor[] {
  return actions.reduce((list, action) => {
    const isTarget = (color: BrandColor) => isMeant(action, action.colorName, colorNames(color))
    if (action.action === 'remove_color') return list.filter((color) => !isTarget(color))
    if (action.action === 'update_color') {
      return list.map((color) => (isTarget(color) ? changedColor(color, action) : color))
    }
    // Sent twice it is still one colour.
    if (action.action !== 'add_color' || list.some(({ id }) => id === action.targetId)) return list
    const added: BrandColor = {
      id: action.targetId ?? crypto.randomUUID(),
      name: action.colorName ?? 'New Color',
      type: action.colorType ?? 'solid',
      hex: action.hexValue ?? '#000000',
      usage: action.usage ?? undefined,
      gradientType: action.gradientType,
      angle: action.gradientAngle,
      stops: action.gradientStops,
      cmyk: action.cmyk ?? undefined,
    }
    return [...list, added]
  }, colors)
}

/** The same for fonts. */
export function applyBrandFontEdits(fonts: BrandFont[], actions: BrandKitEditAction[]): BrandFont[] {
  return actions.reduce((list, action) => {
    const { fontFamily, fontRole, targetId } = action
    const isTarget = (font: BrandFont) => isMeant(action, fontFamily, fontNames(font))
    if (action.action === 'remove_font') return list.filter((font) => !isTarget(font))
    if (action.action === 'update_font') {
      return list.map((font) =>
        isTarget(font)
          ? {
              ...font,
              ...(fontFamily && { family: fontFamily }),
              ...((fontRole || fontRole === null) && { label: fontRole ?? '' }),
            }
          : font,
      )
    }
    if (action.action !== 'add_font' || list.some(({ id }) => id === targetId)) return list
    const added: BrandFont = {
      id: targetId ?? crypto.randomUUID(),
      family: fontFamily ?? 'Inter',
      weights: plainWeights,
      source: 'google',
      label: fontRole ?? 'Body',
    }
    return [...list, added]
  }, fonts)
}

function stopText({ color, position, opacity = 100 }: GradientStop): string {
  if (opacity >= 100) return `${color} ${position}%`
  const parts = [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16))
  return `rgba(${parts.join(',')},${(opacity / 100).toFixed(2)}) ${position}%`
}

/** A gradient as a CSS background. */
export function gradientCss({ type, stops = [], gradientType, angle }: Partial<BrandColor>): string {
  if (type !== 'gradient' || stops.length === 0) return '#cccccc'
  const texts = stops.toSorted((one, other) => one.position - other.position).map(stopText)
  return gradientType === 'radial'
    ? `radial-gradient(circle, ${texts.join(', ')})`
    : `linear-gradient(${angle || 90}deg, ${texts.join(', ')})`
}

/** Hex and whole percents: how a colour is printed where nobody said otherwise. */
export function cmykOfHex(hex: string): CmykValue {
  const parts = [1, 3, 5].map((start) => Number.parseInt(hex.slice(start, start + 2), 16))
  const most = Math.max(...parts)
  const [c = 0, m = 0, y = 0] = parts.map((part) => (most === 0 ? 0 : Math.round((100 * (most - part)) / most)))
  return { c, m, y, k: Math.round((100 * (255 - most)) / 255) }
}

/** The text styles that a kit can have, the largest first. */
export const textStyleKeys = ['h1', 'h2', 'h3', 'subtitle', 'body', 'caption'] as const
export type TextStyleKey = (typeof textStyleKeys)[number]

/** The text styles of a kit after some were changed; null takes one away. All others stay. */
export function withTextStyles(stored: Json | undefined, changes: { [key: string]: Json }): { [key: string]: Json } {
  const kept = Object.entries({ ...jsonObject(stored), ...changes }).flatMap(([key, style]) =>
    style === null || style === undefined ? [] : [[key, style] as const],
  )
  return Object.fromEntries(kept)
}
