import { documentFonts, fontStack } from '~/packages/core/documents/webFonts'
import { fontsOf, type PortalFont, type PortalKit } from '~/packages/core/portals/portal'
import type { Json } from '~/packages/db/database.types'
import { readColor } from '~/packages/core/brand/readColor'
import { contrastOf, ensureContrast, readableOn } from '~/packages/core/brand/brandTheme'
import { fontRolesOf, normalizeBrandColors } from '~/shared/brand/brandKits'

export type NamedColor = { name: string; hex: string }

/** The plain colours of a kit, in its order. */
export const colorsOfKit = ({ colors }: Pick<PortalKit, 'colors'>): NamedColor[] =>
  normalizeBrandColors(colors).flatMap(({ name, value }) => {
    const hex = readColor(value)
    return hex ? [{ name, hex }] : []
  })

export type PortalColors = {
  /** Of large areas, with what is written on it. */
  ground: string
  ink: string
  /** Of buttons, with their words. */
  button: string
  buttonText: string
  /** A strong colour beside the others. */
  accent: string
}

/** How far a colour is from white: pale ones carry text, strong ones are for little. */
const depthOf = (hex: string) => contrastOf(hex, '#ffffff')

/** What a page is painted with: the palest colour of the brand, and its first strong ones. */
export function paintPortal(colors: NamedColor[], fallback: string | null): PortalColors {
  const all = colors.map(({ hex }) => hex)
  const first = (fallback && readColor(fallback)) || '#31558c'
  const strong = all.filter((hex) => depthOf(hex) >= 3)
  const pale = all.filter((hex) => depthOf(hex) < 1.6 && depthOf(hex) > 1.04)
  const ground = pale.toSorted((one, other) => depthOf(other) - depthOf(one))[0] ?? '#eef0f3'
  const main = strong[0] ?? first
  return {
    ground,
    ink: ensureContrast(main, ground),
    button: main,
    buttonText: readableOn(main),
    accent: strong[1] ?? main,
  }
}

/** The typefaces of a portal: those that were chosen for it, else those of its kit. */
export function portalFonts(settings: Json, kit: PortalKit): { headlineFont?: PortalFont; bodyFont?: PortalFont } {
  const { headlineFont, bodyFont } = fontsOf(settings)
  const { heading_font, font_family } = fontRolesOf(kit.fonts)
  const withFaces = (font: PortalFont | undefined, usual: string | undefined): PortalFont | undefined => {
    const family = font?.family ?? usual
    if (!family || font?.variants) return font
    const uploaded = kit.faces.find((face) => face.family.toLowerCase() === family.toLowerCase())
    return uploaded ?? font ?? { family, source: 'google' }
  }
  return { headlineFont: withFaces(headlineFont, heading_font), bodyFont: withFaces(bodyFont, font_family) }
}

/** As a text between quotes in a style sheet, whatever signs it holds. */
const quoted = (text: string) => `'${text.replace(/[\\'"\n\r<>]/g, (sign) => `\\${sign.charCodeAt(0).toString(16)} `)}'`

const facesOf = ({ family, variants = [] }: PortalFont) =>
  documentFonts.includes(family)
    ? []
    : variants.map(
        ({ url, weight, style }) =>
          `@font-face{font-family:${quoted(family)};src:url(${quoted(url)});font-weight:${Number(weight) || 400};font-style:${style === 'italic' ? 'italic' : 'normal'};font-display:swap}`,
      )

const stackOf = ({ family }: PortalFont) => fontStack([family.replace(/[\\'"\n\r<>{};]/g, '')])

/** The rules by which a portal wears its typefaces; nothing without any. */
export function fontRules(headlineFont?: PortalFont, bodyFont?: PortalFont): string {
  const headings = [1, 2, 3, 4, 5, 6].map((level) => `.portal-public-root h${level}`).join(', ')
  return [
    ...new Set([headlineFont, bodyFont].flatMap((font) => (font ? facesOf(font) : []))),
    ...(bodyFont ? [`.portal-public-root { font-family: ${stackOf(bodyFont)}; }`] : []),
    ...(headlineFont ? [`${headings} { font-family: ${stackOf(headlineFont)}; }`] : []),
  ].join('\n')
}
