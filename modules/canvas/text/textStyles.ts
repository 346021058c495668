/*
 * Gathers named text styles from four sources: the usual kinds of text sized for a page, what a
 * design's metadata keeps, a brand kit, and a text that is already there. Each becomes a
 * TextStyle, whose properties are a patch for an element. matchParagraphStyle goes the other way
 * and finds the style that a text already agrees with. The functions hand back values and leave
 * the design itself untouched.
 */
import { colon } from '~/packages/core/languages/colon'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { jsonObject } from '~/packages/db/jsonObject'
import { type BrandKit, type BrandTypographyStyle, brandTypographyStyles } from '~/shared/brand/brandKits'
import { textStyleNames } from '~/shared/brand/typography'
import type { BrandKitLooks } from '~/shared/fonts/brandFonts'
import { translations } from '~/packages/core/translations'
import { weightOf } from './fonts'
import { closestFontWeight } from '~/shared/fonts/fontWeights'
import { newTextSize, textKinds, usualFamilies } from './textKinds'

export type TextStyle = {
  id: string
  name: string
  properties: ElementPatch
  /** What a text keeps that follows it. */
  follows?: ElementPatch
}

/**
 * Serves twice: these fields are compared when a style is matched, and copied when a paragraph
 * style is made from a text.
 */
const paragraphFields = [
  ...(['fontFamily', 'fontSize', 'fontWeight', 'fontStyle', 'lineHeight', 'letterSpacing'] as const),
  ...(['textTransform', 'textAlign', 'textDecoration', 'fill'] as const),
]
/**
 * Size, spacing and alignment are left out, so a character style made from a text says nothing
 * about them.
 */
const characterFields = ['fontFamily', 'fontWeight', 'fontStyle', 'textDecoration', 'fill'] as const
/** Fewer are a coincidence. */
const leastMatches = 3
const builtIn = '__default_paragraph'

/**
 * Both sides of a comparison get their weight through weightOf. An unset weight stays undefined,
 * so the field is skipped instead of being compared as a default.
 */
const valueOf = (fields: ElementPatch, field: (typeof paragraphFields)[number]) =>
  field === 'fontWeight' && fields.fontWeight !== undefined ? weightOf(fields.fontWeight) : fields[field]

/** The style that a text follows, though nobody may have given it: all that both say is the same. */
export function matchParagraphStyle(element: CanvasElement, styles: TextStyle[]): string | undefined {
  let best: { id: string; matches: number } | undefined
  for (const { id, properties } of styles) {
    if (id === builtIn) continue
    // A field that either side leaves unset counts neither for nor against the style.
    const compared = paragraphFields.flatMap((field) => {
      const [own, wanted] = [valueOf(element, field), valueOf(properties, field)]
      if (own === undefined || wanted === undefined) return []
      // Numbers may differ by rounding: line heights of 1.2 and 1.205 agree, 1.2 and 1.22 don't.
      const isClose = typeof own === 'number' && typeof wanted === 'number' && Math.abs(own - wanted) < 0.01
      return [isClose || own === wanted]
    })
    // One difference rules the style out. Where family, size, weight and line height are set on
    // both sides and agree, the count is 4; with a different size it is 0, not 3.
    const matches = compared.every(Boolean) ? compared.length : 0
    // The style that agrees in more fields wins; at a tie the earlier one in the list stays.
    if (matches >= leastMatches && matches > (best?.matches ?? 0)) best = { id, matches }
  }
  return best?.id
}

/** The styles that a brand kit adds to those that are there. */
export function addBrandCharacterStyles({ fonts, colors }: BrandKitLooks, styles: TextStyle[]): TextStyle[] {
  // Compared with the prefix in place: a kit's "Accent" is left out where "Brand: Accent" is there
  // already.
  const taken = new Set(styles.map(({ name }) => name))
  const make = (name: unknown, properties: ElementPatch): TextStyle[] => {
    const full = `Brand: ${typeof name === 'string' ? name : ''}`
    return typeof name !== 'string' || !name || taken.has(full)
      ? []
      : [{ id: `cs-brand-${name}`, name: full, properties }]
  }
  return [
    ...fonts
      .map((font) => jsonObject(font))
      .flatMap(({ name, family, weight }) => {
        // Style weights are strings, so a number 700 becomes '700'; anything else counts as '400'.
        const fontWeight = typeof weight === 'string' || typeof weight === 'number' ? String(weight) : '400'
        return typeof family === 'string' ? make(name, { fontFamily: family, fontWeight }) : []
      }),
    ...colors
      .map((color) => jsonObject(color))
      .flatMap(({ name, value, hex, role }) => {
        // hex is read only where value is null or undefined. Colours with the background role make
        // no style for words.
        const fill = value ?? hex
        return role !== 'background' && typeof fill === 'string' ? make(name, { fill }) : []
      }),
  ]
}

/** What a text style of a brand kit writes into a text. What it doesn't say stays as it is. */
export function brandTypographyToElementUpdates(style: BrandTypographyStyle): ElementPatch {
  const { fontFamily, fontWeight, fontSize, lineHeight, letterSpacing, textTransform, italic, color } = style
  const fields: ElementPatch = {
    fontFamily,
    fontWeight,
    fontSize,
    lineHeight,
    letterSpacing,
    textTransform: textTransform as ElementPatch['textTransform'],
    fontStyle: italic ? 'italic' : undefined,
    fill: color,
  }
  // Missing and empty values leave no key behind, but 0 stays: a letter spacing of 0 is written.
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined && value !== ''))
}

/** The looks that a kit gives to texts, which then follow them. */
export const kitTextStyles = (kit: BrandKit): TextStyle[] =>
  brandTypographyStyles(kit).map((style) => {
    const { key, english } = textStyleNames[style.key]
    const properties = brandTypographyToElementUpdates(style)
    // The snapshot is the same object as the properties, so a text can carry what the kit said
    // when the style was applied.
    const follows = { brandKitId: kit.id, brandTypographyKey: style.key, brandTypographySnapshot: properties }
    return {
      id: `${kit.id} ${style.key}`,
      name: `${kit.name}${colon()}${translations.t(key, english)}`,
      properties,
      follows,
    }
  })

const isStyle = (style: unknown): style is TextStyle =>
  typeof style === 'object' && style !== null && 'id' in style && 'name' in style && 'properties' in style
/**
 * Metadata has no fixed shape here: anything but a list gives no styles, and entries without the
 * three keys are dropped.
 */
const stored = (list: unknown): TextStyle[] => (Array.isArray(list) ? list.filter(isStyle) : [])

/** The styles of a design: those that it keeps, and for paragraphs those that every page begins with. */
export function stylesOfDesign(
  metadata: DesignMetadata,
  page: { width: number; height: number },
  families: { heading?: string; body?: string } = {},
) {
  // Sizes follow the page: on 1080 by 1920 the heading gets 1080 × 0.09 = 97.2, rounded to 97. The
  // weight is the closest that the chosen family has.
  const first = textKinds.map(({ id, name, share, weight, role }): TextStyle => {
    const fontFamily = families[role] ?? usualFamilies[role]
    const fontSize = newTextSize(page, share)
    return {
      id,
      name: translations.t(name.key, name.english),
      properties: { fontFamily, fontWeight: closestFontWeight(fontFamily, weight), fontSize, lineHeight: 1.2 },
    }
  })
  return { paragraph: [...first, ...stored(metadata.paragraph_styles)], character: stored(metadata.character_styles) }
}

/** What of a text a new style keeps. */
export function styleFrom(element: CanvasElement, kind: 'paragraph' | 'character', name: string): TextStyle {
  const fields = kind === 'paragraph' ? paragraphFields : characterFields
  // Unset fields are left out, so the new style makes no claim about them when it is matched
  // later.
  const given = fields.filter((field) => element[field] !== undefined)
  const properties: ElementPatch = Object.fromEntries(given.map((field) => [field, element[field]]))
  return { id: crypto.randomUUID(), name, properties }
}
