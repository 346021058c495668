import { expect, it } from 'vitest'
import {
  addWord,
  correctWord,
  cutCaptions,
  overrideWord,
  removeWord,
  toggleLineBreak,
  toggleZoom,
} from './captionEdits'
import { newCaptions, readCaptionData, storedCaptions, type CaptionData } from './captionData'

/** "We made forty for Hana. Pure cobalt glaze.", a word each second, with Hana bleeped, cobalt large and a line before "for". */
const captions = (): CaptionData => {
  const texts = 'We made forty for Hana. Pure cobalt glaze.'.split(' ')
  const words = texts.map((text, index) => ({ text, start: index, end: index + 0.9 }))
  const data = { ...newCaptions(words, 8), censoredWordIndices: [4], splitPointIndices: [0, 3, 5] }
  return overrideWord(data, 6, { scale: 1.5 })
}
const marked = ({ words, censoredWordIndices, wordOverrides, splitPointIndices }: CaptionData) => ({
  bleeped: censoredWordIndices.map((index) => words[index]?.text),
  large: wordOverrides.map(({ wordIndex }) => words[wordIndex]?.text),
  lines: splitPointIndices.map((index) => words[index]?.text),
})
const before = { bleeped: ['Hana.'], large: ['cobalt'], lines: ['We', 'for', 'Pure'] }

it.each<[string, (data: CaptionData) => CaptionData, Partial<typeof before>]>([
  ['a word is added before them', (data) => addWord(data, 0, 'have'), {}],
  ['a word is added at the very start', (data) => addWord(data, -1, 'Today'), { lines: ['Today', 'for', 'Pure'] }],
  ['a word is added behind the bleeped one', (data) => addWord(data, 4, 'Yes.'), {}],
  ['a word is taken away', (data) => removeWord(data, 1), {}],
  ['the first word of a line goes', (data) => removeWord(data, 3), { lines: ['We', 'Hana.', 'Pure'] }],
  ['the bleeped word itself goes', (data) => removeWord(data, 4), { bleeped: [] }],
  ['a word is emptied', (data) => correctWord(data, 2, ' '), {}],
  ['a silence is cut out', (data) => cutCaptions(data, [{ start: 0.9, end: 3 }]), {}],
])('keeps bleep, size and lines with their own words when %s', (_, change, differs) => {
  const data = change(captions())
  expect(marked(data)).toEqual({ ...before, ...differs })
  expect(
    data.words.every(({ start, end }, index) => start <= end && start >= (data.words[index - 1]?.start ?? 0)),
  ).toBe(true)
})

it('never shortens the bleep over a name for a new word', () => {
  const close = captions()
  const words = close.words.map((word) => ({ ...word, end: word.start + 1 }))
  const { start, end } = addWord({ ...close, words }, 4, 'Yes.').words[4]!
  expect([start, end]).toEqual([4, 5])
})

it('breaks a line elsewhere and joins it again, and comes closer for one sentence', () => {
  const split = toggleLineBreak(captions(), 7)
  expect(marked(split).lines).toEqual(['We', 'for', 'Pure', 'glaze.'])
  expect(marked(toggleLineBreak(split, 3)).lines).toEqual(['We', 'Pure', 'glaze.'])
  const near = toggleZoom(captions(), 6)
  expect(near.zoomKeyframes).toEqual([{ startTime: 5, endTime: 7.9, scale: 1.25 }])
  expect(toggleZoom(near, 5).zoomKeyframes).toEqual([])
})

it('moves fields and words along with what is cut out of the film', () => {
  const field = { id: 'a', x: 0, y: 0, width: 0.2, height: 0.1, startTime: 4, endTime: 6 }
  const cut = cutCaptions({ ...captions(), blurRegions: [field] }, [
    { start: 0, end: 1 },
    { start: 5, end: 7 },
  ])
  expect(cut.words.map(({ text, start }) => [text, start])).toEqual([
    ['made', 0],
    ['forty', 1],
    ['for', 2],
    ['Hana.', 3],
    ['glaze.', 4],
  ])
  expect(cut).toMatchObject({ duration: 5, blurRegions: [{ startTime: 3, endTime: 4 }] })
})

it('reads what it has stored, and nothing out of anything else', () => {
  expect(readCaptionData(storedCaptions(captions()))).toEqual(captions())
  expect(readCaptionData({ words: 'none' })).toBeUndefined()
  expect(readCaptionData(null)).toBeUndefined()
})
