/*
 * Checks line breaking, caret places, reading order, letter spacing and style runs with a made-up
 * measure instead of a real canvas. As each letter is half as wide as its size, the expected
 * positions can be worked out by hand.
 */
import { expect, it } from 'vitest'
import type { TextData } from '~/modules/photos/model/photoLayer'
import { applyStyleToRange, baseStyleOf, changeWords, restyle } from './styleRuns'
import { layoutGlyphs, layoutLines, type Measuring, wrapTextLines } from './textLayout'
import { caretAt, nearestIndex } from './textPlaces'

/** Each letter is as wide as half its size. */
const context: Measuring = {
  font: '20px x',
  // The size is read from the current font, so widths follow whatever font the layout sets: 10 for
  // each letter at 20px.
  measureText(text) {
    const size = Number(/([\d.]+)px/.exec(this.font)?.[1])
    return { width: (text.length * size) / 2, fontBoundingBoxAscent: size * 0.8, fontBoundingBoxDescent: size * 0.2 }
  },
}
const plain: TextData = { content: 'aaa bbb', fontFamily: 'Sora', fontSize: 20, lineHeight: 2 }

// At 40 wide, four letters fit. A line break counts as one index, so the empty line starts at 2
// and 'b' at 3. A word of 70 stays whole, and one blank is dropped at a break. 店 moves down
// although it would fit, so that no line begins with 。.
it('breaks lines between words', () => {
  expect(wrapTextLines(context, 'aaa bbb', 40, false)).toEqual([
    { text: 'aaa', charStart: 0 },
    { text: 'bbb', charStart: 4 },
  ])
  expect(wrapTextLines(context, 'a\n\nb', 40, false).map(({ charStart }) => charStart)).toEqual([0, 2, 3])
  expect(wrapTextLines(context, 'aaaaaaa b', 40, false).map(({ text }) => text)).toEqual(['aaaaaaa', 'b'])
  expect(wrapTextLines(context, 'aa  bbb ', 40, false).map(({ text }) => text)).toEqual(['aa ', 'bbb '])
  // Some scripts have no blanks.
  expect(wrapTextLines(context, '本日開店。お茶', 40, false)).toEqual([
    { text: '本日開', charStart: 0 },
    { text: '店。お茶', charStart: 3 },
  ])
})

it('puts the caret where the letters are drawn, in every line', () => {
  const data: TextData = { ...plain, letterSpacing: 2, alignment: 'right' }
  const places = { lines: layoutLines(context, data, 60), glyphs: layoutGlyphs(context, data, 60) }
  // Each letter takes 10 + 2, so 'bbb' is 36 wide and begins at 24; one letter on is 36. Lines are
  // 20 * 2 = 40 high, which puts the second at y 40.
  expect(caretAt(places, 5)).toMatchObject({ x: 60 - 36 + 12, y: 40, line: 1 })
  // Behind the last letter the caret stands before its spacing, at 58.
  expect(caretAt(places, 3)).toMatchObject({ x: 60 - 2, y: 0, line: 0 })
  expect([nearestIndex(places, { x: 0, y: 50 }), nearestIndex(places, { x: 90, y: 10 })]).toEqual([4, 3])
})

it('sets words that run from right to left in their order, with the caret at their right', () => {
  const placesOf = (content: string) => {
    const data = { ...plain, content, runs: [{ start: 0, end: 2, bold: true, italic: false }] }
    return { lines: layoutLines(context, data, 200), glyphs: layoutGlyphs(context, data, 200) }
  }
  const mixed = placesOf('שלום ab 12')
  // The first letter makes the line run from right to left, while 'ab 12' keeps its own order at
  // the left. The bold run ends inside the first word, which must not disturb the order.
  expect(mixed.glyphs.map(({ x }) => x / 10)).toEqual([9, 8, 7, 6, 5, 0, 1, 2, 3, 4])
  // The caret at 0 is at the far right, and at 10 it stands behind the '2', at 5.
  expect([0, 2, 5, 10].map((at) => caretAt(mixed, at).x / 10)).toEqual([10, 8, 0, 5])
  expect([99, 61, 1].map((x) => nearestIndex(mixed, { x, y: 0 }))).toEqual([0, 4, 5])
  expect(placesOf('ab שלום!').glyphs.map(({ x }) => x / 10)).toEqual([0, 1, 2, 6, 5, 4, 3, 7])
})

it('puts no space between letters that hang together', () => {
  const data = { ...plain, content: 'سلام ab', letterSpacing: 4 }
  // Only the blank, 'a' and 'b' bring spacing: 70 + 12 = 82.
  expect(layoutLines(context, data, 200)[0]?.width).toBe(7 * 10 + 3 * 4)
  expect(layoutGlyphs(context, data, 200).map(({ x }) => x)).toEqual([72, 62, 52, 42, 28, 0, 14])
})

it('gives single words another look, and keeps it while the text changes', () => {
  const base = baseStyleOf(plain)
  const runs = applyStyleToRange(undefined, 2, 5, { bold: true }, 10, base)
  expect(runs).toEqual([{ start: 2, end: 5, bold: true, italic: false }])
  expect(applyStyleToRange(runs, 0, 10, { bold: false }, 10, base)).toBeUndefined()
  const marked: TextData = { ...plain, runs: [{ start: 4, end: 7, bold: true, italic: false }] }
  expect(changeWords(marked, 'aaa xbbb').runs).toMatchObject([{ start: 5, end: 8 }])
  expect(changeWords(marked, 'aaa bbbx').runs).toMatchObject([{ start: 4, end: 8 }])
  expect(changeWords(marked, 'bbb').runs).toMatchObject([{ start: 0, end: 3 }])
  expect(changeWords(marked, 'aaa ').runs).toBeUndefined()
  // From 1 on, two letters are gone, so the offset at 4 moves to 2.
  expect(changeWords({ ...plain, glyphOffsets: { 4: { x: 1, y: 2 } } }, 'a bbb').glyphOffsets).toEqual({
    2: { x: 1, y: 2 },
  })
  const red = restyle(marked, { color: '#ff0000' })
  expect([red.color, red.runs]).toEqual(['#ff0000', [{ start: 4, end: 7, bold: true, italic: false }]])
})
