import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useToday } from '~/shared/ui/useToday'

/** When people are away between today and the day on which a task is due. */
export function useAssigneeLeave(userIds: string[], day: string | null) {
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const { data = [] } = useQuery({
    queryKey: ['assignee-leave', workspaceId, userIds, day, today],
    queryFn: async ({ signal }) => {
      const request = { p_workspace_id: workspaceId, p_user_ids: userIds, p_from: today, p_to: day ?? today }
      const { data: rows } = await backendClient.rpc('absences_of', request).abortSignal(signal)
      return rows ?? []
    },
    enabled: workspaceId !== '' && userIds.length > 0 && day !== null && day >= today,
  })
  return data
}
