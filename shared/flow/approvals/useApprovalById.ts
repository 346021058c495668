import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { approvalQuery } from './approvalsData'

/** An approval as it stands now: what others do with it shows at once. */
export function useApprovalById(id: string) {
  const queryClient = useQueryClient()
  useEffect(
    () =>
      whenRealtime(() => {
        const readAnew = () => void queryClient.invalidateQueries(approvalQuery(id))
        const rows = { event: 'UPDATE', schema: 'public', table: 'workflow_approvals', filter: `id=eq.${id}` } as const
        const channel = backendClient
          .channel(`approval-detail:${id}`, { config: { private: true } })
          // What this person may do with it changes too, so it is read anew.
          .on('postgres_changes', rows, readAnew)
          // Somebody may have been quicker than the connection.
          .subscribe((status) => status === 'SUBSCRIBED' && readAnew())
        return () => void backendClient.removeChannel(channel)
      }),
    [id, queryClient],
  )
  return useQuery(approvalQuery(id))
}
