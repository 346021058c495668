/*
 * Signs in as a viewer, fills the cache with their context and memberships, and subscribes to
 * workspace access. The owner's client then changes rows, and the test waits for the cache to
 * follow. No component observes these queries, so an invalidation only marks them: a changed app
 * list shows that the event itself was applied, and a mark shows that a refresh was asked for.
 */
import { QueryClient } from '@tanstack/react-query'
import { beforeAll, expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { sessionFromBackendSession } from '~/packages/db/omnarSession'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { newTeam } from '~/tools/testPeople'
import { omnarContextQuery } from './omnarContextData'
import { subscribeWorkspaceAccess } from './workspaceAccess'
import { myMembershipsQuery } from './workspacesData'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'viewer'>>>

beforeAll(async () => {
  team = await newTeam('owner', 'viewer')
  const { email, password } = team.people.viewer
  const { data } = await backendClient.auth.signInWithPassword({ email, password })
  setOmnarSession(sessionFromBackendSession(data.session!, new Date()))
})

it('shows a member at once which apps an administrator switches, and what becomes of their own role and place', async () => {
  const { workspaceId: workspace_id, people } = team
  const { userId } = people.viewer
  const queryClient = new QueryClient()
  const context = omnarContextQuery(userId, workspace_id)
  const memberships = myMembershipsQuery(userId)
  await Promise.all([queryClient.fetchQuery(context), queryClient.fetchQuery(memberships)])
  const apps = () => queryClient.getQueryData(context.queryKey)?.current_tenant?.enabled_apps.map((app) => app.app_id)
  const isStale = () => queryClient.getQueryState(memberships.queryKey)?.isInvalidated
  expect(apps()).toEqual([])

  const stop = subscribeWorkspaceAccess(queryClient, workspace_id, userId)
  // The insert waits for the join, because a change made earlier is not told as an event and would
  // only lead to a refresh, which leaves the cached app list as it was.
  await vi.waitFor(() => expect(backendClient.getChannels()[0]?.state).toBe('joined'), 5000)
  const rows = people.owner.client.from('workspace_apps')
  await rows.insert({ workspace_id, app_id: 'epos', enabled: true }).throwOnError()
  await vi.waitFor(() => expect(apps()).toEqual(['epos']), 5000)
  await rows.update({ enabled: false }).eq('workspace_id', workspace_id).throwOnError()
  await vi.waitFor(() => expect(apps()).toEqual([]), 5000)

  // The app changes have already marked the memberships as invalidated. A fresh read clears that,
  // so the next mark can be put down to the role.
  await queryClient.fetchQuery({ ...memberships, staleTime: 0 })
  await people.owner.client.from('memberships').update({ role: 'editor' }).eq('user_id', userId).throwOnError()
  await vi.waitFor(() => expect(isStale()).toBe(true), 5000)

  await queryClient.fetchQuery({ ...memberships, staleTime: 0 })
  const left_at = new Date().toISOString()
  // Leaving is a date on a row that stays. Whether the viewer still hears of the update or only
  // that the channel is closed to them, the same refresh follows.
  await people.owner.client.from('memberships').update({ left_at }).eq('user_id', userId).throwOnError()
  await vi.waitFor(() => expect(isStale()).toBe(true), 5000)
  stop()
}, 20_000)
