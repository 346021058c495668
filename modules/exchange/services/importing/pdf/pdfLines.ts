import type { PdfInk, PdfMark } from './pdfMarks'
import type { Typeface } from './pdfTypeface'
import { inReadingOrder } from './readingOrder'
import {
  columnStarts,
  detectTableSeparators,
  estimateLetterSpacing,
  gapBetween,
  phrasesOf,
  widestBlank,
} from './textLayout'

export type TextMark = Extract<PdfMark, { kind: 'text' }>
/** A mark where its text runs level. */
export type Piece = TextMark & { typeface: Typeface }
export type Run = { text: string; piece: Piece }

export type Line = {
  runs: Run[]
  text: string
  left: number
  right: number
  baseline: number
  size: number
  /** The look that most of it has. */
  main: Piece
  /** The place of its last piece in the drawing. */
  index: number
}

/** Words in one gradient are drawn one by one, each with its own copy of it. */
const inkKey = (ink: PdfInk) => (typeof ink === 'string' ? ink : JSON.stringify(ink.stops))

const sameLook = (one: Piece, other: Piece) =>
  inkKey(one.color) === inkKey(other.color) &&
  one.typeface.family === other.typeface.family &&
  one.typeface.weight === other.typeface.weight &&
  one.typeface.isItalic === other.typeface.isItalic &&
  Math.abs(one.fontSize - other.fontSize) < one.fontSize * 0.03

export const looksLike = (one: Line, other: Line) =>
  sameLook(one.main, other.main) && one.main.cover === other.main.cover

/** Letters that were set one by one, as far apart as somebody wanted them, are words all the same. */
function withSpacing(pieces: Piece[]): Piece[] {
  const single = pieces.filter(({ str }) => str.length === 1).length
  if (pieces.length < 4 || single < pieces.length * 0.8) return pieces
  const spacing = estimateLetterSpacing(pieces, pieces[0]?.fontSize ?? 0)
  return pieces.map((piece) => ({ ...piece, width: piece.width + spacing }))
}

function lineOf(pieces: Piece[]): Line | undefined {
  const runs: Run[] = []
  const spaced = withSpacing(pieces)
  for (const [at, piece] of spaced.entries()) {
    const before = spaced[at - 1]
    const last = runs.at(-1)
    const gap = before && last && !/\s$/.test(last.text) && !/^\s/.test(piece.str) ? gapBetween(before, piece) : ''
    const text = (gap && ' ') + piece.str.replaceAll(/\s+/g, ' ')
    if (last && sameLook(last.piece, piece)) last.text += text
    else runs.push({ text, piece })
  }
  const [first] = pieces
  const read = inReadingOrder(runs)
  const text = read.map((run) => run.text).join('')
  const main = runs.toSorted((one, other) => other.text.length - one.text.length)[0]?.piece
  if (!first || !main || !text.trim()) return undefined
  return {
    runs: read,
    text: text.trimEnd(),
    left: first.x,
    right: Math.max(...pieces.map(({ x, width }) => x + width)),
    baseline: main.baseline,
    size: main.fontSize,
    main,
    index: Math.max(...pieces.map(({ index }) => index)),
  }
}

/** The lines of texts that run the same way, from top to bottom; columns and the cells of a table stand by themselves. */
export function linesOf(pieces: Piece[]): Line[] {
  const rows: Piece[][] = []
  for (const piece of pieces.toSorted((one, other) => one.baseline - other.baseline)) {
    const first = rows.at(-1)?.[0]
    const isSame = first && piece.baseline - first.baseline < 0.35 * Math.max(piece.fontSize, first.fontSize)
    if (isSame) rows.at(-1)?.push(piece)
    else rows.push([piece])
  }
  const sorted = rows.map((row) => row.toSorted((one, other) => one.x - other.x))
  const separators = detectTableSeparators(sorted.flat())
  const columns = columnStarts(phrasesOf(sorted))
  return sorted.flatMap((row) => {
    const parts: Piece[][] = [[]]
    for (const [at, piece] of row.entries()) {
      const before = row[at - 1]
      const end = before ? before.x + before.width : 0
      const isWide = before && piece.x - end > 1.2 * piece.fontSize
      const isCell = isWide && separators.some((x) => end <= x && x <= piece.x)
      const isApart = before && piece.x - end >= widestBlank * piece.fontSize
      const isColumn = isApart && columns.some((x) => end < x && x <= piece.x + piece.fontSize / 2)
      if (before && (isCell || isColumn || gapBetween(before, piece) === '\n')) parts.push([])
      parts.at(-1)?.push(piece)
    }
    return parts.flatMap((part) => lineOf(part) ?? [])
  })
}
