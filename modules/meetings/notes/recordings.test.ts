import { expect, it } from 'vitest'
import { writeCaptions, writeTranscript } from './detail/exports'
import { matchPersonToMember, placeOfItem } from './recordings'

const recording = {
  title: 'Q3 Review: Sales/Ops',
  created_at: '2024-03-05T10:00:00Z',
  duration_seconds: 65,
  text: 'We keep it.',
  edited_text: 'We keep the price.',
}

it('writes the corrected words under a name that every system takes', () => {
  const { name, content } = writeTranscript(recording, 'md')
  expect(name).toBe('q3-review--sales-ops.md')
  expect(content).toMatch(
    /^# Q3 Review: Sales\/Ops\n\n\*\*Date:\*\* .+\n\*\*Duration:\*\* 1:05\n\n---\n\nWe keep the price\.$/,
  )
  const untitled = writeTranscript({ ...recording, title: '' }, 'md')
  expect([untitled.name, untitled.content.split('\n')[0]]).toEqual([
    'transcript-2024-03-05.md',
    '# transcript-2024-03-05',
  ])
})

it('writes captions of two lines at most, a new one for each speaker', () => {
  const words = [
    { text: 'Then', start: 3661.5, end: 3661.8, speaker_id: 'a' },
    { text: 'we', start: 3661.8, end: 3662, speaker_id: 'a' },
    { text: 'Good.', start: 3662.1, end: 3662.4, speaker_id: 'b' },
  ]
  expect(writeCaptions(recording, words, 'vtt').content).toBe(
    'WEBVTT\n\n1\n01:01:01.500 --> 01:01:02.000\nThen we\n\n2\n01:01:02.100 --> 01:01:02.400\nGood.\n',
  )
  expect(writeCaptions(recording, words, 'srt').content).toMatch(/^1\n01:01:01,500/)
})

const member = (user_id: string, display_name: string, email: string, first_name: string | null = null) => ({
  user_id,
  display_name,
  email,
  first_name,
  last_name: null,
  avatar_url: null,
})
const members = [
  member('1', 'Jonas Lind', 'jonas@halden.example'),
  member('2', 'J. Smith', 'js@halden.example', 'Jane'),
  member('3', 'Åse', 'kiln.master@halden.example'),
  member('4', 'Anna Moe', 'anna@halden.example'),
  member('5', 'Anna Berg', 'anna.berg@halden.example'),
]
it.each([
  ['Jonas', '1'],
  ['jane', '2'],
  ['Kiln Master', '3'],
  ['Speaker 2', undefined],
  ['speaker_3', undefined],
  ['Unassigned', undefined],
  ['Maya', undefined],
  ['Anna Berg', '5'],
  ['Anna', undefined],
])('knows whom the notes call %s', (name, id) => expect(matchPersonToMember(name, members)?.user_id).toBe(id))

it('leads from a promise to where it was given', () => {
  const turns = [
    { speaker: 'Maya', text: 'The margin is 39 percent.', start: 0, end: 4 },
    { speaker: 'Jonas', text: "Good. I'll send Henrik the store plans tomorrow.", start: 5, end: 9 },
  ]
  expect(placeOfItem({ text: 'Send Henrik the store plans' }, turns)).toBe(5)
  expect(placeOfItem({ text: 'Order oak for the shelves' }, turns)).toBeUndefined()
})
