/*
 * Tests how pieces of text with places and widths become lines, words and columns. Some cases call
 * the measuring functions of textLayout directly; others go through textOf and linesOf, so that
 * reading order and letter spacing are tested together with them. Letters are 10 high throughout,
 * which makes the thresholds easy to work out.
 */
import { expect, it } from 'vitest'
import { identity } from '~/shared/drawing/vectors/geometry'
import { linesOf, type Piece } from './pdfLines'
import { isNameless, startText, textOf } from './pdfTextState'
import {
  detectColumnBands,
  detectTableSeparators,
  estimateLetterSpacing,
  joinLineText,
  type PdfTextItem,
} from './textLayout'

const item = (str: string, x: number, width: number, baseline = 0): PdfTextItem => ({
  str,
  x,
  width,
  fontSize: 10,
  baseline,
})

// With letters 10 wide, a gap above 2 gives a blank and one above 20 a new line: 10 parts words,
// 25 parts lines, 0.5 does neither. The second case also comes unsorted, and the last brings
// blanks of its own, which shrink to one.
it.each([
  [[item('Glaze', 0, 50), item('chart', 60, 50)], 'Glaze chart'],
  [[item('chart', 75, 50), item('Glaze', 0, 50)], 'Glaze\nchart'],
  [[item('Gla', 0, 30), item('ze', 30.5, 20)], 'Glaze'],
  [[item('Glaze', 0, 50), item('  chart', 60, 60)], 'Glaze chart'],
])('joins the pieces of a line', (items, text) => {
  expect(joinLineText({ items })).toBe(text)
})

// The free room is what the two widths of 10 leave: 4 is kept, 0.4 is below the least of 0.5 and
// counts as none, and 30 is held down to 6.
it.each([
  [14, 4],
  [10.4, 0],
  [40, 6],
])('finds out how far letters are set apart: the second at %d', (x, spacing) => {
  expect(estimateLetterSpacing([item('A', 0, 10), item('B', x, 10)], 10)).toBe(spacing)
})

const pieceOf = (one: PdfTextItem, index: number): Piece => ({
  ...one,
  kind: 'text',
  angle: 0,
  font: {},
  color: '#000000',
  typeface: { family: 'Golos Text', weight: 400, isItalic: false },
  index,
  clips: [],
  cover: 1,
})

it('reads words that were set letter by letter, far apart', () => {
  // Gaps within the words are 4 and the one between them is 10. With letters 6 wide, gapBetween
  // puts a blank from 1.2 on, so by that rule alone each letter would stand as a word.
  const places = { P: 0, R: 10, I: 20, C: 30, E: 40, L: 56, A: 66, S: 76, T: 86 }
  const letters = Object.entries(places).map(([str, x]) => item(str, x, 6))
  expect(linesOf(letters.map(pieceOf)).map(({ text }) => text)).toEqual(['PRICE LAST'])
})

it('keeps narrow columns apart below a heading, whether lines or words were set', () => {
  // Letters are 5 wide and blanks 3, so the words of a line stay nearer than the 5 that
  // widestBlank allows here.
  const words = (line: string, x: number, y: number) => {
    let left = x
    return line.split(' ').map((word) => {
      const at = left
      left += word.length * 5 + 3
      return item(word, at, word.length * 5, y)
    })
  }
  const columns = [
    ['Clay is cut and', 'weighed, then it', 'rests for a night'],
    ['Each glaze is', 'mixed by hand and', 'sieved two times'],
  ]
  const heading = 'How a cup comes out of the kiln'
  // Lines are expected row by row, the left one before the right one. Set as a whole, the longest
  // left line ends at 84 and its neighbour begins at 100; that gap of 16 is too small for
  // gapBetween to break the line.
  const text = ([first = [], second = []]: string[][]) => first.flatMap((line, at) => [line, second[at]])
  const set = (write: typeof words) => [
    ...write(heading, 0, 0),
    ...columns.flatMap((lines, column) => lines.flatMap((line, at) => write(line, column * 100, 20 + at * 12))),
  ]
  for (const write of [words, (line: string, x: number, y: number) => [item(line, x, line.length * 5 - 1, y)]])
    expect(linesOf(set(write).map(pieceOf)).map((line) => line.text)).toEqual([heading, ...text(columns)])
})

it('finds columns of text, and those of a table', () => {
  // The first column ends at 50 and the second begins at 200, so the border lies at 125; the outer
  // edges get one letter size more.
  const rows = [0, 20, 40, 60].flatMap((y) => [item('Glaze', 0, 50, y), item('12', 200, 20, y)])
  expect(detectColumnBands(rows)).toEqual([
    { left: -10, right: 125, index: 0 },
    { left: 190, right: 230, index: 1 },
  ])
  expect(detectTableSeparators(rows)).toEqual([125])
  // A single column counts as none, and four items are fewer than the six that a table needs.
  expect(detectColumnBands(rows.filter(({ x }) => x === 0))).toEqual([])
  expect(detectTableSeparators(rows.slice(0, 4))).toEqual([])
})

it('knows the signs of lists, and takes no other sign of a font for a letter', () => {
  const glyph = (unicode: string) => ({ unicode, width: 500, isSpace: false })
  expect(['\uf0b7', '\uf015', 'A'].map((sign) => isNameless(glyph(sign)))).toEqual([false, true, false])
  const [text] = textOf({ ...startText, font: {}, size: 10 }, identity, [glyph('\uf0b7')], '#000000')
  expect(text?.str).toBe('•')
})

it.each([
  ['םולש', 'שלום'],
  // The price stands at the left, where the line ends.
  ['€ 120 :ריחמ', 'מחיר: 120 €'],
  ['(Halden) הרבח', 'חברה (Halden)'],
  ['Halden הרבח', 'חברה Halden'],
  ['The word םולש means peace', 'The word שלום means peace'],
  ['ﻡﻼﺳ', 'سلام'],
])('reads words from the side from which they run: %s', (seen, written) => {
  // One glyph for each sign, from left to right as seen. The last case has three signs for four
  // letters, because one of them holds two.
  const glyphs = Array.from(seen, (unicode) => ({ unicode, width: 500, isSpace: unicode === ' ' }))
  const pieces = textOf({ ...startText, font: {}, size: 10 }, identity, glyphs, '#000000')
  // The piece is spread last, so that what textOf found wins over the defaults of pieceOf.
  expect(linesOf(pieces.map((piece, at) => ({ ...pieceOf(piece, at), ...piece }))).map(({ text }) => text)).toEqual([
    written,
  ])
})
