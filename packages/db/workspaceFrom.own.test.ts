import { beforeEach, expect, it, vi } from 'vitest'
import { setOmnarSession } from './sessionStore'
import { workspaceFrom } from './workspaceFrom'

beforeEach(() => setOmnarSession({ user_id: 'maya', omnar_access_token: 'token' }))

it('describes a query as it was written', () => {
  const { request } = workspaceFrom('labels', 'halden')
    .insert([{ name: 'Urgent' }])
    .select('id')
    .eq('color', 'red')
    .not('name', 'is', null)
    .match({ a: 1 })
    .match({ a: 2, b: 3 })
    .order('name')
    .range(10, 19)
    .limit(5)
  expect(request).toEqual({
    table: 'labels',
    operation: 'insert',
    workspace_id: 'halden',
    columns: 'id',
    data: [{ name: 'Urgent' }],
    filters: [
      { column: 'color', operator: 'eq', value: 'red' },
      { column: 'name', operator: 'not', value: { operator: 'is', value: null } },
    ],
    match: { a: 2, b: 3 },
    order: [{ column: 'name', ascending: true, nullsFirst: false }],
    offset: 10,
    limit: 5,
  })
})

it('marks a read that reached nobody, and fails a change', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  const labels = () => workspaceFrom('labels', 'halden')
  expect(await labels().select()).toEqual({ data: [], error: null, isUnreached: true })
  expect(await labels().maybeSingle()).toEqual({ data: null, error: null, isUnreached: true })
  expect(await labels().delete().eq('id', 1)).toEqual({ data: null, error: { message: 'Failed to fetch' } })
})

it('tells what the proxy refused, for reads too', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ error: 'Not a member', code: '42501' }, { status: 403 }))
  expect(await workspaceFrom('labels', 'halden')).toEqual({
    data: null,
    error: { message: 'Not a member', code: '42501' },
  })
})
