import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { profileQuery } from '~/packages/core/people/profilesData'

export const useOwnProfile = () => useQuery(profileQuery(useUserId()))

export function useProfileRefresh() {
  const queryClient = useQueryClient()
  const userId = useUserId()
  return () =>
    Promise.all([
      queryClient.invalidateQueries({ queryKey: profileQuery(userId).queryKey }),
      // The account menu and the lists of colleagues show name and photo too.
      ...['omnar-context', 'workspaces', 'workspace-members', 'setup-progress'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    ])
}
