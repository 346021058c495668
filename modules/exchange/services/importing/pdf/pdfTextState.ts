import type { PdfInk } from './pdfMarks'
import { seenLetters } from './readingOrder'
import { applyMatrix, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'

export type PdfFont = {
  name?: string
  bold?: boolean
  black?: boolean
  italic?: boolean
  fallbackName?: string
  isType3Font?: boolean
  vertical?: boolean
  fontMatrix?: number[]
  /** The font itself, where the file has it. */
  data?: Uint8Array
  missingFile?: boolean
}

/** A letter, or how far the next one is moved back, in thousandths of the size. */
export type Glyph = number | { unicode: string; width: number; isSpace: boolean }

/** Signs before the lines of a list, under the numbers that only their fonts know. */
const listSigns: Record<string, string | undefined> = {
  '\uf0b7': '•',
  '\uf0a7': '▪',
  '\uf06e': '■',
  '\uf06f': '☐',
  '\uf076': '❖',
  '\uf0d8': '➤',
  '\uf0e0': '→',
  '\uf0fc': '✓',
  '\uf0fe': '☑',
}

/** Whether a letter is drawn of which the file doesn't say which one it is. */
export function isNameless(glyph: Glyph): boolean {
  if (typeof glyph === 'number' || !(glyph.width > 0) || /^\s/.test(glyph.unicode)) return false
  const code = glyph.unicode.codePointAt(0) ?? 0x20
  // Each font has other signs under these numbers.
  const isOwn = code >= 0xe000 && code < 0xf900 && !listSigns[glyph.unicode]
  return isOwn || code < 0x20 || (code >= 0x7f && code < 0xa0) || code === 0xfffd
}

export type TextState = {
  font?: PdfFont
  size: number
  letterSpacing: number
  wordSpacing: number
  stretch: number
  leading: number
  rise: number
  mode: number
  textMatrix: Matrix
  x: number
  y: number
  lineX: number
  lineY: number
}

export const startText: TextState = {
  size: 0,
  letterSpacing: 0,
  wordSpacing: 0,
  stretch: 1,
  leading: 0,
  rise: 0,
  mode: 0,
  textMatrix: identity,
  x: 0,
  y: 0,
  lineX: 0,
  lineY: 0,
}

/** Letters that stand together, at their place on the page. */
export type PdfText = {
  str: string
  x: number
  baseline: number
  width: number
  fontSize: number
  /** Degrees, clockwise. */
  angle: number
  font: PdfFont
  color: PdfInk
  outline?: { color: string; width: number }
}

const widthOf = ({ size, letterSpacing, wordSpacing, font }: TextState, glyph: Glyph): number => {
  if (typeof glyph === 'number') return (-glyph * size) / 1000
  const unit = font?.fontMatrix?.[0] ?? 0.001
  return glyph.width * unit * size + letterSpacing + (glyph.isSpace ? wordSpacing : 0)
}

/** How far the next letters stand to the right. */
export const advanceOf = (state: TextState, glyphs: Glyph[]): number =>
  glyphs.reduce<number>((sum, glyph) => sum + widthOf(state, glyph), 0) * state.stretch

/** What one instruction writes, in pieces where it leaves wide gaps. */
export function textOf(state: TextState, page: Matrix, glyphs: Glyph[], color: PdfInk): PdfText[] {
  const { font, size, stretch, textMatrix, rise } = state
  if (!font || !size) return []
  const matrix = multiply(page, textMatrix)
  const down = Math.hypot(matrix.c, matrix.d)
  const across = Math.hypot(matrix.a, matrix.b) * stretch
  const angle = (Math.atan2(matrix.b, matrix.a) * 180) / Math.PI
  const texts: PdfText[] = []
  let at = 0
  let piece: { str: string; start: number; end: number } | undefined
  const end = () => {
    if (piece?.str.trim()) {
      const place = applyMatrix(matrix, { x: state.x + piece.start * stretch, y: state.y + rise })
      const width = (piece.end - piece.start) * across
      const fontSize = Math.abs(size) * down
      texts.push({ str: piece.str, x: place.x, baseline: place.y, width, fontSize, angle, font, color })
    }
    piece = undefined
  }
  for (const glyph of glyphs) {
    const width = widthOf(state, glyph)
    if (typeof glyph === 'number') {
      // A gap as wide as a blank parts words.
      if (width > Math.abs(size) * 0.16) end()
      at += width
      continue
    }
    piece ??= { str: '', start: at, end: at }
    piece.str += listSigns[glyph.unicode] ?? seenLetters(glyph.unicode)
    at += width
    piece.end = at - state.letterSpacing
  }
  end()
  return texts
}
