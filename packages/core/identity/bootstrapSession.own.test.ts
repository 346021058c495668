import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { backendClient, currentAccessToken } from '~/packages/db/backendClient'
import { sessionFromBackendSession } from '~/packages/db/omnarSession'
import { clearOmnarSession, setOmnarSession } from '~/packages/db/sessionStore'
import { newTeam } from '~/tools/testPeople'
import { tenantOf } from './backendTokens'
import { bootstrapBackendSession, ensureBackendSession, ensureSessionTenant } from './bootstrapSession'

let team: Awaited<ReturnType<typeof newTeam<'owner'>>>
let other: typeof team

beforeAll(async () => {
  ;[team, other] = await Promise.all([newTeam('owner'), newTeam('owner')])
  setOmnarSession(sessionFromBackendSession(team.people.owner.session, new Date()))
})
afterEach(() => vi.restoreAllMocks())

it('signs in to the backend with the identity alone', async () => {
  expect(await currentAccessToken()).toBeNull()
  expect(await ensureBackendSession()).toEqual({ success: true })
  const { data } = await backendClient.from('workspaces').select('id')
  expect(data).toEqual([{ id: team.workspaceId }])
})

it('gets tokens that name a workspace, and none for a workspace of others', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  expect(await ensureSessionTenant(team.workspaceId)).toBe(true)
  expect(tenantOf(await currentAccessToken())).toBe(team.workspaceId)
  expect(await ensureSessionTenant(other.workspaceId)).toBe(false)
})

it('says that nobody is signed in', async () => {
  clearOmnarSession()
  expect(await bootstrapBackendSession()).toEqual({ success: false, error: 'No Omnar session available' })
})
