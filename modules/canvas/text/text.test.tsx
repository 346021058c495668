/*
 * Checks how texts are styled, listed, pasted, corrected, spaced and bent, from small markup to
 * exact results. The tests call the functions directly, without an editor or a design store, and
 * build on one shared `element`, which they copy to vary it. Those that need nodes mostly get a
 * root from `write`, and several make a round trip: they show or change lines in the DOM, then
 * read them back with `readText`.
 */
import { expect, it } from 'vitest'
import { textPathData, withRoomBeyond } from '~/shared/drawing/elements/text/textPath'
import { justifyWrappedLines } from '~/shared/drawing/elements/text/textLines'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { checkSpelling } from './checkSpelling'
import { fitFontSizeToBox } from '~/shared/drawing/elements/text/fittedText'
import { closestFontWeight, registerFontCapabilities } from '~/shared/fonts/fontWeights'
import { lineHeightWithSpacing, normalizeNoWrapText } from './lineHeight'
import { pasteText } from './pasteText'
import { readText } from '~/shared/drawing/elements/text/readText'
import { normalizeStyleSpans, wrapRangeInStyleSpan } from '~/shared/drawing/elements/text/styleSpans'
import { applyAutoList, showText } from '~/shared/drawing/elements/text/textLinesField'
import { replaceWords } from './replaceWords'
import { textPatch } from './textPatch'
import { addBrandCharacterStyles, matchParagraphStyle } from './textStyles'
import { rangeOf } from '~/shared/drawing/elements/text/textPlaces'

const element: CanvasElement = { id: 'text', type: 'text', fontSize: 20, fontWeight: '400', text: '' }

/**
 * The root stands in the document because the selection can only lie there, and it replaces what
 * the test before left behind.
 */
function write(markup: string): HTMLElement {
  const root = document.createElement('div')
  document.body.replaceChildren(root)
  root.innerHTML = markup
  return root
}

// A word follows the new look only if its own value repeats that of the text. At 20 pixels a span
// of 20 is dropped and goes to 24 with the rest, while one of 60 stays. In a text of 700 the bold
// tag goes, and 300 stays.
it.each([
  ['keeps the size of a large word', { fontSize: 24 }, '<span style="font-size: 60px;">Sale</span> now'],
  ['lets a word follow that only repeats the size of the text', { fontSize: 24 }, 'Sale now'],
  [
    'ends bold for all words that were as bold as the text',
    { fontWeight: '400' },
    'Sale <span style="font-weight: 300;">now</span>',
  ],
])('%s', (_what, look, after) => {
  const before = {
    'Sale now': '<span style="font-size: 20px">Sale</span> now',
    'Sale <span style="font-weight: 300;">now</span>': '<b>Sale</b> <span style="font-weight: 300;">now</span>',
  }[after]
  const text = { ...element, fontWeight: 'fontWeight' in look ? '700' : '400', richText: before ?? after }
  expect(textPatch(text, look).richText).toBe(after)
})

// The line break counts as one place: two stands at 4 to 7, three at 8 to 13. The underlined span
// has to be split, since a line drawn by an outer span would still show through words that say
// none.
it('gives marked words a look across lines, and ends an underline for some of the words under it', () => {
  const root = write('one two<div><span style="text-decoration-line: underline;">three four</span></div>')
  wrapRangeInStyleSpan(rangeOf(root, { start: 4, end: 13 }), { 'font-weight': '700', 'text-decoration-line': 'none' })
  normalizeStyleSpans(root)
  expect(readText(root, element).text).toBe('one two\nthree four')
  const looks = [...root.querySelectorAll('span')].map((span) => [
    span.textContent,
    span.style.fontWeight,
    span.style.textDecorationLine,
  ])
  expect(looks).toEqual([
    ['two', '700', 'none'],
    ['three', '700', 'none'],
    [' four', '', 'underline'],
  ])
})

it('takes the colour behind a text away for some of its words', () => {
  const root = write('<span style="background-color: yellow;">Red clay</span>')
  wrapRangeInStyleSpan(rangeOf(root, { start: 0, end: 3 }), { 'background-color': '' })
  normalizeStyleSpans(root)
  expect(root.innerHTML).toBe('Red<span style="background-color: yellow;"> clay</span>')
})

// Only the first line has another of its paragraph below it, as the empty line ends that
// paragraph. Five elements go in and four come out: the empty one in front counts as no line.
it('lets the lines of a justified paragraph run to both edges, but not its last one', () => {
  const root = write(justifyWrappedLines('<i></i><div>One</div><div>two</div><div><br></div><div>three</div>'))
  const lines = Array.from(root.children, (line) => (line as HTMLElement).style.textAlignLast)
  expect(lines).toEqual(['justify', '', '', ''])
})

it('makes a list of a text whose words keep their look, and reads it back line by line', () => {
  const text = {
    ...element,
    text: 'Red clay\nGlaze',
    richText: '\nRed <span style="color: red;">clay</span><div>Glaze</div>',
  }
  const list = { ...text, ...applyAutoList(text, 'ordered') }
  expect(list).toMatchObject({
    listType: 'ordered',
    orderedStyle: 'decimal',
    lineBullets: [true, true],
    richText: text.richText,
  })
  const root = write('')
  showText(root, list)
  const [first, second] = Array.from(root.children) as HTMLElement[]
  expect([first?.dataset.marker, second?.dataset.marker]).toEqual(['1.', '2.'])
  // Taking the mark off one line turns only its own bullet to false; the text is still an ordered
  // list.
  delete second?.dataset.list
  const read = readText(root, list)
  expect(read).toMatchObject({ text: 'Red clay\nGlaze', lineBullets: [true, false], listType: 'ordered' })
  expect(read.richText).toContain('Red <span style="color: red;">clay</span>')
})

// The break at the very start makes no line. The other two part the words into three, although the
// last one lies within a span.
it('sees the lines of a text that breaks by itself, also within a word of another look', () => {
  const text = { ...element, richText: '\nClay\nPine <span style="color: red;">and\nSand</span>' }
  expect(applyAutoList(text, 'bullet').lineBullets).toHaveLength(3)
})

it('opens an imported text that has nothing but runs with their looks', () => {
  const root = write('')
  const runs = [
    { text: 'Pine ', fontSize: 20 },
    { text: '<b>', fontSize: 60 },
  ]
  showText(root, { ...element, text: undefined, content: runs })
  expect(readText(root, element).content?.at(-1)).toMatchObject({ text: '<b>', fontSize: 60 })
})

it('takes bold, links and lists from a web page, but not its sizes, colours and scripts', () => {
  const root = write('Now: ')
  getSelection()?.selectAllChildren(root)
  getSelection()?.collapseToEnd()
  const html = `<i></i><p style="font-size: 40px; color: red">New <b>glazes</b> <a href="https://halden.example" onclick="x()">here</a></p>
    <ul><li>Pine</li><li>Sand</li></ul><script>alert(1)</script>`
  pasteText(root, { html, text: '' })
  const { text, richText, lineBullets } = readText(root, element)
  expect(text).toBe('Now: New glazes here\nPine\nSand')
  expect(lineBullets).toEqual([false, true, true])
  expect(richText).toContain('font-weight: 700')
  expect(richText).toContain('href="https://halden.example"')
  expect(richText).not.toMatch(/40px|red|onclick|script/)
})

it('finds the weight that a family has', () => {
  const variants = [300, 500].map((weight) => ({ weight, style: 'normal' }))
  registerFontCapabilities([{ family_name: 'Kiln Sans', font_variants: variants }])
  // 400 is as far from 300 as from 500, and the lighter one wins. The family is found whatever its
  // capitals.
  const found = [
    closestFontWeight('kiln sans', 400),
    closestFontWeight('Playfair Display', '400'),
    closestFontWeight('Unknown', '600'),
  ]
  expect(found).toEqual(['300', '600', '400'])
})

it('moves the lines of a text apart, and its paragraphs with them', () => {
  const markup = '<div>One</div><div style="margin-top: 10px;">Two</div><div style="margin-top: 10px;">Three</div>'
  // Lines are 24 pixels apart, 1.2 times 20, and the space of 10 makes 34 the most frequent
  // distance. Going to 40 adds 6, so 10 becomes 16, and the line height is 40 / 20 = 2. The first
  // paragraph keeps its indent.
  const spaced = lineHeightWithSpacing(markup, [], 40, 20)
  expect(spaced).toMatchObject({ lineHeight: 2, paragraphIndents: [{}, { spaceBefore: 16 }, { spaceBefore: 16 }] })
})

it('gives the smallest size where none fits', () => {
  expect([fitFontSizeToBox((size) => size * 2, 47), fitFontSizeToBox(() => 100, 50)]).toEqual([23, 8])
})

// The circle stops at 19.999, just short of its start at 20, because SVG draws no arc whose ends
// are the same point. A custom curve without a path of its own is a straight line at half the
// height, 80 / 2 = 40.
it.each([
  ['arc-up', 200, 100, undefined, 100, 'M 10,90 Q 100,10 190,90'],
  ['arc-down', 200, 100, undefined, 0, 'M 10,30 Q 100,70 190,30'],
  ['circle', 40, 30, undefined, 0, 'M 20,5 A 10,10 0 1 1 19.999,5'],
  ['custom', 300, 80, undefined, 0, 'M 0,40 L 300,40'],
] as const)('bends a text as %s', (kind, width, height, own, curvature, path) => {
  expect(textPathData(kind, width, height, own, curvature)).toBe(path)
})

// The path runs on for 20000 in the direction it has at its end for left, at its start for right,
// and at both for center. From 0,0 to 30,40 that direction is 0.6 and 0.8, hence 12000 and 16000.
// A closed path gets a line back to its start instead of the Z, and goes on from there.
it.each([
  ['M 0,40 L 300,40', 'left', 'M 0,40 L 300,40 L 20300,40'],
  ['M 0,40 L 300,40', 'right', 'M -20000,40 L 0,40 L 300,40'],
  ['M 0,0 C 0,0 30,40 30,40', 'center', 'M -12000,-16000 L 0,0 C 0,0 30,40 30,40 L 12030,16040'],
  ['M 20,5 A 10,10 0 1 1 20,5', 'left', 'M 20,5 A 10,10 0 1 1 20,5 L 20020,5'],
  ['M 0,0 L 30,0 L 30,40 Z', 'left', 'M 0,0 L 30,0 L 30,40 L 0,0 L -12000,-16000'],
])('lets words run straight on beyond the curve %s, %s', (curve, align, whole) => {
  expect(withRoomBeyond(curve, align)).toBe(whole)
})

// A doubled word is a mistake in the first case, but no no, ok ok and a a are not. A correction
// keeps the capital of the word.
it.each([
  ['We recieve the the jars', ['receive', 'the']],
  ['No no, ok ok, a a: Recieve it', ['Receive']],
  ['I don´t, it’s, he don´t, ‘so’', ["don't"]],
])('finds the mistakes in "%s"', (words, corrections) => {
  expect(checkSpelling(words, 'Note', 'en').map(({ suggestion }) => suggestion)).toEqual(corrections)
})

it('puts a word right without changing how it looks', () => {
  const text = { ...element, text: 'We recieve jars', richText: '\nWe <span style="color: red;">recieve</span> jars' }
  // `replaceWords` inserts into the text node where the range starts, so that has to be the one
  // within the span: 3 places come before the wrong word, which takes the next 7.
  expect(replaceWords(text, { start: 3, end: 10 }, 'receive').richText).toContain(
    '<span style="color: red;">receive</span>',
  )
})

it('names the style that a text follows in all that both say, and adds those of the brand once', () => {
  const style = (id: string, properties: object) => ({ id, name: id, properties })
  const text = { ...element, fontFamily: 'Sora', lineHeight: 1.2 }
  const whole = { fontFamily: 'Sora', fontSize: 20, fontWeight: 'normal', lineHeight: 1.2 }
  const styles = [style('few', { fontFamily: 'Sora' }), style('other', { ...whole, fontSize: 21 }), style('own', whole)]
  // The first style agrees too, but says less, and the second differs by one pixel. The last
  // matches in all four, with normal taken as 400.
  expect(matchParagraphStyle(text, styles)).toBe('own')
  const kit = { fonts: [{ name: 'Text', family: 'Sora' }], colors: [{ name: 'Sand', hex: '#eee', role: 'background' }] }
  const added = addBrandCharacterStyles(kit, [])
  expect(added.map(({ name, properties }) => [name, properties])).toEqual([
    ['Brand: Text', { fontFamily: 'Sora', fontWeight: '400' }],
  ])
  expect(addBrandCharacterStyles(kit, added)).toEqual([])
})

it('puts the lines of an imported paragraph together when it begins to wrap', () => {
  const lines = [
    'Wash the bowl by hand, and',
    'dry it with a cloth.',
    '• No dishwasher',
    'It keeps its glaze for years',
    'that way.',
  ]
  const joined = [
    'Wash the bowl by hand, and dry it with a cloth.',
    '• No dishwasher',
    'It keeps its glaze for years that way.',
  ]
  const imported = { ...element, noWrap: true, richText: undefined, content: undefined, text: lines.join('\n') }
  expect(normalizeNoWrapText(imported)?.text).toBe(joined.join('\n'))
  const markup = lines.map((line) => `<div>${line.replace('bowl', '<span style="font-weight: 700">bowl</span>')}</div>`)
  const styled = normalizeNoWrapText({ ...imported, richText: markup.join('') })
  expect(styled?.text).toBe(joined.join('\n'))
  expect(styled?.richText).toMatch(/700[^>]*>bowl/)
  const poster = ['“Rivers of Mexico”', 'From 4 May until 30 June 2019', 'Free entry · 12 Lake Road'].join('\n')
  // Short lines that don't run on stay apart. The patch is spread last, so that a text it had
  // joined would show here.
  expect({ ...imported, text: poster, ...normalizeNoWrapText({ ...imported, text: poster }) }.text).toBe(poster)
})

it.each([
  ['left', 100],
  ['right', 124],
  ['center', 112],
] as const)('keeps an imported line, aligned %s, in its place when it begins to wrap', (textAlign, x) => {
  const line = { ...element, noWrap: true, fontSize: 40, width: 300, x: 100, textAlign }
  // At size 40 the box gives up 24 of its width. To keep the right edge, x moves by all 24; to
  // keep the middle, by 12; a line aligned left stays where it is.
  expect(normalizeNoWrapText(line)).toEqual({ noWrap: false, width: 276, x })
})
