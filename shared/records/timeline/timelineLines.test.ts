import { expect, it } from 'vitest'
import type { Json } from '~/packages/db/database.types'
import { timelineLines, type TimelineRow } from './timelineLines'

function edit(minute: number, updates: Json, previous: Json = {}, actor_id = 'maya'): TimelineRow {
  return {
    id: `${minute}`,
    source: 'change',
    activity_type: 'updated',
    happened_at: `2026-05-14T09:${String(minute).padStart(2, '0')}:00Z`,
    actor_id,
    title: 'Updated deal: Retail launch: 14 stores',
    description: '',
    direction: '',
    entity_type: 'deal',
    entity_id: 'launch',
    contact_id: '',
    contact_name: '',
    metadata: { updates, previous },
  }
}

const changes = (...rows: TimelineRow[]) => timelineLines(rows).map((line) => line.changes)

it('reads several edits within minutes as one, from the first value to the last', () => {
  const [line] = timelineLines([
    edit(8, { value: 128 }, { value: 101 }),
    edit(5, { stage: 'won' }, { stage: 'lead' }),
    edit(2, { value: 101 }, { value: 94 }),
  ])
  expect(line?.changes).toEqual([
    { field: 'value', from: 94, to: 128 },
    { field: 'stage', from: 'lead', to: 'won' },
  ])
  expect(line?.record).toEqual({ id: 'launch', name: 'Retail launch: 14 stores' })
})

it('keeps apart what others did, and what was done much later', () => {
  expect(changes(edit(50, { value: 3 }), edit(30, { value: 2 }), edit(28, { value: 1 }, {}, 'jonas'))).toHaveLength(3)
})

it('tells each step of an order, however fast they follow', () => {
  const step = (minute: number, from: string, to: string) => ({
    ...edit(minute, { status: to }, { status: from }),
    description: `status: ${from} → ${to}`,
  })
  expect(changes(step(3, 'confirmed', 'shipped'), step(2, 'draft', 'confirmed'))).toHaveLength(2)
})

it('tells nothing of a change that was taken back at once, or that changed nothing', () => {
  const [there, back] = [edit(1, { stage: 'won' }, { stage: 'lead' }), edit(2, { stage: 'lead' }, { stage: 'won' })]
  expect(changes(back, there)).toEqual([])
  expect(changes(edit(1, { stage: 'lead' }, { stage: 'lead' }))).toEqual([])
})

it('begins with what was made, also where it was changed at the same moment', () => {
  const made = { ...edit(1, {}), activity_type: 'created' }
  const kinds = timelineLines([edit(2, { value: 2 }), made, edit(1, { stage: 'won' }, {}, 'jonas')])
  expect(kinds.map((line) => [line.activity_type, line.actor_id])).toEqual([
    ['updated', 'maya'],
    ['updated', 'jonas'],
    ['created', 'maya'],
  ])
})
