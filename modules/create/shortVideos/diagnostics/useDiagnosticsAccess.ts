import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'

const roles = ['tester', 'admin', 'super_admin']

/** Whether somebody tries the coach out, and sees what their device can do. A failed check means no. */
export function useDiagnosticsAccess() {
  const userId = useUserId()
  const { data, isLoading } = useQuery({
    queryKey: ['diagnostics-access', userId || 'none'],
    queryFn: async () => {
      const own = backendClient.from('glinto_user_roles').select('role').eq('user_id', userId)
      const { data: found, error } = await own.in('role', roles)
      if (error) console.warn('[useDiagnosticsAccess] Error checking roles:', error)
      return (found?.length ?? 0) > 0
    },
    enabled: userId !== '',
    staleTime: 300_000,
    gcTime: 600_000,
    refetchOnMount: false,
    refetchOnWindowFocus: false,
  })
  return { canSeeDiagnostics: data ?? false, isLoading }
}
