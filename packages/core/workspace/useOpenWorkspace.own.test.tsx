/*
 * Signs in as the owner of a fresh team, mounts the hook with its own query client, then suspends
 * and reopens the workspace. Each change is written to the backend first, and the membership query
 * is then invalidated so that the mounted hook reads it again. The check at the end is on a cache
 * entry that the hook never names.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { sessionFromBackendSession } from '~/packages/db/omnarSession'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { backendItself, newTeam } from '~/tools/testPeople'
import { useOpenWorkspace } from './useOpenWorkspace'
import { myMembershipsQuery } from './workspacesData'

it('reads everything anew once a workspace that was closed to somebody is open again', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { email, password, userId } = people.owner
  const { data } = await backendClient.auth.signInWithPassword({ email, password })
  setOmnarSession({ ...sessionFromBackendSession(data.session!, new Date()), tenant_id: workspaceId })
  const client = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <MemoryRouter>
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    </MemoryRouter>
  )
  const { result } = renderHook(() => useOpenWorkspace(null, () => undefined), { wrapper })
  await waitFor(() => expect(result.current.query.isSuccess).toBe(true))

  const { queryKey } = myMembershipsQuery(userId)
  const suspend = async (is_suspended: boolean) => {
    await backendItself().from('workspaces').update({ is_suspended }).eq('id', workspaceId).throwOnError()
    await act(() => client.invalidateQueries({ queryKey }))
    await waitFor(() => expect(result.current.isOpen).toBe(!is_suspended))
  }
  await suspend(true)
  // Written while the workspace is closed and observed by nobody, so no refetch can clear its
  // mark. `suspend` invalidates only the membership key; the mark must come from the hook's effect
  // cleanup.
  client.setQueryData(['contacts'], [])
  await suspend(false)
  expect(client.getQueryState(['contacts'])?.isInvalidated).toBe(true)
})
