import { expect, it } from 'vitest'
import { computeSpeechMetrics } from '~/packages/core/speech/speechMetrics'

it.each([
  [Array(150).fill('glaze').join(' '), 60, { wordsPerMinute: 150, totalWords: 150, pauseCount: 0 }],
  ['One. Two? Three!', 0, { wordsPerMinute: 0, totalWords: 3, pauseCount: 2 }],
  ['Well... is it blue?! Yes', 30, { pauseCount: 1 }],
  ['', 10, { wordsPerMinute: 0, totalWords: 0, pauseCount: 0, fillerWords: [] }],
  ['Um, so, UM, you know, the umbrella.', 10, { fillerWordCount: 3, fillerWords: ['um', 'um', 'you know'] }],
  ['Wir sind um zehn da und nicht um elf.', 10, { fillerWords: [] }],
  ['これは新しい青い器です。', 60, { totalWords: 4 }],
  ['Ehm, det er liksom blått.', 10, { fillerWordCount: 2, fillerWords: ['eh', 'liksom'] }],
])('counts pace, pauses and filler words in %j', (transcript, seconds, metrics) => {
  expect(computeSpeechMetrics(transcript, seconds)).toMatchObject(metrics)
})
