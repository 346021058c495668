/** What fills a place in a template. */
export type PlaceholderKind = 'text' | 'image' | 'logo' | 'video' | 'color' | 'qr' | 'shape'

/** Signs before the name of a tag that is written out: `{{img:portrait}}`. */
const prefixes: [RegExp, PlaceholderKind][] = [
  [/^qr:/i, 'qr'],
  [/^(img|image):/i, 'image'],
  [/^color:/i, 'color'],
]

/** The name of a tag without the sign for its kind. */
export const nameOfTag = (tag: string): string => tag.trim().replace(/^(qr|img|image|color):/i, '')

/** What a tag stands for: by the property that it fills, by its own sign, by the field of the element in which it stands. */
export function inferTagKind(tag: string, field?: string, mergeKind?: string, property?: string): PlaceholderKind {
  if (property === 'fill') return 'color'
  if (property === 'imageSrc') return 'image'
  const signed = prefixes.find(([prefix]) => prefix.test(tag.trim()))?.[1]
  if (signed) return signed
  if (field === 'imageSrc') return 'image'
  if (field === 'fill') return 'color'
  if (field === 'mergeTag' && (mergeKind === 'image' || mergeKind === 'video')) return mergeKind
  return 'text'
}
