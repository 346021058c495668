import { expect, it } from 'vitest'
import { liveTalks } from './liveTalks'

const at = (clock: string) => `2026-05-14T${clock}:00Z`
const call = { other_number: '+4791234567', ai_handled: true, created_by: null, contact: null }
const thread = {
  external_number: '+4798765432',
  last_message_preview: 'Is it ready?',
  ai_enabled: false,
  taken_over_by: null,
  contact: { full_name: 'Mats Haugen' },
}

it('shows a caller once, by the latest call, and who waits for a person first', () => {
  const calls = [
    { ...call, id: 'second', created_at: at('09:10') },
    { ...call, id: 'first', created_at: at('09:05') },
    {
      ...call,
      id: 'ours',
      other_number: '+4790000000',
      ai_handled: false,
      created_by: 'maya',
      created_at: at('09:20'),
    },
  ]
  const threads = [{ ...thread, id: 'text', wants_person: true, last_message_at: at('08:30') }]
  const talks = liveTalks({ chats: [], calls, threads }, () => 'Maya')
  expect(talks.map(({ id, holder }) => [id, holder?.name])).toEqual([
    ['text', undefined],
    ['ours', 'Maya'],
    ['second', undefined],
  ])
})
