import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

/**
 * Gives a new workspace its first workflow and project. Asked once for each workspace, and again only after a failure.
 * Whoever may not make them goes without.
 */
export function useProvisionFlowDefaults(): { isDone: boolean } {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const { isFetched } = useQuery({
    queryKey: ['flow-defaults', workspaceId],
    queryFn: async () => {
      const request = { p_workspace_id: workspaceId, p_user_id: userId }
      const { error } = await backendClient.rpc('flow_provision_workspace_defaults', request)
      // A hosted backend may not know the procedure.
      if (error && error.code !== 'PGRST202') throw error
      for (const list of ['task-workflows', 'task-projects']) void queryClient.invalidateQueries({ queryKey: [list] })
      return true
    },
    enabled: workspaceId !== '' && userId !== '',
    staleTime: Infinity,
    gcTime: Infinity,
  })
  return { isDone: isFetched }
}
