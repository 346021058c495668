import type { TextData, TextStyle } from '~/modules/photos/model/photoLayer'
import { emojiFamily } from '~/shared/fonts/emojiFamily'
import { inSight, levelsOf } from '~/packages/core/languages/directions'
import { linePieces } from '~/packages/core/languages/linePieces'
import { widthOfText } from './emojiSigns'
import { baseStyleOf, stretchesOf } from './styleRuns'

/** What it takes of a canvas to measure words. */
export type Measuring = Pick<CanvasRenderingContext2D, 'font'> & {
  measureText: (text: string) => { width: number; fontBoundingBoxAscent?: number; fontBoundingBoxDescent?: number }
}

export type TextLine = { text: string; charStart: number }

export type Stretch = {
  start: number
  end: number
  x: number
  width: number
  style: TextStyle
  size: number
  /** Odd where it runs from right to left. */
  level: number
}

export type LaidLine = TextLine & {
  /** From the top of the text. */
  top: number
  height: number
  baseline: number
  x: number
  width: number
  stretches: Stretch[]
}

export type GlyphBox = {
  index: number
  char: string
  x: number
  y: number
  width: number
  height: number
  line: number
  isWhitespace: boolean
  /** The caret before it stands at its right. */
  isFromRight: boolean
}

/** Words keep so far from both sides of their box. */
export const textInset = 4

const smallShare = 0.65
const isSmall = ({ textPosition }: TextData) => textPosition === 'superscript' || textPosition === 'subscript'

/** How far words stand above or below their line. */
export const baselineShift = ({ textPosition, fontSize }: TextData): number =>
  textPosition === 'superscript' ? -0.3 * fontSize : textPosition === 'subscript' ? 0.25 * fontSize : 0

export const sizeOf = (data: TextData, { fontSize = data.fontSize }: TextStyle): number =>
  fontSize * (isSmall(data) ? smallShare : 1)

export function buildCanvasFont({ bold, italic, fontFamily = 'Golos Text' }: TextStyle, size: number): string {
  const family = fontFamily.replace(/["\\]/g, '')
  // Before others that have emoji as mere outlines.
  return `${italic ? 'italic ' : ''}${bold ? 700 : 400} ${size}px "${family}", "${emojiFamily}", "Golos Text", sans-serif`
}

const letters = new Intl.Segmenter(undefined, { granularity: 'grapheme' })

/** Letters of one word hang together: no space comes between them. */
export const isJoined = (char: string): boolean =>
  /^[\u0640\p{Script=Arabic}\p{Script=Syriac}\p{Script=Nko}\p{Script=Mongolian}]/u.test(char)

/** After how many letters of a text there is more space. */
const countLoose = (text: string): number =>
  [...letters.segment(text)].filter(({ segment }) => !isJoined(segment)).length

/** Breaks paragraphs between words, or signs where a script has no blanks; a single word that is too long stays whole. */
function breakLines(text: string, widthOf: (start: number, end: number) => number, most: number): TextLine[] {
  const lines: TextLine[] = []
  let paragraphStart = 0
  for (const paragraph of text.split('\n')) {
    let lineStart = paragraphStart
    let isEmpty = true
    let at = paragraphStart
    for (const piece of linePieces(paragraph)) {
      const end = at + piece.length
      if (piece.trim()) {
        if (!isEmpty && widthOf(lineStart, end) > most) {
          // The last blank is where the line breaks.
          const lineEnd = /\s/.test(text.charAt(at - 1)) ? at - 1 : at
          lines.push({ text: text.slice(lineStart, lineEnd), charStart: lineStart })
          lineStart = at
        }
        isEmpty = false
      }
      at = end
    }
    const end = paragraphStart + paragraph.length
    lines.push({ text: text.slice(lineStart, end), charStart: lineStart })
    paragraphStart = end + 1
  }
  return lines
}

const unbroken = (text: string): TextLine[] => {
  let charStart = 0
  return text.split('\n').map((paragraph) => {
    const line = { text: paragraph, charStart }
    charStart += paragraph.length + 1
    return line
  })
}

const widthOfWords = (context: Measuring, words: string, letterSpacing: number): number =>
  widthOfText(context, words) + (letterSpacing && letterSpacing * countLoose(words))

/** A text in one look, in lines of at most so wide. */
export function wrapTextLines(
  context: Measuring,
  text: string,
  most: number,
  isUnwrapped: boolean,
  letterSpacing = 0,
): TextLine[] {
  if (isUnwrapped) return unbroken(text)
  return breakLines(text, (start, end) => widthOfWords(context, text.slice(start, end), letterSpacing), most)
}

/** The same stretches, parted where words begin to run the other way. */
function byDirection<Part extends { start: number; end: number }>(
  parts: Part[],
  text: string,
  { charStart, text: line }: TextLine,
) {
  const [paragraph] = text.slice(text.slice(0, charStart).lastIndexOf('\n') + 1).split('\n', 1)
  const levels = levelsOf(line, paragraph)
  if (!levels) return parts.map((part) => ({ ...part, level: 0 }))
  return parts.flatMap((part) => {
    const pieces: (Part & { level: number })[] = []
    for (let at = part.start; at < part.end; at++) {
      const [level = 0, last] = [levels[at - charStart], pieces.at(-1)]
      if (last?.level === level) last.end = at + 1
      else pieces.push({ ...part, start: at, end: at + 1, level })
    }
    return pieces
  })
}

/** Where the lines of a text lie, and in them what looks the same. Drawing, caret and pointer all go by it. */
export function layoutLines(context: Measuring, data: TextData, width: number): LaidLine[] {
  const { content, lineHeight = 1.2, letterSpacing = 0, autoWidth, alignment = 'left', runs } = data
  const base = baseStyleOf(data)
  const widthOf = (start: number, end: number, style: TextStyle) => {
    context.font = buildCanvasFont(style, sizeOf(data, style))
    return widthOfWords(context, content.slice(start, end), letterSpacing)
  }
  const widthBetween = (start: number, end: number) =>
    stretchesOf(runs, base, start, end).reduce((sum, one) => sum + widthOf(one.start, one.end, one.style), 0)
  let top = 0
  return (autoWidth ? unbroken(content) : breakLines(content, widthBetween, width)).map((line) => {
    const end = line.charStart + line.text.length
    const found = end > line.charStart ? stretchesOf(runs, base, line.charStart, end) : []
    const tallest = Math.max(
      ...found.map(({ style }) => style.fontSize ?? data.fontSize),
      found.length ? 0 : data.fontSize,
    )
    const height = tallest * lineHeight
    let x = 0
    const placed = inSight(byDirection(found, content, line)).map((piece): Stretch => {
      const { start, end: until, style } = piece
      const stretch = { ...piece, x, width: widthOf(start, until, style), size: sizeOf(data, style) }
      x += stretch.width
      return stretch
    })
    placed.sort((one, other) => one.start - other.start)
    context.font = buildCanvasFont(base, tallest)
    const { fontBoundingBoxAscent: up = tallest * 0.9, fontBoundingBoxDescent: down = tallest * 0.25 } =
      context.measureText('x')
    const free = width - x
    const indent = alignment === 'center' ? free / 2 : alignment === 'right' ? free : 0
    const laid = {
      ...line,
      top,
      height,
      baseline: top + (height - up - down) / 2 + up,
      x: indent,
      width: x,
      stretches: placed.map((stretch) => ({ ...stretch, x: stretch.x + indent })),
    }
    top += height
    return laid
  })
}

/** One box for each letter that is seen as one, where it is drawn. */
export function layoutGlyphs(context: Measuring, data: TextData, width: number): GlyphBox[] {
  const { content, letterSpacing = 0, glyphOffsets } = data
  return layoutLines(context, data, width).flatMap((line, number) =>
    line.stretches.flatMap(({ start, end, x, width: wide, style, size, level }) => {
      context.font = buildCanvasFont(style, size)
      const words = content.slice(start, end)
      let space = 0
      return [...letters.segment(words)].map(({ segment: char, index: at }): GlyphBox => {
        // From the start of the stretch, as pairs of letters may stand closer together.
        const before = widthOfText(context, words.slice(0, at))
        const after = widthOfText(context, words.slice(0, at + char.length))
        const index = start + at
        const offset = glyphOffsets?.[index] ?? { x: 0, y: 0 }
        const isFromRight = level % 2 === 1
        const spaceBefore = space
        if (!isJoined(char)) space += letterSpacing
        const from = isFromRight ? wide - after - space : before + spaceBefore
        return {
          index,
          char,
          x: x + from + offset.x,
          y: line.top + offset.y,
          width: Math.max(0, after - before),
          height: line.height,
          line: number,
          isWhitespace: /^\s$/.test(char),
          isFromRight,
        }
      })
    }),
  )
}
