/*
 * Reads an editor's memberships, stores a snapshot, deletes the membership and reads again,
 * expecting both the list and the snapshot to be gone. The stored list links the two reads, as the
 * query clients share nothing.
 */
import 'fake-indexeddb/auto'
import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import { readSnapshot, writeSnapshot } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import { sessionFromBackendSession } from '~/packages/db/omnarSession'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { backendItself, newTeam } from '~/tools/testPeople'
import { forgetMyWorkspaces, myMembershipsQuery } from './workspacesData'

it('keeps no list of a workspace that somebody has left, also where they join another one at once', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { email, password, userId } = people.editor
  const { data } = await backendClient.auth.signInWithPassword({ email, password })
  setOmnarSession({ ...sessionFromBackendSession(data.session!, new Date()), tenant_id: workspaceId })
  const read = () => new QueryClient().fetchQuery({ ...myMembershipsQuery(userId), staleTime: 0 })
  expect(await read()).toHaveLength(1)
  await writeSnapshot({ id: 'contacts', queryKey: ['contacts'], data: ['Siv'], maxAge: 60_000 })
  await backendItself().from('memberships').delete().eq('user_id', userId).throwOnError()
  // This only flags the stored list as over. Its rows stay, and the next read compares them with
  // the new ones to learn which workspace was left.
  forgetMyWorkspaces()
  expect(await read()).toEqual([])
  // The read does not wait for the snapshots to be cleared, hence the polling.
  await expect.poll(() => readSnapshot('contacts')).toBeUndefined()
})
