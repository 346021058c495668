import { beforeAll, expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'
import { backendClient } from './backendClient'
import type { WorkspaceProxyRequest } from './dataProxy'
import { runWorkspaceProxyRequest } from './workspaceTable'

const table = 'hub_companies'
let workspace_id = ''

beforeAll(async () => {
  const [here, elsewhere] = await Promise.all([newTeam('owner'), newTeam('editor')])
  workspace_id = here.workspaceId
  const { email, password, userId } = here.people.owner
  const member = { workspace_id: elsewhere.workspaceId, user_id: userId, role: 'editor' }
  await backendItself().from('memberships').insert(member).throwOnError()
  const companies = [
    { workspace_id, name: 'Havn, Oslo', tags: ['café', 'a,b'] },
    { workspace_id, name: 'Lumen', industry: 'art' },
    { workspace_id, name: 'Marés', industry: 'hotels' },
    { workspace_id: elsewhere.workspaceId, name: 'Brevik', industry: 'art' },
  ]
  await backendItself().from(table).insert(companies, { defaultToNull: false }).throwOnError()
  await backendClient.auth.signInWithPassword({ email, password })
})

const by = (column: string, operator: string, value: NonNullable<WorkspaceProxyRequest['filters']>[0]['value']) => {
  return { filters: [{ column, operator, value }] }
}

it.each<[Partial<WorkspaceProxyRequest>, string[]]>([
  [by('industry', 'eq', 'art'), ['Lumen']],
  [by('name', 'in', ['Havn, Oslo', 'Brevik']), ['Havn, Oslo']],
  [by('tags', 'contains', ['a,b']), ['Havn, Oslo']],
  [by('industry', 'not', { operator: 'is', value: null }), ['Lumen', 'Marés']],
  [by('', 'or', 'industry.eq.hotels,industry.is.null'), ['Havn, Oslo', 'Marés']],
  [{ limit: 1, offset: 2 }, ['Marés']],
  [{ match: { industry: 'art' } }, ['Lumen']],
])('reads the rows of one workspace that fit %j', async (wish, names) => {
  const order = [{ column: 'name', ascending: true, nullsFirst: false }]
  const request = { table, workspace_id, operation: 'select' as const, columns: 'name', order, ...wish }
  const { data, error } = await runWorkspaceProxyRequest<{ name: string }[]>(request)
  expect(error).toBeNull()
  expect(data?.map(({ name }) => name)).toEqual(names)
})

it('answers a failure, and a count where one is asked for', async () => {
  const request = { table, workspace_id, operation: 'select' as const }
  expect((await runWorkspaceProxyRequest({ ...request, columns: 'id', count: 'exact' })).count).toBe(3)
  expect(await runWorkspaceProxyRequest({ ...request, columns: 'glaze' })).toMatchObject({
    data: null,
    error: { code: '42703' },
  })
})
