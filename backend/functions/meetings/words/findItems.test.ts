import { expect, it } from 'vitest'
import { findItems } from './findItems'

// A Wednesday.
const today = '2026-01-14'

it.each([
  [
    "Jonas Lind: I'll send the price list by Friday.",
    { text: "I'll send the price list by Friday.", type: 'task', assignee: 'Jonas Lind', dueDate: '2026-01-16' },
  ],
  ['Maya: Aiko, can you order new glaze today?', { type: 'task', assignee: 'Aiko', priority: 'high', dueDate: today }],
  ['Maya: We agreed on oak for the shelves.', { type: 'decision', dueDate: null }],
  ['Maya: I will follow up with the hotel on Wednesday.', { type: 'follow-up', dueDate: '2026-01-21' }],
  ['Maya: Jeg skal ringe verkstedet i morgen.', { type: 'task', assignee: 'Maya', dueDate: '2026-01-15' }],
])('finds what came of "%s"', (line, item) => {
  expect(findItems(line, today)).toMatchObject([item])
})

it('leaves small talk alone, and takes one sentence of several', () => {
  const talk = 'Maya: Good morning, how was the kiln?\nJonas: It was warm. I will check it tomorrow. Nothing else.'
  expect(findItems(talk, today)).toMatchObject([{ text: 'I will check it tomorrow.', assignee: 'Jonas' }])
})
