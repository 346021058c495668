import { replaceTags } from '~/packages/core/markup/replaceMarkup'
import { isObject } from '~/packages/db/isObject'

/** What changes at once wherever the brand is worn: colours and families by what they were, a saved text by its id. */
export type BrandChange = {
  colors?: Record<string, string>
  fonts?: Record<string, string>
  texts?: Record<string, string>
}

type Fields = { [name: string]: unknown }

/** What people read or write, and where things lie: a colour there is a word. */
const wordFields =
  /^(text|content|name|label|title|alt|value|brandAssetSnapshot|brandAssetName|id|href|url|src|imageSrc|.*Id|.*Url|.*Key)$/
const anyColor =
  /(?<!&|url\(["']?|href=["'])#(?:[\da-f]{8}|[\da-f]{6}|[\da-f]{3,4})(?![\w-])|rgba?\(\s*\d+[\s,]+\d+[\s,]+\d+(?=[\s,/)])/gi
const anyFamily = /(font-family\s*(?::|=)\s*)((?:&quot;|["'])?)([^"';,)&]+)/gi

/** Any way of writing a colour as "#33483F", without how far one sees through it. */
export function colorKey(color: string): string {
  const digits = /^#([\da-f]+)$/i.exec(color)?.[1]
  const parts = digits
    ? digits.length < 6
      ? digits.slice(0, 3).replace(/./g, '$&$&')
      : digits.slice(0, 6)
    : (color.match(/\d+/g) ?? [])
        .slice(0, 3)
        .map((part) => Number(part).toString(16).padStart(2, '0'))
        .join('')
  return `#${parts.toUpperCase()}`
}

export const familyKey = (family: string): string => family.replaceAll(/["']/g, '').trim().toLowerCase()

/** Writes another colour in the way in which this one was written. */
function recolored(color: string, next: string): string {
  if (!color.startsWith('#')) {
    const parts = [1, 3, 5].map((at) => Number.parseInt(next.slice(at, at + 2), 16))
    return `${color.slice(0, color.indexOf('('))}(${parts.join(', ')}`
  }
  const seenThrough = color.length === 5 ? color[4]!.repeat(2) : color.slice(7)
  return next + seenThrough
}

type Visitor = { color: (found: string) => string; family: (found: string) => string }

function restyled(style: string, { color, family }: Visitor): string {
  return style
    .replace(anyColor, color)
    .replace(anyFamily, (_all, start: string, quote: string, name: string) => start + quote + family(name))
}

/** A list of families as styles have it: the first one counts, the others stand in for it. */
const firstFamily = (stack: string, family: Visitor['family']) =>
  stack.replace(/^(\s*["']?)([^"',]+)/, (_all, start: string, name: string) => start + family(name))

/** A string in a design as it looks afterwards. Words between marks stay as they are. */
function visitText(name: string, value: string, visitor: Visitor): string {
  if (value.startsWith('data:') || value === '') return value
  if (name === 'fontFamily' || name === 'font-family') return firstFamily(value, visitor.family)
  if (/<[a-z]/i.test(value)) return replaceTags(value, (tag) => restyled(tag, visitor))
  return wordFields.test(name) ? value : restyled(value, visitor)
}

/** The same value where nothing in it changes, so that what was not touched is not written anew. */
function visit(name: string, value: unknown, visitor: Visitor, onFields: (fields: Fields) => Fields): unknown {
  if (typeof value === 'string') return visitText(name, value, visitor)
  if (Array.isArray(value)) {
    const next = value.map((one) => visit(name, one, visitor, onFields))
    return next.some((one, index) => one !== value[index]) ? next : value
  }
  if (!isObject(value)) return value
  const fields = onFields(value)
  const entries = Object.entries(fields).map(([key, one]) => [key, visit(key, one, visitor, onFields)] as const)
  return entries.some(([key, one]) => one !== fields[key]) ? Object.fromEntries(entries) : fields
}

/** What a design shows of the brand, and of the files of the library: "color:#33483F", "font:lora", "asset:<id>", "file:<where it lies>". */
export function brandUses(content: unknown): string[] {
  const uses = new Set<string>()
  const keep =
    <Found extends string>(kind: string, keyOf: (found: Found) => string) =>
    (found: Found) => {
      uses.add(`${kind}:${keyOf(found)}`)
      return found
    }
  const visitor = { color: keep('color', colorKey), family: keep('font', familyKey) }
  visit('', content, visitor, (fields) => {
    for (const [name, value] of Object.entries(fields)) {
      if (typeof value !== 'string') continue
      if (name === 'brandAssetId') uses.add(`asset:${value}`)
      if (/storageKey$/i.test(name)) uses.add(`file:${value}`)
      const file = /\/brand-assets\/([^?#]+)/.exec(value.length < 2000 ? value : '')?.[1]
      if (file) uses.add(`file:${file}`)
    }
    return fields
  })
  return [...uses]
}

const plain = (words: string) => words.normalize('NFC').replace(/\s+/g, ' ').trim()

type ReadMarkup = (markup: string) => string

/** The words of a text as they stand there, in whichever form it keeps them. */
function presentWords({ text, content, richText }: Fields, readMarkup: ReadMarkup): string {
  if (typeof text === 'string') return text
  if (typeof richText === 'string') return readMarkup(richText)
  if (!Array.isArray(content)) return typeof content === 'string' ? content : ''
  return content.map((run) => (isObject(run) && typeof run.text === 'string' ? run.text : '')).join('')
}

/** What a text becomes when its source says something else; nothing where somebody has written in it. */
export function followingPatch(element: object, words: string | undefined, readMarkup: ReadMarkup) {
  const { brandAssetSnapshot: taken } = element as Fields
  if (!words?.trim() || typeof taken !== 'string' || plain(words) === plain(taken)) return undefined
  if (plain(presentWords(element as Fields, readMarkup)) !== plain(taken)) return undefined
  return { text: words, richText: undefined, content: undefined, brandAssetSnapshot: words }
}

/**
 * The content of a design with what changed in the brand, all of it in one pass: two colours that change places do not both
 * become one. Where nothing of it is worn the very same content comes back.
 */
export function applyBrandChange<Content>(
  content: Content,
  { colors = {}, fonts = {}, texts = {} }: BrandChange,
  readMarkup: ReadMarkup,
): Content {
  const nextColors = new Map(Object.entries(colors).map(([from, to]) => [colorKey(from), to]))
  const nextFonts = new Map(Object.entries(fonts).map(([from, to]) => [familyKey(from), to]))
  const visitor = {
    color: (found: string) => {
      const next = nextColors.get(colorKey(found))
      return next ? recolored(found, next) : found
    },
    family: (found: string) => nextFonts.get(familyKey(found)) ?? found,
  }
  return visit('', content, visitor, (fields) => {
    const words = typeof fields.brandAssetId === 'string' ? texts[fields.brandAssetId] : undefined
    const patch = words === undefined ? undefined : followingPatch(fields, words, readMarkup)
    return patch ? JSON.parse(JSON.stringify({ ...fields, ...patch })) : fields
  }) as Content
}
