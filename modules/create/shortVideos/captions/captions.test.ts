import { expect, it } from 'vitest'
import {
  captionDataEqual,
  scoreWordImportance,
  segmentPhrases,
  segmentWords,
  splitKaraoke,
  wordsToCleanSrt,
  wordsToSrt,
  type CaptionWord,
} from './captions'

const said = (...words: [text: string, start: number, end: number][]): CaptionWord[] =>
  words.map(([text, start, end]) => ({ text, start, end }))
const evenly = (...texts: string[]) =>
  said(...texts.map((text, index): [string, number, number] => [text, index / 2, index / 2 + 0.4]))

it('ends a caption where it is full, and in a long pause', () => {
  const sizes = (words: CaptionWord[]) => segmentWords(words).map(({ words: own }) => own.length)
  expect(sizes(said(['a', 0, 0.2], ['b', 0.3, 0.5], ['c', 1.2, 1.4]))).toEqual([2, 1])
  expect(sizes(said(['a', 0, 0.5], ['b', 1, 1.5]))).toEqual([2])
  expect(sizes(evenly('a', 'b', 'c', 'd', 'e', 'f', 'g'))).toEqual([3, 3, 1])
})

it.each([
  ['a third into a short pause', 1.06, 'one'],
  ['late in a short pause', 1.14, 'two'],
  ['a moment into a long pause', 2.2, 'two'],
  ['later in a long pause', 2.3, undefined],
  ['a moment after the end', 4.2, 'three'],
  ['long after the end', 4.3, undefined],
  ['before the beginning', -1, undefined],
])('marks %s the right word', (_, time, marked) => {
  const words = said(['one', 0, 1], ['two', 1.2, 2], ['three', 3, 4])
  const { spoken, current, remaining } = splitKaraoke({ words }, time)
  expect(current?.text).toBe(marked)
  expect([...spoken, ...(current ? [current] : []), ...remaining]).toEqual(words)
  expect(splitKaraoke({ words }, time - 0.3, 300).current?.text).toBe(marked)
})

it('gives weighty words more room, and an enlarged one a phrase of its own', () => {
  const [loud, quiet] = scoreWordImportance(said(['FANTASTI!', 0, 0.7], ['the', 2, 2.1]))
  expect(loud?.importance).toBe(1)
  expect(quiet?.importance).toBeCloseTo(0.3)
  const phrases = segmentPhrases(evenly('so', 'pure', 'cobalt', 'melts'), [{ wordIndex: 2, scale: 2 }])
  expect(phrases.map(({ text, sizeMultiplier, isBigWord }) => [text, sizeMultiplier, isBigWord])).toEqual([
    ['so pure', 1.25, false],
    ['cobalt', 2, true],
    ['melts', 1.25, false],
  ])
})

it('writes subtitles that players read', () => {
  expect(wordsToSrt(said(['Pure', 0, 0.4], ['cobalt.', 0.5, 1]))).toBe(
    '1\n00:00:00,000 --> 00:00:01,000\nPure cobalt.\n',
  )
  const late = said(['Late', 3661.5, 3662.9996])
  expect(wordsToSrt(late)).toContain('01:01:01,500 --> 01:01:03,000')
  const clean = wordsToCleanSrt(said(['One', 0, 1], ['[music]', 2, 3], ['two', 4, 5]))
  expect(clean).toBe('1\n00:00:00,000 --> 00:00:01,000\nOne\n\n2\n00:00:04,000 --> 00:00:05,000\ntwo\n')
  expect(wordsToCleanSrt([])).toBe('')
})

it('knows captions again that were stored, and notices a moved field', () => {
  const region = { id: 'a', x: 0, y: 0, width: 1, height: 1, startTime: 0, endTime: 1 }
  const data = {
    words: evenly('a'),
    wordOverrides: [],
    censoredWordIndices: [0],
    splitPointIndices: [],
    zoomKeyframes: [],
    blurRegions: [region],
  }
  const stored = { ...data, words: [{ end: 0.4, start: 0, text: 'a' }] }
  expect(captionDataEqual(data, stored)).toBe(true)
  expect(captionDataEqual(data, { ...data, blurRegions: [{ ...region, x: 0.1 }] })).toBe(false)
})
