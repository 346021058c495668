import { expect, it } from 'vitest'
import { overallStatusOf, sentenceTimes, unfinishedStages } from './recording'
import { buildSpeakerHints, groupWordsIntoTurns, mapSpeakersToParticipants, timeSentences } from './speakers'

const start = new Date('2026-05-13T13:00:00Z')
const at = (seconds: number) => start.getTime() + seconds * 1000
const talker = (name: string, from: number, until: number) => ({
  userId: name,
  name,
  intervals: [[at(from), at(until)] as [number, number]],
})

it('counts who really spoke, and leaves out pauses of the recording', () => {
  const people = [talker('Maya', 0, 40), talker('Jonas', 40, 52), talker('Aiko', 52, 55), talker('Samir', -9, -1)]
  const hints = buildSpeakerHints(people, start, at(60), [[at(45), at(50)]])
  expect(hints).toMatchObject({ num_speakers: 2, recording_started_at: start.toISOString() })
  expect(hints?.participants.map(({ intervals }) => intervals)).toEqual([[[0, 40]], [[40, 47]], [[47, 50]]])
  expect(buildSpeakerHints(people.slice(0, 1), start, at(60))).not.toHaveProperty('num_speakers')
  expect(buildSpeakerHints(people, null)).toBeNull()
})

it.each([
  ['a clear lead', 10, [5, 3], 'A'],
  ['a lead that is too small', 10, [5, 4], undefined],
  ['two who were heard alike', 10, [5, 5], undefined],
  ['half a second', 1, [0.5, 0], undefined],
])('names a voice by %s', (_, length, heard, name) => {
  let from = 0
  const participants = heard.map((seconds, index) => {
    const intervals: [number, number][] = [[from, (from += seconds)]]
    return { user_id: String(index), name: 'AB'.charAt(index), intervals }
  })
  const names = mapSpeakersToParticipants([{ speaker: 'speaker_0', start: 0, end: length }], participants)
  expect(names.get('speaker_0')).toBe(name)
})

it('makes turns of words, with a time for each sentence', () => {
  const words = [
    { text: 'Then', speaker_id: 'a', start: 1, end: 1.2 },
    { text: 'we', speaker_id: 'a', start: 1.2, end: 1.4 },
    { text: 'keep', speaker_id: 'a', start: 1.4, end: 1.6 },
    { text: 'it.', speaker_id: 'a', start: 1.6, end: 2 },
    { type: 'audio_event', text: '(laughs)', start: 2, end: 3 },
    { text: 'Good.', speaker_id: 'a', start: 3, end: 3.4 },
    { text: 'Yes.', speaker_id: 'b', start: 4, end: 4.5 },
  ]
  const turns = timeSentences(groupWordsIntoTurns(words), words)
  expect(turns).toEqual([
    { speaker: 'a', text: 'Then we keep it. Good.', start: 1, end: 4, times: [1, 3] },
    { speaker: 'b', text: 'Yes.', start: 4, end: 4.5, times: [4] },
  ])
  // A corrected turn has another number of sentences.
  expect(sentenceTimes({ speaker: 'a', text: 'Abcd. Efgh. Ijkl.', start: 0, end: 17, times: [0] })).toEqual([0, 6, 12])
  expect(groupWordsIntoTurns([])).toEqual([])
})

it('knows how far a recording has come, and what is still to be done', () => {
  const stages = { detecting_speakers: 'complete', generating_title: 'failed', summarising_ai: 'pending' } as const
  expect([overallStatusOf(stages), unfinishedStages(stages)]).toEqual([
    'partial_failure',
    ['generating_title', 'summarising_ai'],
  ])
  expect(unfinishedStages(null)).toHaveLength(4)
  expect(unfinishedStages({ detecting_speakers: 'complete' })).toEqual([])
  expect(overallStatusOf({ detecting_speakers: 'failed', generating_title: 'processing' })).toBe('processing')
})
