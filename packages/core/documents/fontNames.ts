import { scriptFamily } from './scriptFamily'

/** "Extralight" is two of them: a word that can be read in two ways makes the patterns try each. */
const styleWords = 'thin|hairline|light|regular|normal|medium|bold|black|heavy|italic|oblique|extra|ultra|semi|demi'
const separatedStyle = new RegExp(`(?:[\\s,_-]+(?:${styleWords})+)+$`, 'i')
const gluedStyle = new RegExp(`(?:[\\s,_-]*(?:${styleWords}))+$`, 'i')

const withSpaces = (name: string) => name.replace(/([a-z])([A-Z])/g, '$1 $2')
/** Files that hold only some signs of a font say so before its name. */
export const withoutTag = (name: string) => name.replace(/^[A-Z]{6}\+/, '').trim()

/** Two files may hold different letters of one typeface, so each font is a family of its own: six capitals by what it holds. */
export function taggedFamily(name: string, bytes: Uint8Array): string {
  let rest = 2_166_136_261
  for (const byte of bytes) rest = Math.imul(rest ^ byte, 16_777_619)
  rest >>>= 0
  let tag = ''
  for (; tag.length < 6; rest = Math.floor(rest / 26)) tag += String.fromCharCode(65 + (rest % 26))
  return `${tag}+${name.replaceAll(/[^\p{L}\p{N} _-]/gu, ' ').trim() || 'Font'}`
}

/** One key for a family, whether it is called "Golos Text", "GolosText-SemiBold" or "ABCDEF+GolosText-SemiBold". */
export function canonicalFamilyKey(name: string): string {
  const bare = withoutTag(name).replace(/PSMT$/i, '').replace(/MT$/i, '').replace(/PS$/i, '')
  return withSpaces(bare.replace(separatedStyle, ''))
    .replace(separatedStyle, '')
    .replace(/[\s,_-]/g, '')
    .toLowerCase()
}

/** The family for people to read, out of the name that files have for one of its forms. */
export function familyFromPostScriptName(name: string): string {
  const bare = name.replace(/PSMT$/i, '').replace(/MT$/i, '').replace(gluedStyle, '').replace(/PS$/, '')
  return withSpaces(bare).replace(separatedStyle, '').trim() || name
}

/** As it stands in a style within markup, whatever signs it holds. */
export const familyInMarkup = (name: string): string => `'${name.replaceAll(/["'<>;&\\]/g, '')}'`

/** What comes closest to a typeface that is not to be had, as far as its name tells. */
export function nearestFamilies(name: string): string {
  if (/mono|courier|consolas|code/i.test(name)) return 'monospace'
  const isSerif = /garamond|times|georgia|caslon|baskerville|didot|bodoni|minion|palatino|cambria|serif|slab/i
  return isSerif.test(name) && !/sans/i.test(name)
    ? `"${scriptFamily}", Georgia, serif`
    : `"Golos Text", "${scriptFamily}", sans-serif`
}

/** How a family is called where people read of it. */
export const shownFamily = (name: string): string =>
  /^[A-Z]{6}\+/.test(name) ? familyFromPostScriptName(withoutTag(name)) : name

const weights: Record<string, string> = {
  thin: '100',
  hairline: '100',
  extralight: '200',
  ultralight: '200',
  light: '300',
  medium: '500',
  semibold: '600',
  demibold: '600',
  bold: '700',
  extrabold: '800',
  ultrabold: '800',
  black: '900',
  heavy: '900',
}

/** "SemiBold" as a number; digits stay as they are. */
export function weightFromName(name: string): string {
  const word = name.trim().toLowerCase()
  return /^\d+$/.test(word) ? word : (weights[word] ?? '400')
}
