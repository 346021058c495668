import { expect, it } from 'vitest'
import type { KnownItem } from './catalogueItems'
import { knownNodes } from './draftNodes'

const item = (item_type: string, item_key: string, entity_type: string | null = null): KnownItem => ({
  item_type,
  item_key,
  display_name: item_key,
  entity_type,
  context_schema: { entity: { label: 'Deal', fields: [{ key: 'deal.stage', label: 'Stage', type: 'text' }] } },
  params_schema: {
    fields: [
      { key: 'title', label: 'Title', type: 'text' },
      { key: 'assign_to', label: 'For', type: 'people' },
    ],
  },
})
const items = [item('trigger', 'deal.won', 'deal'), item('action', 'create_task'), item('action', 'close_task', 'task')]
const won = { type: 'trigger', category: 'deal.won', config: { schedule: { frequency: 'daily' } } }
const task = {
  type: 'action',
  category: 'create_task',
  config: { title: 'Pack', assign_to: [{ type: 'role' }], evil: 'x' },
}
const where = (field: string, operator: string) => ({
  type: 'condition',
  category: '',
  config: { conditions: [{ field, operator, value: 'won' }] },
})

it('takes of an answer only steps, settings and fields that the catalogue has', () => {
  const nodes = [
    won,
    where('deal.stage', 'equals'),
    where('deal.secret', 'equals'),
    where('deal.stage', 'gt'),
    task,
    { type: 'action', category: 'close_task', config: {} },
    { type: 'action', category: 'drop_tables', config: {} },
  ]
  expect(knownNodes({ nodes }, items)).toEqual([
    { type: 'trigger', category: 'deal.won', config: {} },
    { ...where('deal.stage', 'equals'), category: 'condition' },
    { type: 'action', category: 'create_task', config: { title: 'Pack' } },
  ])
  expect(knownNodes({ nodes: [{ ...won, category: 'moon.full' }, task] }, items)).toEqual([])
  expect(knownNodes({ nodes: [won] }, items)).toEqual([])
})
