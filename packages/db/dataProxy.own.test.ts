import { expect, it, vi } from 'vitest'
import { newPerson } from '~/tools/testPeople'
import { backendClient } from './backendClient'
import { executeWorkspaceProxyRequest } from './dataProxy'
import { setOmnarSession } from './sessionStore'

it('sends a change once more, as the same request, where the service was unavailable to an old token', async () => {
  const { email, password, userId } = await newPerson()
  const { data } = await backendClient.auth.signInWithPassword({ email, password })
  setOmnarSession({ user_id: userId, omnar_access_token: 'old' })
  const send = vi.fn<typeof fetch>().mockResolvedValue(Response.json({ data: [{ id: 1 }] }))
  send.mockResolvedValueOnce(Response.json({ error: 'Try later' }, { status: 503 }))
  vi.stubGlobal('fetch', send)
  const change = { table: 'hub_companies', workspace_id: 'w', operation: 'insert' as const, data: { name: 'Havn' } }
  expect(await executeWorkspaceProxyRequest(change)).toMatchObject({ data: [{ id: 1 }], error: null })
  const [first, second] = send.mock.calls.map(([, request]) => new Headers(request?.headers))
  expect(first?.get('authorization')).toBe('Bearer old')
  expect(second?.get('authorization')).toBe(`Bearer ${data.session?.access_token}`)
  expect(second?.get('x-request-id')).toBe(first?.get('x-request-id'))
})
