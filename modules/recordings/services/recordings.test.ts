import { expect, it } from 'vitest'
import { clipsIn, mentionPieces, recordingAiStatus, timestampedTranscript } from './recordings'

it('keeps highlights within the film, and drops what is none', () => {
  const answer = `Here they are: ${JSON.stringify([
    { start: -5, end: 40, title: 'x'.repeat(100), summary: 'How thick it must be.' },
    { start: 30, end: 20, title: 'Backwards' },
    { start: 90, end: 130 },
    { start: 120, end: 150, title: 'After the end' },
    { start: '1', end: 9 },
  ])}`
  expect(clipsIn(answer, 100, 'Highlight')).toEqual([
    { start: 0, end: 40, title: 'x'.repeat(80), summary: 'How thick it must be.' },
    { start: 90, end: 100, title: 'Highlight' },
  ])
  expect(clipsIn('There is nothing worth showing.', null, 'Highlight')).toEqual([])
})

it('says how far the texts of a recording are', () => {
  const keyOf = (recording: Parameters<typeof recordingAiStatus>[0]) => recordingAiStatus(recording).key
  expect(keyOf({ status: 'shared', summary: 'Thick' })).toBe('aiStatusShared')
  expect(keyOf({ status: null, summary: 'Thick', transcript: 'Thick' })).toBe('aiStatusSummaryReady')
  expect(keyOf({ transcript: 'Thick' })).toBe('aiStatusTranscribed')
  expect(keyOf({})).toBe('aiStatusNotProcessed')
})

it('sets off who is named, and no address', () => {
  const pieces = (text: string) =>
    mentionPieces(text).map((piece) => (piece.isMention ? `<${piece.text}>` : piece.text))
  expect(pieces('Ask @Freya or @Aiko!')).toEqual(['Ask ', '<@Freya>', ' or ', '<@Aiko!>', ''])
  expect(pieces('Write to maya@halden.example')).toEqual(['Write to maya@halden.example'])
})

it('gives a transcript its times, ten seconds to a line', () => {
  const words = [0, 4, 9, 11, 75].map((start, at) => ({ text: 'abcde'[at]!, start, end: start + 1 }))
  expect(timestampedTranscript(words, '')).toBe('[0:00] a b c\n[0:11] d\n[1:15] e')
  expect(timestampedTranscript(null, 'As it was said')).toBe('As it was said')
})
