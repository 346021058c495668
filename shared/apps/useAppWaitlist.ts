import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Who in the workspace has asked for which app. */
export function appRequestsQuery(workspaceId: string) {
  return backendQuery(
    ['app-waitlist', workspaceId],
    () =>
      backendClient
        .from('app_waitlist_requests')
        .select('id, workspace_id, app_id, requested_by, status, user_note, created_at')
        .eq('workspace_id', workspaceId),
    { staleTime: 60_000 },
  )
}

/** Asking for an app that the workspace has not switched on. */
export function useAppWaitlist(appId: string) {
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const query = appRequestsQuery(workspaceId)
  const { data = [], isLoading } = useQuery(query)
  const requests = data.filter((request) => request.app_id === appId)
  const join = useMutation({
    mutationFn: async (note: string | undefined) => {
      if (!workspaceId) throw new Error('No workspace')
      const asked = { p_workspace_id: workspaceId, p_app_id: appId, p_note: note }
      await backendClient.rpc('submit_app_waitlist_request', asked).throwOnError()
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: query.queryKey }),
  })
  return {
    myRequest: requests.find((request) => request.requested_by === userId) ?? null,
    totalRequests: requests.length,
    isLoading,
    joinWaitlist: join.mutate,
    isJoining: join.isPending,
  }
}
