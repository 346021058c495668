import type { PDFDocument, PDFFont, PDFPage, RGB } from '@cantoo/pdf-lib'
import { createEmoji, type Emoji, splitAtEmoji } from './emoji'
import { inSeenOrder } from './inSeenOrder'

/** Reads a file of the application: by its address in a page, from the disk elsewhere. */
export type ReadFile = (path: string) => Promise<Uint8Array>

export const fetchFile: ReadFile = async (path) => {
  const answer = await fetch(path)
  if (!answer.ok) throw new Error(`${path}: ${answer.status}`)
  return new Uint8Array(await answer.arrayBuffer())
}

/** What each typeface of a file was read from. */
export const fontFiles = new WeakMap<PDFFont, Uint8Array>()

const folder = '/fonts/print'

type Part = { name: string; ranges: [first: number, last: number][] }

function readParts(text: string): Part[] {
  return text
    .trim()
    .split('\n')
    .map((line) => {
      const [name = '', ranges = ''] = line.split(' ')
      const pairs = ranges.split(',').map((range): [number, number] => {
        const [first = '', last = first] = range.split('-')
        return [Number.parseInt(first, 16), Number.parseInt(last, 16)]
      })
      return { name, ranges: pairs }
    })
}

/** Signs of one typeface, or one that is drawn. */
export type Run = { text: string } & ({ font: PDFFont; emoji?: undefined } | { emoji: Emoji; font?: undefined })

/** Of texts of size 1. Long tables show the same ones often, and shaping them takes longer than drawing them. */
const widths = new WeakMap<PDFFont, Map<string, number>>()

function textWidth(font: PDFFont, text: string): number {
  const known = widths.get(font) ?? new Map<string, number>()
  widths.set(font, known)
  const width = known.get(text) ?? font.widthOfTextAtSize(text, 1)
  known.set(text, width)
  return width
}

export const runWidth = ({ text, font, emoji }: Run, size: number): number =>
  (font ? textWidth(font, text) : emoji.width) * size

type Place = { x: number; y: number; size: number; color: RGB; opacity?: number }

/** Named with each text, a typeface would be noted on its page once for each of them. */
const chosen = new WeakMap<PDFPage, PDFFont>()

function chooseFont(page: PDFPage, font: PDFFont): void {
  if (chosen.get(page) !== font) page.setFont(font)
  chosen.set(page, font)
}

/** Draws pieces one after the other, and answers where they end. */
export function drawRuns(page: PDFPage, runs: Run[], { x, y, size, color, opacity }: Place): number {
  let at = x
  for (const run of runs) {
    if (run.font) {
      chooseFont(page, run.font)
      page.drawText(run.text, { x: at, y, size, color, opacity })
    } else run.emoji.draw(page, { x: at, y, size })
    at += runWidth(run, size)
  }
  return at
}

/** What only joins the signs around it, or says how they look. */
const isUnseen = /\p{Default_Ignorable_Code_Point}/u

/** The typefaces lie in parts by script. Only those are fetched and embedded whose signs a file shows. */
export async function createPdfFonts(pdf: PDFDocument, readFile: ReadFile) {
  const parts = readParts(new TextDecoder().decode(await readFile(`${folder}/parts.txt`)))
  const fonts = new Map<string, Promise<{ font: PDFFont; signs: Set<number> }>>()

  const load = (file: string) => {
    const known = fonts.get(file)
    if (known) return known
    const loading = readFile(`${folder}/${file}.woff`).then(async (bytes) => {
      const font = await pdf.embedFont(bytes, { subset: true })
      fontFiles.set(font, bytes)
      return { font, signs: new Set(font.getCharacterSet()) }
    })
    fonts.set(file, loading)
    return loading
  }
  /** Scripts of thousands of signs lie in numbered parts, in one weight. */
  const weightOf = (name: string, isBold: boolean) => (/-\d+$/.test(name) ? name : `${name}-${isBold ? 700 : 400}`)

  const found = new Map<string, PDFFont | undefined>()
  async function fontOf(sign: string, isBold: boolean): Promise<PDFFont | undefined> {
    const key = `${isBold}${sign}`
    if (found.has(key)) return found.get(key)
    const code = sign.codePointAt(0) ?? 0
    let font: PDFFont | undefined
    for (const { name, ranges } of parts) {
      if (font || !ranges.some(([first, last]) => first <= code && code <= last)) continue
      const part = await load(weightOf(name, isBold))
      if (part.signs.has(code)) font = part.font
    }
    found.set(key, font)
    return font
  }

  const emojiOf = createEmoji(pdf, readFile)

  /** A line in pieces, from left to right. A sign that no typeface has becomes a question mark. */
  return async (text: string, isBold = false): Promise<Run[]> => {
    const runs: Run[] = []
    const add = (shown: string, font: PDFFont) => {
      const last = runs.at(-1)
      if (last?.font === font) last.text += shown
      else runs.push({ text: shown, font })
    }
    for (const seen of inSeenOrder(text.normalize('NFC'))) {
      for (const piece of splitAtEmoji(seen)) {
        const whole = piece.isEmoji && (await emojiOf(piece.text))
        if (whole) {
          runs.push({ text: piece.text, emoji: whole })
          continue
        }
        for (const sign of piece.text) {
          const font = await fontOf(sign, isBold)
          const emoji = font || !/\p{ExtPict}/u.test(sign) ? undefined : await emojiOf(sign)
          if (font) add(sign, font)
          else if (emoji) runs.push({ text: sign, emoji })
          else if (!isUnseen.test(sign)) add('?', (await load(weightOf('latin', isBold))).font)
        }
      }
    }
    return runs
  }
}
