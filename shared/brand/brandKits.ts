import { type TextStyleKey, textStyleKeys } from '~/packages/core/brand/brandKitEdits'
import { readColor } from '~/packages/core/brand/readColor'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'

/** A kit as the pages list it; the brand studio knows more of it. */
export type BrandKit = { id: string; name: string; is_default: boolean | null; colors: Json; fonts: Json; texts: Json }

export type BrandKitAsset = { id: string; asset_class: string | null; file_url: string | null }

/** The kit that counts where nobody has chosen one. */
export const defaultKitOf = (kits: BrandKit[]): BrandKit | undefined => kits.find((kit) => kit.is_default) ?? kits[0]

export const logoOf = (assets: BrandKitAsset[]): string | null =>
  assets.find(({ asset_class, file_url }) => asset_class === 'logo' && file_url)?.file_url ?? null

export const listOf = (value: Json | undefined): Json[] => (Array.isArray(value) ? value : [])

export type BrandSwatch = { name: string; value: string; role: string }

/** The plain colours of a kit, which holds them as a list, or in an object together with its palettes. */
export function normalizeBrandColors(stored: Json | undefined): BrandSwatch[] {
  const { colors, palettes } = jsonObject(stored)
  const all = Array.isArray(stored)
    ? stored
    : [...listOf(colors), ...listOf(palettes).flatMap((palette) => listOf(jsonObject(palette).colors))]
  return all.flatMap((entry, index) => {
    const { type, name, value, hex, color, role } = typeof entry === 'string' ? { value: entry } : jsonObject(entry)
    if (type === 'gradient') return []
    const written = [value, hex, color].find((one): one is string => typeof one === 'string' && one !== '')
    const named = typeof name === 'string' && name ? name : `Color ${index + 1}`
    return written ? { name: named, value: written, role: typeof role === 'string' ? role : 'custom' } : []
  })
}

/** What a workspace paints with until it has a kit: the colours of its settings. */
export function colorsOfSettings(settings: Json | undefined): { name: string; hex: string }[] {
  const { primary_color, secondary_color, accent_color } = jsonObject(jsonObject(settings).branding)
  const chosen = [primary_color, secondary_color, accent_color]
  const colors = new Set(chosen.map((color) => typeof color === 'string' && readColor(color)))
  return [...colors].flatMap((hex) => (hex ? [{ name: hex.toUpperCase(), hex }] : []))
}

const wordIn = (value: Json | undefined): string | undefined =>
  typeof value === 'string' && value !== '' ? value : undefined

/** The typefaces that the settings of a workspace name for headings and for text. */
export function fontsOfSettings(settings: Json | undefined): { heading?: string; body?: string } {
  const { fonts, heading_font, font_family } = jsonObject(jsonObject(settings).branding)
  const own = jsonObject(fonts)
  return { heading: wordIn(own.heading) ?? wordIn(heading_font), body: wordIn(own.body) ?? wordIn(font_family) }
}

/** The logos of the settings: the one for light pages first. */
export function logosOfSettings(settings: Json | undefined): string[] {
  const { logo_url, logo_dark_url } = jsonObject(jsonObject(settings).branding)
  return [...new Set([wordIn(logo_url), wordIn(logo_dark_url)])].filter((url) => url !== undefined)
}

/** A list of colours with one more. */
export const withBrandColor = (colors: Json[], name: string, hex: string): Json[] => [
  ...colors,
  { id: crypto.randomUUID(), name, type: 'solid', hex },
]

export type BrandTypographyStyle = {
  key: TextStyleKey
  fontFamily?: string
  fontWeight?: string
  fontSize?: number
  lineHeight?: number
  letterSpacing?: number
  textTransform?: string
  italic?: boolean
  color?: string
}

/** How the texts of a brand look, the largest first. */
export function brandTypographyStyles({ texts }: Pick<BrandKit, 'texts'>): BrandTypographyStyle[] {
  const styles = jsonObject(texts)
  return textStyleKeys.flatMap((key) => {
    if (!(key in styles)) return []
    const style = jsonObject(styles[key])
    const words = (name: string) => (typeof style[name] === 'string' && style[name] ? style[name] : undefined)
    const figure = (name: string) => (typeof style[name] === 'number' ? style[name] : undefined)
    return [
      {
        key,
        fontFamily: words('fontFamily'),
        fontWeight: words('fontWeight') ?? figure('fontWeight')?.toString(),
        fontSize: figure('fontSize'),
        lineHeight: figure('lineHeight'),
        letterSpacing: figure('letterSpacing'),
        textTransform: words('textTransform'),
        italic: style.italic === true || undefined,
        color: words('color'),
      },
    ]
  })
}

export type BrandKitFonts = {
  fonts?: { family?: string | null; usage?: string | null }[] | null
  text_styles?: Partial<Record<string, { font_family?: string | null }>> | null
}

/** What people call the fonts of headings and of text, each in their own language. */
export const headingWords = new RegExp(
  'head|title|display|überschrift|titel|tittel|overskrift|rubrik|otsik|^kop|titre|t[ií]tul|t[ií]tol|tytuł|nagłów|nadpis|naslov|' +
    'başlı|judul|tajuk|tiêu đề|τίτλ|επικεφαλίδ|заголов|כותר|عنوان|عناوين|हेडिंग|शीर्षक|শিরোনাম|หัวเรื่อง|หัวข้อ|标题|見出し|タイトル|제목',
  'i',
)
export const bodyWords = new RegExp(
  'body|text|teks|paragraph|testo|corpo|corps|p[aá]rrafo|parágrafo|besedilo|metin|gövde|văn bản|nội dung|κείμενο|текст|' +
    'טקסט|نص|टेक्स्ट|লেখা|ข้อความ|เนื้อความ|本文|正文|文本|テキスト|본문|텍스트',
  'i',
)

/** Which typefaces of a brand kit are for headings and for text. */
export function fontRolesFromKit({ fonts, text_styles }: BrandKitFonts): {
  heading_font?: string
  font_family?: string
} {
  const known = (fonts ?? []).filter((font) => font.family)
  const used = (words: RegExp) => known.find((font) => words.test(font.usage ?? ''))?.family
  const styled = (name: string) => text_styles?.[name]?.font_family
  const heading = styled('h1') || styled('h2') || used(headingWords) || known[0]?.family
  const body = styled('body') || used(bodyWords) || known[1]?.family || known[0]?.family
  return { ...(heading && { heading_font: heading }), ...(body && { font_family: body }) }
}

/** The same for a kit as it is stored. */
export const fontRolesOf = (fonts: Json | undefined) =>
  fontRolesFromKit({
    fonts: listOf(fonts).map((font) => {
      const { family, usage, label, name } = jsonObject(font)
      return { family: wordIn(family), usage: wordIn(usage) ?? wordIn(label) ?? wordIn(name) }
    }),
  })
