import { type PDFDocument, type PDFFont, type PDFOperator, showText, StandardFonts } from '@cantoo/pdf-lib'
import { createEmoji, splitAtEmoji } from '~/packages/core/pdf/emoji'
import { createPdfFonts, fetchFile, fontFiles, type Run, runWidth } from '~/packages/core/pdf/pdfFonts'
import { placeLetters } from '~/packages/core/pdf/placeLetters'
import { fontFamiliesOf } from '~/packages/core/documents/webFonts'
import { getSubfamilyFromDescriptor } from '~/shared/fonts/FontRegistry'
import { type Axes, axesOf, drawnText, setText, withAxes } from './fontFiles'
import type { TextLook } from './painted'

export type FontClass = 'mono' | 'serif' | 'sans'

/** What kind of typeface a family is, by its name. */
export function fontClassOf(family: string): FontClass {
  const name = family.toLowerCase()
  if (/courier|mono|consolas|code|jetbrains/.test(name)) return 'mono'
  return /times|georgia|garamond|palatino|merriweather|(?<!sans-)serif/.test(name) ? 'serif' : 'sans'
}

type Face = {
  family: string
  weights: [least: number, most: number]
  isItalic: boolean
  ranges: [first: number, last: number][]
  address: string
}

const within = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))
const unquoted = (text: string) => text.trim().replace(/^(['"])(.*)\1$/, '$2')

function readFace({ style, parentStyleSheet }: CSSFontFaceRule): Face | undefined {
  const file = /url\((['"]?)(.+?)\1\)/.exec(style.getPropertyValue('src'))?.[2]
  if (!file) return undefined
  const [least = 400, most = least] = style
    .getPropertyValue('font-weight')
    .split(/\s+/)
    .map((weight) => Number(weight) || 400)
  const ranges = style
    .getPropertyValue('unicode-range')
    .split(',')
    .flatMap((range): Face['ranges'] => {
      const [first, last = first] = range.trim().replace(/^u\+/i, '').split('-')
      if (!first) return []
      return [
        [Number.parseInt(first.replaceAll('?', '0'), 16), Number.parseInt((last ?? first).replaceAll('?', 'f'), 16)],
      ]
    })
  return {
    family: unquoted(style.getPropertyValue('font-family')).toLowerCase(),
    weights: [least, most],
    isItalic: /italic|oblique/.test(style.getPropertyValue('font-style')),
    ranges,
    address: new URL(file, parentStyleSheet?.href ?? document.baseURI).href,
  }
}

/** The files of typefaces that the page knows, with those of the sheets that others bring in. */
function facesOf(sheet: CSSStyleSheet): Face[] {
  let rules: CSSRule[] = []
  try {
    rules = Array.from(sheet.cssRules)
  } catch {
    // That of another site may keep its rules to itself.
  }
  return rules.flatMap((rule) => {
    if (rule instanceof CSSImportRule) return rule.styleSheet ? facesOf(rule.styleSheet) : []
    return rule instanceof CSSFontFaceRule ? (readFace(rule) ?? []) : []
  })
}

const standIns: Record<FontClass, string> = { serif: 'source serif 4', sans: 'golos text', mono: '' }

/** As other programs know it, after the tag of a font that holds only some of its signs. */
function nameOf(family: string, weight: number, isItalic: boolean, number: number): string {
  const tag = Array.from({ length: 6 }, (_, at) => String.fromCharCode(65 + (Math.floor(number / 26 ** at) % 26)))
  const bare = family.replaceAll(/(?:^|[^a-z0-9])([a-z0-9])/g, (_, letter: string) => letter.toUpperCase())
  const style = getSubfamilyFromDescriptor({ family, weight, style: isItalic ? 'italic' : 'normal' })
  return `${tag.join('')}+${bare}-${style.replace(' ', '')}`
}

/** Some typefaces have other letters for headlines than for small print. A file needs no font for each size between. */
const opticalSize = (size: number) => Math.round(1.2 ** Math.round(Math.log(Math.max(1, size)) / Math.log(1.2)))

/** What a text asks of a variable font, by its weight, its size and what it names itself. */
const axesFor = ({ weight, size, axes }: TextLook): Axes => ({ opsz: opticalSize(size), ...axes, wght: weight })

type Embedded = { font: PDFFont; signs: Set<number> }

const monospaced = {
  '': StandardFonts.Courier,
  bold: StandardFonts.CourierBold,
  italic: StandardFonts.CourierOblique,
  bolditalic: StandardFonts.CourierBoldOblique,
} as const

/** How far a file is from what is wanted. */
const distance = ({ weights: [least, most], isItalic }: Face, look: TextLook) =>
  Math.max(0, least - look.weight, look.weight - most) + (isItalic === look.isItalic ? 0 : 10_000)

/** The files of a family that may have a sign, in the order in which browsers look: of equal ones the last comes first. */
const facesFor = (code: number, family: string, look: TextLook, faces: Face[]) =>
  faces
    .filter((face) => face.family === family)
    .filter(({ ranges }) => ranges.length === 0 || ranges.some(([first, last]) => first <= code && code <= last))
    .toReversed()
    .toSorted((one, other) => distance(one, look) - distance(other, look))

/** All that the styles of the page name by now. */
function knownFaces() {
  let [sheets, faces]: [count: number, faces: Face[]] = [0, []]
  /** Typefaces come with the pages that show them. */
  return (): Face[] => {
    if (sheets === document.styleSheets.length) return faces
    sheets = document.styleSheets.length
    // No file can take in the letters of emoji, which are drawn.
    faces = Array.from(document.styleSheets)
      .flatMap(facesOf)
      .filter(({ family }) => family !== 'emoji fallback')
    return faces
  }
}

/** The typefaces of a file: those that the screen shows, and for signs that they lack others. */
export function createTextFonts(pdf: PDFDocument, language?: string) {
  const facesNow = knownFaces()
  const files = new Map<string, Promise<Embedded | undefined>>()
  const slanted = new WeakSet<PDFFont>()
  const thin = new WeakSet<PDFFont>()
  const sources = new Map<string, Promise<{ file: Uint8Array; axes: ReturnType<typeof axesOf> } | undefined>>()
  let others: Promise<(text: string, isBold?: boolean) => Promise<Run[]>> | undefined

  async function fetchSource(address: string) {
    try {
      const file = await fetchFile(address)
      return { file, axes: axesOf(file) }
    } catch (error) {
      console.warn('[pdf]', error)
      return undefined
    }
  }

  async function embed(file: Uint8Array, { family, isItalic, weights }: Face, axes: Axes, weight: number) {
    try {
      const own = withAxes(file.slice(), axes)
      const font = await pdf.embedFont(own, {
        subset: true,
        customName: nameOf(family.replace(/^[a-z]{6}\+/, ''), weight, isItalic, files.size),
      })
      fontFiles.set(font, own)
      if (isItalic) slanted.add(font)
      if (weights[1] < 600) thin.add(font)
      return { font, signs: new Set(font.getCharacterSet()) }
    } catch (error) {
      console.warn('[pdf]', error)
      return undefined
    }
  }

  async function standard(name: StandardFonts): Promise<Embedded> {
    const font = await pdf.embedFont(name)
    if (name.endsWith('Oblique')) slanted.add(font)
    return { font, signs: new Set(font.getCharacterSet()) }
  }

  function loadMono({ weight, isItalic }: TextLook) {
    const name = monospaced[`${weight >= 600 ? 'bold' : ''}${isItalic ? 'italic' : ''}`]
    if (!files.has(name)) files.set(name, standard(name))
    return files.get(name)
  }

  async function load(face: Face, look: TextLook): Promise<Embedded | undefined> {
    const { address, weights } = face
    const source = sources.get(address) ?? fetchSource(address)
    sources.set(address, source)
    const { file, axes: known = {} } = (await source) ?? {}
    if (!file) return undefined
    const weight = within(look.weight, ...weights)
    const asked = Object.entries(axesFor({ ...look, weight })).flatMap(([tag, value]): [string, number][] => {
      const ends = known[tag]
      return ends ? [[tag, within(value, ends.min, ends.max)]] : []
    })
    const key = `${address} ${asked.join(' ')}`
    if (!files.has(key)) files.set(key, embed(file, face, Object.fromEntries(asked), weight))
    return files.get(key)
  }

  async function fontOf(sign: string, look: TextLook): Promise<PDFFont | undefined> {
    const code = sign.codePointAt(0) ?? 0
    const families = (fontFamiliesOf(look.family) ?? []).map((family) => family.toLowerCase())
    const kind = fontClassOf(look.family)
    for (const family of [...families, standIns[kind]]) {
      for (const face of facesFor(code, family, look, facesNow())) {
        // oxlint-disable-next-line no-await-in-loop -- the first one that has the sign
        const file = await load(face, look)
        if (file?.signs.has(code)) return file.font
      }
      // Its letters are as wide as each other, which no other family has.
      // oxlint-disable-next-line no-await-in-loop
      const mono = kind === 'mono' && (await loadMono(look))
      if (mono && mono.signs.has(code)) return mono.font
    }
    return undefined
  }

  const known = new Map<string, Map<string, PDFFont | undefined>>()

  /** Letters in pieces of one typeface each. */
  async function lettersOf(text: string, look: TextLook): Promise<Run[]> {
    const key = JSON.stringify([look.family, look.isItalic, axesFor(look)])
    const fonts = known.get(key) ?? new Map<string, PDFFont | undefined>()
    known.set(key, fonts)
    const runs: Run[] = []
    let isWhole = true
    for (const sign of text) {
      // oxlint-disable-next-line no-await-in-loop -- each sign is looked for once
      if (!fonts.has(sign)) fonts.set(sign, await fontOf(sign, look))
      const font = fonts.get(sign) ?? runs.at(-1)?.font
      isWhole &&= fonts.get(sign) !== undefined
      const last = runs.at(-1)
      if (font && last?.font === font) last.text += sign
      else if (font) runs.push({ text: sign, font, isThick: look.isThickened === true && thin.has(font) })
    }
    if (isWhole) return runs
    others ??= createPdfFonts(pdf, fetchFile, language)
    return (await others)(text, look.weight >= 600)
  }

  const emojiOf = createEmoji(pdf, fetchFile)

  /** A word in pieces of one typeface each, and emoji. */
  async function runsOf(text: string, look: TextLook): Promise<Run[]> {
    const pieces = splitAtEmoji(text.normalize('NFC')).map(async (piece): Promise<Run[]> => {
      const emoji = piece.isEmoji ? await emojiOf(piece.text) : undefined
      return emoji ? [{ text: piece.text, emoji }] : lettersOf(piece.text, look)
    })
    return (await Promise.all(pieces)).flat()
  }

  /** Cuts the typefaces down to the signs that were asked for, one after the other. */
  async function finish(breathe: () => Promise<void>): Promise<void> {
    for (const file of files.values()) {
      // oxlint-disable-next-line no-await-in-loop
      await (await file)?.font.embed()
      // oxlint-disable-next-line no-await-in-loop
      await breathe()
    }
  }
  /** How far the letters of a font lean to look as on the screen, which may slant those that have no italics. */
  const slantOf = (font: PDFFont, { isSlanted }: TextLook) => (isSlanted && !slanted.has(font) ? 0.25 : 0)
  const setLetters = (font: PDFFont, text: string) => {
    const file = fontFiles.get(font)
    return file && setText(file, text)
  }
  /** How wide letters are as their typeface sets them. */
  function widthOf(run: Run, size: number): number {
    const set = run.font && setLetters(run.font, run.text)
    if (!set) return runWidth(run, size)
    return (set.positions.reduce((sum, { xAdvance }) => sum + xAdvance, 0) * size) / set.unitsPerEm
  }
  function written(font: PDFFont, text: string, size: number): PDFOperator[] {
    const letters = font.encodeText(text)
    const set = setLetters(font, text)
    return set
      ? placeLetters(pdf.context, { text, codes: letters, set }, { unitsPerEm: set.unitsPerEm, size })
      : [showText(letters)]
  }
  const outlineOf = (font: PDFFont, text: string) => {
    const file = fontFiles.get(font)
    return file && drawnText(file, text)
  }
  return { runsOf, slantOf, widthOf, written, outlineOf, finish }
}
