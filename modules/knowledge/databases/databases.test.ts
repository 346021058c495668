import { expect, it } from 'vitest'
import type { Json } from '~/packages/db/database.types'
import { newTeam } from '~/tools/testPeople'
import {
  arrangeRows,
  cellsFor,
  type Filter,
  filterRows,
  type Operator,
  type Property,
  type Question,
  type Row,
} from './databases'

const row = (id: string, properties: Row['properties']): Row => ({ id, properties, sort_order: 0 })

it.each<[Operator, Filter['value'], value: Row['properties'][string], passes: boolean]>([
  ['contains', '', undefined, true],
  ['contains', 'TEN', 'tenmoku', true],
  ['not_contains', 'x', undefined, true],
  ['equals', '6', 6, false],
  ['equals', '2026-05-11', { start: '2026-05-11T00:00:00.000Z' }, true],
  ['greater_than', 5, '6', false],
  ['less_than', 7, 6, true],
  ['is_empty', undefined, [], true],
  ['is_not_empty', undefined, 0, true],
  ['is_not_checked', undefined, undefined, true],
  ['starts_with' as Operator, 'x', 'y', true],
])('filters what %s %j: %j', (operator, value, cell, passes) => {
  expect(filterRows([row('a', { p: cell })], [{ property_id: 'p', operator, value }])).toHaveLength(passes ? 1 : 0)
})

it('begins a new row so that it passes what narrows the rows', () => {
  const kinds = { n: 'number', c: 'checkbox', m: 'multi_select', d: 'date', t: 'text' } as const
  const columns = Object.entries(kinds).map(([id, field_type]): Property => ({ id, name: id, field_type, config: {} }))
  const filters: Filter[] = [
    { property_id: 'n', operator: 'equals', value: 6 },
    { property_id: 'c', operator: 'is_checked' },
    { property_id: 'm', operator: 'contains', value: 'tin' },
    { property_id: 'd', operator: 'equals', value: '2026-05-11' },
    { property_id: 't', operator: 'contains', value: 'ash' },
  ]
  expect(filterRows([row('new', cellsFor(filters, columns))], filters)).toHaveLength(1)
})

const option = (id: string) => ({ id, name: id.toUpperCase(), color: '#2f5fc4' })
const properties: Property[] = [
  { id: 'title', name: 'Glaze', field_type: 'text', config: {} },
  { id: 'cone', name: 'Cone', field_type: 'number', config: {} },
  { id: 'safe', name: 'Food safe', field_type: 'checkbox', config: {} },
  { id: 'kiln', name: 'Kiln', field_type: 'select', config: { options: [option('small'), option('big')] } },
  { id: 'oxides', name: 'Oxides', field_type: 'multi_select', config: { options: [option('tin'), option('iron')] } },
  { id: 'fired', name: 'Last firing', field_type: 'date', config: {} },
  {
    id: 'state',
    name: 'Status',
    field_type: 'status',
    config: { groups: ['open', 'done'].map((id) => ({ id, name: id, options: [option(id)] })) },
  },
]
const glazes = ['Åse’s blue', 'Ash 10', 'Ash 9', 'oat', '', 'Émail', 'Zinc', 'Ash 9']

/** Rows that differ in all ways, some of them with empty cells. */
const cells = Array.from({ length: 60 }, (_, n) => ({
  ...(n % 7 !== 0 && { title: glazes[n % glazes.length] }),
  ...(n % 5 !== 0 && { cone: (n * 7) % 4 === 0 ? 6.5 : n % 11 }),
  ...(n % 3 !== 0 && { safe: n % 2 === 0 }),
  ...(n % 4 !== 0 && { kiln: n % 3 === 0 ? 'big' : 'small' }),
  ...(n % 6 !== 0 && { oxides: [['iron'], ['tin', 'iron'], ['iron', 'tin'], []][n % 4] }),
  ...(n % 8 !== 0 && { fired: { start: `2026-05-${10 + (n % 9)}T00:00:00.000Z` } }),
  ...(n % 9 !== 0 && { state: n % 2 ? 'open' : 'done' }),
}))

it('arranges rows in the page as the database does', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const page = { workspace_id: workspaceId, title: 'Glaze recipes', status: 'published' }
  const { data: made } = await client.from('pages').insert(page).select('id').single().throwOnError()
  const database = { workspace_id: workspaceId, page_id: made.id, properties: properties as unknown as Json }
  const { data: kept } = await client.from('kb_databases').insert(database).select('id').single().throwOnError()
  const added = cells.map((one) => ({
    workspace_id: workspaceId,
    database_id: kept.id,
    page_id: made.id,
    properties: one as Json,
  }))
  const { data: rows } = await client
    .from('kb_database_rows')
    .insert(added)
    .select('id, properties, sort_order')
    .throwOnError()

  const ask = (question: Partial<Question>): Question => ({ filters: [], sorts: [], group_by: null, ...question })
  const filter = (property_id: string, operator: Operator, value?: Filter['value']) =>
    ask({ filters: [{ property_id, operator, value }] })
  const questions = [
    ask({}),
    ...properties.flatMap(({ id }) => [
      ask({ sorts: [{ property_id: id, direction: 'asc' }] }),
      ask({ sorts: [{ property_id: id, direction: 'desc' }] }),
      ask({ group_by: id, sorts: [{ property_id: 'title', direction: 'asc' }] }),
      filter(id, 'is_empty'),
      filter(id, 'is_not_empty'),
      filter(id, 'contains', 'I'),
      filter(id, 'not_contains', 'i'),
    ]),
    filter('cone', 'equals', 6.5),
    filter('cone', 'not_equals', 6.5),
    filter('cone', 'greater_than', 6),
    filter('title', 'less_than', 6),
    filter('safe', 'is_checked'),
    filter('safe', 'is_not_checked'),
    filter('fired', 'equals', '2026-05-12'),
    filter('title', 'equals', 'it’s 100 % \\ "x"'),
    ask({ search: ' ash ' }),
    ask({ search: 'TIN' }),
    ask({ search: '6.5', group_by: 'kiln', filters: [{ property_id: 'state', operator: 'equals', value: 'done' }] }),
  ]
  for (const question of questions) {
    const asked = { p_database_id: kept.id, p_question: question as unknown as Json }
    const { data } = await client.rpc('read_kb_rows', asked).throwOnError()
    const found = data as unknown as { rows: Row[]; groups?: object[]; count: number }
    const here = arrangeRows(rows as Row[], question, properties)
    expect([question, found.count, found.groups, found.rows.map(({ id }) => id)]).toEqual([
      question,
      here.rows.length,
      here.groups,
      here.rows.map(({ id }) => id),
    ])
  }
})
