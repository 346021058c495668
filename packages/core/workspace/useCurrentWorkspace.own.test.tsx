/*
 * Renders the workspace and module access hooks together for a real owner, then switches a
 * previewed role on and off through the tab's store. Both hooks have to agree at each step, since
 * they judge the same person's rights separately.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it } from 'vitest'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import { sessionFromBackendSession } from '~/packages/db/omnarSession'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { tabText } from '~/packages/db/textStore'
import { newTeam } from '~/tools/testPeople'
import { clearSupportViewSession } from './supportView'
import { useCurrentWorkspace } from './useCurrentWorkspace'

it('shows an administrator who looks as a member what that one may do, and in this workspace alone', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { email, password } = people.owner
  const { data } = await backendClient.auth.signInWithPassword({ email, password })
  // The session names the new team's workspace, so the hooks work in that one.
  setOmnarSession({ ...sessionFromBackendSession(data.session!, new Date()), tenant_id: workspaceId })
  const client = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const useSight = () => {
    const { isAdmin, canEdit, currentMembership } = useCurrentWorkspace()
    const { isAdminOrOwner, canAccess } = useModuleAccess()
    return [currentMembership?.role, isAdmin, canEdit, isAdminOrOwner, canAccess('finance')]
  }
  const { result, rerender } = renderHook(useSight, { wrapper })
  // The membership is read over the network first, so this has to wait.
  await waitFor(() => expect(result.current).toEqual(['owner', true, true, true, true]))
  const view = { workspace_id: workspaceId, simulated_role: 'editor', initiator_type: 'workspace_admin' }
  tabText.set('support_view_session', JSON.stringify({ ...view, expires_at: '2999-01-01T00:00:00Z' }))
  // Writing to the store does not itself render the hooks again, hence the explicit rerender.
  rerender()
  // An editor may edit but is no administrator, and loses finance.
  expect(result.current).toEqual(['editor', false, true, false, false])
  clearSupportViewSession()
  rerender()
  // The owner's role returns at once, because the preview changed a copy and not the membership
  // itself.
  expect(result.current).toEqual(['owner', true, true, true, true])
})
