import {
  beginText,
  endText,
  type PDFDocument,
  type PDFFont,
  type PDFName,
  type PDFPage,
  popGraphicsState,
  pushGraphicsState,
  type RGB,
  setFillingColor,
  setFontAndSize,
  setLineWidth,
  setStrokingColor,
  setTextMatrix,
  setTextRenderingMode,
  showText,
  TextRenderingMode,
} from '@cantoo/pdf-lib'
import { directionOf } from '~/packages/core/languages/directionOf'
import { createEmoji, type Emoji, splitAtEmoji } from './emoji'
import { type FontPart, fontFolder, fileOfPart, hasOneWeight, readFontParts } from './fontParts'
import { inSeenOrder } from './inSeenOrder'
import { openTypeface, type Typeface } from './pdfFontkit'
import { isPlaced, placeLetters, type SetLetters } from './placeLetters'

/** Reads a file of the application: by its address in a page, from the disk elsewhere. */
export type ReadFile = (path: string) => Promise<Uint8Array>

export const fetchFile: ReadFile = async (path) => {
  const answer = await fetch(path)
  if (!answer.ok) throw new Error(`${path}: ${answer.status}`)
  return new Uint8Array(await answer.arrayBuffer())
}

/** What each typeface of a file was read from. */
export const fontFiles = new WeakMap<PDFFont, Uint8Array>()

/** Signs of one typeface, or one that is drawn. */
export type Run = {
  text: string
  /** Its typeface has no bold letters, which are drawn thicker then. */ isThick?: boolean
} & ({ font: PDFFont; emoji?: undefined } | { emoji: Emoji; font?: undefined })

const typefaces = new WeakMap<PDFFont, Typeface>()

/** A text as its typeface sets it, where that is more than one letter beside the other. */
function setLetters(font: PDFFont, text: string): (SetLetters & Pick<Typeface, 'unitsPerEm'>) | undefined {
  const file = isPlaced.test(text) && fontFiles.get(font)
  if (!file) return undefined
  const typeface = typefaces.get(font) ?? openTypeface(file)
  typefaces.set(font, typeface)
  return { ...typeface.layout(text), unitsPerEm: typeface.unitsPerEm }
}

function measureText(font: PDFFont, text: string): number {
  const set = setLetters(font, text)
  if (!set) return font.widthOfTextAtSize(text, 1)
  return set.positions.reduce((sum, { xAdvance }) => sum + xAdvance, 0) / set.unitsPerEm
}

/** Of texts of size 1. Long tables show the same ones often, and shaping them takes longer than drawing them. */
const widths = new WeakMap<PDFFont, Map<string, number>>()

function textWidth(font: PDFFont, text: string): number {
  const known = widths.get(font) ?? new Map<string, number>()
  widths.set(font, known)
  const width = known.get(text) ?? measureText(font, text)
  known.set(text, width)
  return width
}

export const runWidth = ({ text, font, emoji }: Run, size: number): number =>
  (font ? textWidth(font, text) : emoji.width) * size

type Place = { x: number; y: number; size: number; color: RGB; opacity?: number }

/** Named with each text, a typeface would be noted on its page once for each of them. */
const chosen = new WeakMap<PDFPage, PDFFont>()
const fontNames = new WeakMap<PDFPage, Map<PDFFont, PDFName>>()

function chooseFont(page: PDFPage, font: PDFFont): void {
  if (chosen.get(page) !== font) page.setFont(font)
  chosen.set(page, font)
}

function drawLetters(page: PDFPage, { font, text, isThick }: Run & { font: PDFFont }, place: Place): void {
  const { x, y, size, color, opacity } = place
  const set = setLetters(font, text)
  // A watermark is a word or two, and its sheerness has a name in the file.
  if ((!set && !isThick) || opacity !== undefined) {
    chooseFont(page, font)
    page.drawText(text, place)
    return
  }
  const names = fontNames.get(page) ?? new Map<PDFFont, PDFName>()
  fontNames.set(page, names)
  const name = names.get(font) ?? page.node.newFontDictionary(font.name, font.ref)
  names.set(font, name)
  page.pushOperators(
    pushGraphicsState(),
    beginText(),
    setFillingColor(color),
    setFontAndSize(name, size),
    ...(isThick
      ? [setTextRenderingMode(TextRenderingMode.FillAndOutline), setStrokingColor(color), setLineWidth(size / 32)]
      : []),
    setTextMatrix(1, 0, 0, 1, x, y),
    ...(set
      ? placeLetters(
          page.doc.context,
          { text, codes: font.encodeText(text), set },
          { unitsPerEm: set.unitsPerEm, size },
        )
      : [showText(font.encodeText(text))]),
    endText(),
    popGraphicsState(),
  )
}

/** Draws pieces one after the other, and answers where they end. */
export function drawRuns(page: PDFPage, runs: Run[], { x, y, size, color, opacity }: Place): number {
  let at = x
  for (const run of runs) {
    if (run.font) drawLetters(page, run, { x: at, y, size, color, opacity })
    else run.emoji.draw(page, { x: at, y, size })
    at += runWidth(run, size)
  }
  return at
}

/** What only joins the signs around it, or says how they look. */
const isUnseen = /\p{Default_Ignorable_Code_Point}/u
/** What belongs to the letter before it: accents, vowel signs, what joins them, and the stops that several scripts of India share. */
const isPart = /[\p{M}\p{Default_Ignorable_Code_Point}।॥]/u

/** Chinese, Japanese and Korean share signs, and each has its own way of drawing them. */
const asian = /^(?:chinese|japanese|korean)/
const ownOf: Record<string, string | undefined> = { zh: 'chinese', ja: 'japanese', ko: 'korean' }

function inOrderFor(language: string, parts: FontPart[]): FontPart[] {
  const own = ownOf[language]
  const rank = ({ name }: FontPart) => (!asian.test(name) ? 0 : own && name.startsWith(own) ? 1 : 2)
  return own ? parts.toSorted((one, other) => rank(one) - rank(other)) : parts
}

/** The typefaces lie in parts by script. Only those are fetched and embedded whose signs a file in that language shows. */
export async function createPdfFonts(pdf: PDFDocument, readFile: ReadFile, language = 'en') {
  const isMirrored = directionOf(language) === 'rtl'
  const list = new TextDecoder().decode(await readFile(`${fontFolder}/parts.txt`))
  const parts = inOrderFor(language, readFontParts(list))
  const thin = new Set<PDFFont>()
  const fonts = new Map<string, Promise<{ font: PDFFont; signs: Set<number> }>>()

  const load = (file: string) => {
    const known = fonts.get(file)
    if (known) return known
    const loading = readFile(`${fontFolder}/${file}.woff`).then(async (bytes) => {
      const font = await pdf.embedFont(bytes, { subset: true })
      fontFiles.set(font, bytes)
      if (hasOneWeight(file)) thin.add(font)
      return { font, signs: new Set(font.getCharacterSet()) }
    })
    fonts.set(file, loading)
    return loading
  }

  const signsOf = new Map<PDFFont, Set<number>>()
  const found = new Map<string, PDFFont | undefined>()
  async function fontOf(sign: string, isBold: boolean): Promise<PDFFont | undefined> {
    const key = `${isBold}${sign}`
    if (found.has(key)) return found.get(key)
    const code = sign.codePointAt(0) ?? 0
    let font: PDFFont | undefined
    for (const { name, ranges } of parts) {
      if (font || !ranges.some(([first, last]) => first <= code && code <= last)) continue
      const part = await load(fileOfPart(name, isBold))
      signsOf.set(part.font, part.signs)
      if (part.signs.has(code)) font = part.font
    }
    found.set(key, font)
    return font
  }

  const emojiOf = createEmoji(pdf, readFile)

  /** A line in pieces, from left to right. A sign that no typeface has becomes a question mark. */
  return async (text: string, isBold = false): Promise<Run[]> => {
    const runs: Run[] = []
    /** Where the part begins that is added to: two words that are read from the right would change places in one. */
    let start = 0
    const add = (shown: string, font: PDFFont) => {
      const last = runs[Math.max(start, runs.length - 1)]
      if (last?.font === font) last.text += shown
      else runs.push({ text: shown, font, isThick: isBold && thin.has(font) })
    }
    for (const seen of inSeenOrder(text.normalize('NFC'), isMirrored)) {
      start = runs.length
      for (const piece of splitAtEmoji(seen)) {
        const whole = piece.isEmoji && (await emojiOf(piece.text))
        if (whole) {
          runs.push({ text: piece.text, emoji: whole })
          continue
        }
        for (const sign of piece.text) {
          // What only kept two letters apart has a place of its own in some typefaces.
          if (isUnseen.test(sign) && runs.length === start) continue
          const before = isPart.test(sign) ? runs.at(-1)?.font : undefined
          const isHere = before && signsOf.get(before)?.has(sign.codePointAt(0) ?? 0)
          const font = isHere ? before : await fontOf(sign, isBold)
          const emoji = font || !/\p{ExtPict}/u.test(sign) ? undefined : await emojiOf(sign)
          if (font) add(sign, font)
          else if (emoji) runs.push({ text: sign, emoji })
          // Typefaces lack the narrow blanks that French has between thousands.
          else if (!isUnseen.test(sign))
            add(/\s/.test(sign) ? '\u00a0' : '?', (await load(fileOfPart('latin', isBold))).font)
        }
      }
    }
    return runs
  }
}
