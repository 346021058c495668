import { beforeAll, expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'viewer'>>>

async function ask(request: object, { who = 'owner' as 'owner' | 'viewer', id = crypto.randomUUID() as string } = {}) {
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/workspace-data-proxy-v2`, {
    method: 'POST',
    headers: { authorization: `Bearer ${team.people[who].session.access_token}`, 'x-request-id': id },
    body: JSON.stringify({ table: 'hub_companies', workspace_id: team.workspaceId, ...request }),
  })
  return { status: answer.status, ...(await answer.json()) }
}

beforeAll(async () => {
  team = await newTeam('owner', 'viewer')
  const data = [
    { name: 'Havn, Oslo', tags: ['café', 'a,b'], employee_count: 4 },
    { name: 'Hotel "Marés"', tags: ['hotel'], employee_count: 90 },
    { name: 'Lumen', industry: 'art' },
  ]
  expect((await ask({ operation: 'insert', data })).status).toBe(200)
})

const filter = (column: string, operator: string, value: unknown) => ({ filters: [{ column, operator, value }] })

it.each([
  [filter('name', 'eq', 'Havn, Oslo'), ['Havn, Oslo']],
  [filter('name', 'in', ['Hotel "Marés"', 'Havn, Oslo']), ['Havn, Oslo', 'Hotel "Marés"']],
  [filter('tags', 'contains', ['a,b']), ['Havn, Oslo']],
  [filter('industry', 'is', null), ['Havn, Oslo', 'Hotel "Marés"']],
  [filter('industry', 'not', { operator: 'is', value: null }), ['Lumen']],
  [filter('', 'or', 'employee_count.gt.50,industry.eq.art'), ['Hotel "Marés"', 'Lumen']],
  [{ match: { industry: 'art', name: 'Lumen' } }, ['Lumen']],
  [{ limit: 1, offset: 1 }, ['Hotel "Marés"']],
])('finds the rows that fit %j', async (request, names) => {
  const order = [{ column: 'name', ascending: true, nullsFirst: false }]
  const { data } = await ask({ operation: 'select', columns: 'name', order, ...request })
  expect(data.map((row: { name: string }) => row.name)).toEqual(names)
})

it('answers one row, none or a count when that is asked', async () => {
  const lumen = { operation: 'select', columns: 'name', match: { name: 'Lumen' } }
  expect((await ask({ ...lumen, single: true })).data).toEqual({ name: 'Lumen' })
  expect((await ask({ ...lumen, match: { name: 'nobody' }, maybe_single: true })).data).toBeNull()
  expect((await ask({ ...lumen, match: { name: 'nobody' }, single: true })).code).toBe('PGRST116')
  expect((await ask({ ...lumen, match: {}, limit: 1, count: 'exact' })).count).toBe(3)
})

it('writes once what is sent twice', async () => {
  const id = crypto.randomUUID()
  const insert = { operation: 'insert', columns: 'id', data: { name: 'Brevik' } }
  const [first, second] = await Promise.all([ask(insert, { id }), ask(insert, { id })])
  expect(first.data[0].id).toBeTruthy()
  expect(second).toEqual(first)
  expect((await ask({ operation: 'delete', columns: 'name', match: { name: 'Brevik' } })).data).toHaveLength(1)
})

it.each([
  ['a viewer who writes', { operation: 'insert', data: { name: 'No' } }, 'viewer', 403],
  ['a change of everything', { operation: 'update', data: { name: 'No' } }, 'owner', 400],
  [
    'a row of another workspace',
    { operation: 'insert', workspace_id: crypto.randomUUID(), data: { name: 'No' } },
    'owner',
    403,
  ],
  ['a column that is a word of the address', { operation: 'select', ...filter('limit', 'eq', '1') }, 'owner', 400],
  ['a question without end', { operation: 'select', ...filter('name', 'in', ['x'.repeat(200_000)]) }, 'owner', 400],
  ['a table that does not exist', { operation: 'select', table: 'secrets' }, 'owner', 404],
] as const)('refuses %s', async (_, request, who, status) => {
  const answer = await ask(request, { who })
  expect(answer.status).toBe(status)
  expect(answer.error).toBeTruthy()
})
