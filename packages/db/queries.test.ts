import { QueryClient } from '@tanstack/react-query'
import { beforeAll, expect, it } from 'vitest'
import { member } from '~/tools/testPeople'
import { allRowsQuery } from './backendQuery'
import { fetchAllRows } from './fetchAllRows'
import { queryInBatches } from './queryInBatches'
import { queryOrEmpty } from './queryOrEmpty'

let maya: Awaited<ReturnType<typeof member>>
beforeAll(async () => {
  maya = await member('maya')
})

it('reads every page of a long list, or as many rows as wanted', async () => {
  const { data: workspaces } = await maya.from('workspaces').select('id').eq('slug', 'halden').single().throwOnError()
  const marked = { workspace_id: workspaces.id, action: `list_${crypto.randomUUID()}` }
  const rows = Array.from({ length: 1100 }, (_, index) => ({ ...marked, details: { index } }))
  await maya.from('activity_log').insert(rows).throwOnError()
  const query = () => maya.from('activity_log').select('id').eq('action', marked.action).order('id')
  expect(new Set((await fetchAllRows(query)).map((row) => row.id)).size).toBe(1100)
  expect(await fetchAllRows(query, { maxRows: 1050 })).toHaveLength(1050)
  expect(await new QueryClient().fetchQuery(allRowsQuery([marked.action], query))).toHaveLength(1100)
})

it('asks for many values in several requests', async () => {
  const { data: people } = await maya.from('profiles').select('user_id').throwOnError()
  const strangers = Array.from({ length: 250 }, () => crypto.randomUUID())
  const ids = [...strangers, ...people.map((person) => person.user_id)]
  const found = await queryInBatches(ids, (some) => maya.from('profiles').select('user_id').in('user_id', some))
  expect(found.data).toHaveLength(people.length)
  expect(people.length).toBeGreaterThan(10)
})

it('takes a missing table for an empty one, and no other failure', async () => {
  const read = (table: string) => queryOrEmpty(maya.from(table as 'workspaces').select('id'))
  expect(await read('not_installed')).toEqual([])
  await expect(queryOrEmpty(maya.from('workspaces').select('nonsense'))).rejects.toThrow()
})
