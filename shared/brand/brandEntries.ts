import { brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { readJson } from '~/packages/db/textStore'
import { bodyWords, headingWords, listOf } from './brandKits'
import { colorRoleInWords, denials } from './colorWords'

export type BrandColorRole = 'primary' | 'secondary' | 'accent' | 'text' | 'background'
/** A colour of a brand, with what it is for where the brand says so. */
export type BrandColorEntry = { id: string; name: string; value: string; tag?: BrandColorRole }
export type BrandFontEntry = { id: string; name: string; family: string; role: string; weight?: string }

/** What a colour can be for, and how important it is, by the words with which brands say so. */
const purposes: [words: RegExp, role: BrandColorRole][] = [
  [/^(backgrounds?|surfaces?|paper|canvas)$/, 'background'],
  [/^(texts?|body|ink|copy|headings?|headlines?|titles?|paragraphs?)$/, 'text'],
  [/^(accents?|highlights?|buttons?|links?)$/, 'accent'],
]
const ranks: [words: RegExp, role: BrandColorRole][] = [
  [/^(primary|main|brand)$/, 'primary'],
  [/^secondary$/, 'secondary'],
]
/** What follows is no longer what the colour is for: "Text on light backgrounds". */
const besides = /(?<=\S)\s+(?:on|for|of|in|over|behind|under|above|with|below|around|between|next to|against)\s.*/

/** Words that say nothing of it. */
const fillers = /^(colou?rs?|tones?|shades?|areas?|elements?|only)$/

function colorRoleOf(words: string): BrandColorRole | undefined {
  const subject = words
    .toLowerCase()
    .replace(/^\s*(?:used )?(?:for|as|in|on)\s+/, '')
    .replace(besides, '')
  if (denials.test(subject)) return undefined
  // Each thing is called by its last word: "paper bags" are no paper, and "body text" is text.
  const things = subject.split(/[^\p{L}\s]+|\s(?:and|or)\s/u).flatMap((thing) => {
    const named = thing.split(/\s+/).filter((word) => word && !fillers.test(word))
    return named.length > 0 ? [named] : []
  })
  const roleOf = (word = '') => purposes.find(([pattern]) => pattern.test(word))?.[1]
  const roles = new Set(things.map((named) => roleOf(named.at(-1))))
  // "Text and buttons" says of neither that this is its colour.
  if (roles.size > 1) return undefined
  const [purpose] = roles
  const role = purpose ?? ranks.find(([pattern]) => things.some(([first = '']) => pattern.test(first)))?.[1]
  return role ?? (besides.test(words) ? undefined : colorRoleInWords(subject))
}
const colorRole = (...words: string[]): BrandColorRole | undefined =>
  words.map(colorRoleOf).find((role) => role !== undefined)

const isText = (value: Json | undefined): value is string => typeof value === 'string'

/** The plain colours of a brand, however they are stored: as text, in a list, or by what they are for. */
export function parseBrandColorList(stored: Json | undefined): BrandColorEntry[] {
  if (isText(stored)) return parseBrandColorList(readJson<Json>(stored))
  const { colors, vocabulary_terms: terms, palettes } = jsonObject(stored)
  const isKit = Array.isArray(stored) || Array.isArray(colors) || Array.isArray(palettes)
  const named = Object.entries(jsonObject(stored)).map(([usage, value]) =>
    isText(value) ? { name: usage, usage, hex: value } : { usage, ...jsonObject(value) },
  )
  return brandColorsOf(isKit ? stored : Array.isArray(terms) ? terms : named)
    .filter(({ type }) => type === 'solid')
    .map(({ id, name, hex, usage = '' }) => ({ id, name, value: hex, tag: colorRole(usage) }))
}

const fontRoles: [pattern: RegExp, role: string][] = [
  [headingWords, 'heading'],
  [bodyWords, 'body'],
  [/accent/i, 'accent'],
]
const rolesByPlace = ['heading', 'body', 'accent']
const keyedFonts = ['heading', 'body', 'accent', 'custom']

export function normalizeBrandFont(stored: Json | undefined, place: number, forced?: string): BrandFontEntry | null {
  const font = isText(stored) ? { family: stored } : jsonObject(stored)
  const names = [font.family, font.family_name, font.fontFamily, font.font_family, font.name, font.label]
  const family = jsonText(names.find((name) => name !== undefined && name !== null)).trim()
  if (!family) return null
  const said = [font.role, font.usage, font.label, font.name].map(jsonText)
  const role = said.flatMap((word) => fontRoles.find(([pattern]) => pattern.test(word))?.[1] ?? [])[0]
  const weight = font.weight ?? listOf(font.weights)[0]
  return {
    id: jsonText(font.id) || `at-${place}`,
    name: jsonText(font.name).trim() || jsonText(font.label).trim() || family,
    family,
    role: forced ?? role ?? rolesByPlace[place] ?? 'custom',
    ...((isText(weight) || typeof weight === 'number') && { weight: String(weight) }),
  }
}

/** The typefaces of a brand, however they are stored; a text that is no list is the name of one. */
export function parseBrandFontList(stored: Json | undefined): BrandFontEntry[] {
  if (isText(stored)) {
    const read = readJson<Json>(stored)
    return read === undefined ? fontsIn([stored]) : parseBrandFontList(read)
  }
  if (Array.isArray(stored)) return fontsIn(stored)
  const fonts = jsonObject(stored)
  const list = [fonts.fonts, fonts.font_families, fonts.families].find(Array.isArray)
  if (list) return fontsIn(listOf(list))
  const keyed = keyedFonts.flatMap((key, place) => normalizeBrandFont(fonts[key], place, key) ?? [])
  return keyed.length > 0 ? keyed : fontsIn([stored ?? null])
}

const fontsIn = (list: Json[]) => list.flatMap((font, place) => normalizeBrandFont(font, place) ?? [])

type ColorAsset = { id: string; name: string; asset_class: string | null; data: Json; tags?: string[] | null }

/** The colours of an asset of the brand that is a colour or a palette. */
export function colorAssetToBrandColors({ id, name, asset_class, data, tags }: ColorAsset): BrandColorEntry[] {
  const hints = [...(tags ?? []), name]
  const entryOf = (stored: Json | undefined, fallback: string, inherited: string[]): BrandColorEntry[] => {
    const color = jsonObject(stored)
    const value = [color.hex, color.value, color.color, color.code].map(jsonText).find(Boolean)
    if (!value) return []
    const own = listOf(color.tags).map(jsonText)
    const tag = colorRole(jsonText(color.usage), jsonText(color.role), ...own, ...inherited)
    return [{ id: jsonText(color.id) || fallback || `${id}-${value}`, name: jsonText(color.name) || name, value, tag }]
  }
  if (asset_class === 'color') return entryOf(data, id, hints)
  if (asset_class !== 'color_palette') return []
  return listOf(jsonObject(data).colors).flatMap((color) => entryOf(color, '', hints))
}
