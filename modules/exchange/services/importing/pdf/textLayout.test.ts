import { expect, it } from 'vitest'
import { linesOf, type Piece } from './pdfLines'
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

it.each([
  [[item('Glaze', 0, 50), item('chart', 60, 50)], 'Glaze chart'],
  [[item('chart', 75, 50), item('Glaze', 0, 50)], 'Glaze\nchart'],
  [[item('Gla', 0, 30), item('ze', 30.5, 20)], 'Glaze'],
  [[item('Glaze', 0, 50), item('  chart', 60, 60)], 'Glaze chart'],
])('joins the pieces of a line', (items, text) => {
  expect(joinLineText({ items })).toBe(text)
})

it.each([
  [14, 4],
  [10.4, 0],
  [40, 6],
])('finds out how far letters are set apart: the second at %d', (x, spacing) => {
  expect(estimateLetterSpacing([item('A', 0, 10), item('B', x, 10)], 10)).toBe(spacing)
})

it('reads words that were set letter by letter, far apart', () => {
  const typeface = { family: 'Golos Text', weight: 400, isItalic: false }
  const places = { P: 0, R: 10, I: 20, C: 30, E: 40, L: 56, A: 66, S: 76, T: 86 }
  const letters = Object.entries(places).map(([str, x], index): Piece => ({
    ...item(str, x, 6),
    kind: 'text',
    angle: 0,
    font: {},
    color: '#000000',
    typeface,
    index,
    clips: [],
    cover: 1,
  }))
  expect(linesOf(letters).map(({ text }) => text)).toEqual(['PRICE LAST'])
})

it('finds columns of text, and those of a table', () => {
  const rows = [0, 20, 40, 60].flatMap((y) => [item('Glaze', 0, 50, y), item('12', 200, 20, y)])
  expect(detectColumnBands(rows)).toEqual([
    { left: -10, right: 125, index: 0 },
    { left: 190, right: 230, index: 1 },
  ])
  expect(detectTableSeparators(rows)).toEqual([125])
  expect(detectColumnBands(rows.filter(({ x }) => x === 0))).toEqual([])
  expect(detectTableSeparators(rows.slice(0, 4))).toEqual([])
})
