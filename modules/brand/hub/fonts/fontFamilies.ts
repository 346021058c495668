import { familyKey } from '~/packages/core/brand/brandUses'

export type FontVariant = { weight: number; style: 'normal' | 'italic'; stretch: string }
/** A form of a typeface that is not stored yet: a file, or the address of one that a font service has. */
export type NewVariant = FontVariant & ({ file: File } | { url: string; filename?: string })

export type FontFamily = {
  id: string
  name: string
  family_name: string | null
  tags: string[]
  folder_id: string | null
  font_variants: {
    id: string
    weight: number | null
    style: string | null
    file_url: string | null
    original_filename: string | null
  }[]
}

/** Says of a family that its files come from the font service. */
export const googleFonts = 'google-fonts'

export const nameOf = ({ name, family_name }: Pick<FontFamily, 'name' | 'family_name'>) => family_name || name

/** What a file said of itself, or why it can't be kept. */
export type ParsedFont = { file: File } & (
  | {
      family: string
      subfamily: string
      weight: number
      weights: number[]
      style: 'normal' | 'italic'
      stretch: string
    }
  | { error: string }
)
type ReadableFont = Exclude<ParsedFont, { error: string }>
export const isReadable = (font: ParsedFont): font is ReadableFont => !('error' in font)

export type FoundFamily = { family: string; fonts: ReadableFont[]; known?: FontFamily }

/** Whether a family has this form already. */
export const hasForm = (family: FontFamily | undefined, { weights, style }: Pick<ReadableFont, 'weights' | 'style'>) =>
  weights.every((weight) =>
    family?.font_variants.some((one) => one.weight === weight && (one.style === 'italic') === (style === 'italic')),
  )

/** Files by their families, in the order in which these came; those that the brand has already are named. */
export function familiesOf(fonts: ParsedFont[], known: FontFamily[]): FoundFamily[] {
  const byKey = new Map<string, FoundFamily>()
  for (const font of fonts.filter(isReadable)) {
    const key = familyKey(font.family)
    const before = byKey.get(key)
    if (before) before.fonts.push(font)
    else
      byKey.set(key, { family: font.family, fonts: [font], known: known.find((one) => familyKey(nameOf(one)) === key) })
  }
  return [...byKey.values()]
}

/** A file that holds several weights stands for each of them. */
export const variantsOf = (fonts: ReadableFont[]): NewVariant[] =>
  fonts.flatMap(({ weights, style, stretch, file }) => weights.map((weight) => ({ weight, style, stretch, file })))
