import { useMutation } from '@tanstack/react-query'
import { useLocation, useNavigate } from 'react-router'
import { backendClient } from '~/packages/db/backendClient'

/** Begins a workspace for somebody who is in none, and comes back to the page where they were. */
export function useStartWorkspace() {
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  return useMutation({
    mutationFn: async () => {
      // The token may still name a workspace that is closed to them.
      await backendClient.auth.refreshSession()
      await navigate(`/auth/onboarding?start=own&redirect=${encodeURIComponent(pathname + search)}`)
    },
  })
}
