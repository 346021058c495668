import type { Json } from '~/packages/db/database.types'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import { ensureContrast } from '~/packages/core/brand/brandTheme'
import { readColor } from '~/packages/core/brand/readColor'
import { setLooks, type SetId } from './setStyles'
import { defaultSetId, findTemplateSet } from './templateSets'
import { fontFamiliesOf, fontImport, fontStack } from '~/packages/core/documents/webFonts'

/** How a workspace, or a brand kit in its place, looks on documents. It may keep further values. */
export type WorkspaceBranding = JsonObject

export type ResolvedBrandStyle = {
  styleId: SetId
  colors: { primary: string; secondary: string; accent: string; text: string; muted: string }
  fonts: { body: string; heading: string }
  logo: { url: string; light: string; dark: string }
  images: { background: string; pattern: string; hero: string }
  radius: string
  cardStyle: 'bordered' | 'elevated' | 'flat'
}

type Preset = Pick<ResolvedBrandStyle, 'colors' | 'fonts' | 'radius' | 'cardStyle'>

export const documentStylePresets = Object.fromEntries(
  Object.entries(setLooks).map(([id, { primary, secondary, accent, ink, muted, body, heading, radius }]) => [
    id,
    {
      colors: { primary, secondary, accent, text: ink, muted },
      fonts: { body, heading },
      radius,
      cardStyle: findTemplateSet(id)?.style.cardStyle ?? 'flat',
    },
  ]),
) as Record<SetId, Preset>

const isSetId = (id: string): id is SetId => Object.hasOwn(setLooks, id)

const textOf = (value: Json | undefined) => (typeof value === 'string' ? value.trim() : '')
const firstText = (...values: (Json | undefined)[]) => values.map(textOf).find(Boolean) ?? ''
/** The first that is a colour: anything else would break out of the style sheet. */
const firstColor = (...values: (Json | undefined)[]) =>
  values.map((value) => readColor(textOf(value))?.slice(0, 7)).find(Boolean) ?? '#000000'
const firstFont = (...values: (Json | undefined)[]) =>
  values.map(textOf).find((name) => name && fontFamiliesOf(name)) ?? ''

export function resolveBrandStyle(branding: WorkspaceBranding | null, wantedId = defaultSetId): ResolvedBrandStyle {
  const styleId = isSetId(wantedId) ? wantedId : defaultSetId
  const { colors, fonts, radius, cardStyle } = documentStylePresets[styleId]
  const brand = branding ?? {}
  const [ownFonts, images] = [jsonObject(brand.fonts), jsonObject(brand.images)]
  const url = textOf(brand.logo_url)
  return {
    styleId,
    colors: {
      primary: firstColor(brand.primary_color, colors.primary),
      secondary: firstColor(brand.secondary_color, colors.secondary),
      accent: firstColor(brand.accent_color, brand.primary_color, colors.accent),
      text: colors.text,
      muted: colors.muted,
    },
    fonts: {
      body: firstFont(ownFonts.body, brand.font_family, fonts.body),
      heading: firstFont(ownFonts.heading, brand.heading_font, brand.font_family, fonts.heading),
    },
    logo: { url, light: url, dark: firstText(brand.logo_dark_url, url) },
    images: { background: textOf(images.background), pattern: textOf(images.pattern), hero: textOf(images.hero) },
    radius,
    cardStyle,
  }
}

function mixedWithWhite(color: string, white: number): string {
  const parts = [1, 3, 5].map((start) => {
    const part = Number.parseInt(color.slice(start, start + 2), 16)
    return Math.round(part + (255 - part) * white)
      .toString(16)
      .padStart(2, '0')
  })
  return `#${parts.join('')}`
}

/** The brand as custom properties, which the style sheets of the sets read. */
export function buildBrandStyleBlock({ styleId, colors, fonts, radius }: ResolvedBrandStyle): string {
  const { page } = setLooks[styleId]
  const [body, heading] = [fontFamiliesOf(fonts.body) ?? [], fontFamiliesOf(fonts.heading) ?? []]
  const families = [...new Set([heading[0], body[0]])].filter((name) => name !== undefined)
  const properties = {
    // Names, heads and sums are written in it, or in white on it.
    primary: ensureContrast(colors.primary, page),
    // Sums stand on it, large and white.
    secondary: ensureContrast(colors.secondary, '#ffffff', 3),
    accent: ensureContrast(colors.accent, page, styleId === 'slate' ? 4.5 : 3),
    text: colors.text,
    muted: colors.muted,
    surface: mixedWithWhite(colors.primary, 0.93),
    panel: mixedWithWhite(colors.primary, 0.88),
    line: mixedWithWhite(colors.primary, 0.76),
    'font-body': fontStack(body),
    'font-heading': fontStack(heading),
    radius,
  }
  const declarations = Object.entries(properties).map(([name, value]) => `--brand-${name}:${value};`)
  return `<style>${fontImport(families)}.zorvex-doc{${declarations.join('')}}</style>`
}

export type PaletteColor = { hex?: string | null; role?: string | null; type?: string | null; gradient?: Json }

const roles = ['primary', 'secondary', 'accent'] as const

/** The brand colours of a palette: by their roles, and the others in their order where a role is free. */
export function paletteToBrandColors(
  palette: PaletteColor[],
): Partial<Record<`${(typeof roles)[number]}_color`, string>> {
  const solid = palette.flatMap((one) => {
    const hex = one.type === 'gradient' || one.gradient ? undefined : readColor(one.hex ?? '')?.slice(0, 7)
    return hex ? [{ hex, role: one.role?.trim().toLowerCase() }] : []
  })
  const named = roles.map((role) => solid.find((one) => one.role === role))
  const others = solid.filter((one) => !named.includes(one))
  return Object.fromEntries(
    roles.flatMap((role, index) => {
      const color = named[index] ?? others.shift()
      return color ? [[`${role}_color`, color.hex]] : []
    }),
  )
}
