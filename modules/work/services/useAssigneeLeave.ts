import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useToday } from '~/shared/ui/useToday'

/** When a person is away between today and the day on which a task is due. */
export function useAssigneeLeave(userId: string | null, day: string | null) {
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const { data = [] } = useQuery({
    queryKey: ['assignee-leave', workspaceId, userId, day, today],
    queryFn: async ({ signal }) => {
      const { data: rows } = await backendClient
        .from('leave_requests')
        .select('id, leave_type, start_date, end_date, status')
        .eq('workspace_id', workspaceId)
        .eq('user_id', userId ?? '')
        .in('status', ['approved', 'pending'])
        .lte('start_date', day ?? '')
        .gte('end_date', today)
        .order('start_date')
        .abortSignal(signal)
      return rows ?? []
    },
    enabled: Boolean(workspaceId && userId && day),
  })
  return data
}
