import { useQuery } from '@tanstack/react-query'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'

type Counts = { admitted_count?: number; lobby_count?: number }

/** How many are in a meeting, and how many wait, while somebody stands at its door. */
export function usePrejoinPresence(meetingCode: string, isEnabled = true) {
  const { data, isPending } = useQuery({
    queryKey: ['meeting-prejoin', meetingCode],
    queryFn: async () => {
      const body = { p_meeting_code: meetingCode }
      const answer = await callAsVisitor<Counts[] | Counts>('/rest/v1/rpc/get_meeting_prejoin_presence', body)
      return (Array.isArray(answer) ? answer[0] : answer) ?? {}
    },
    enabled: isEnabled && meetingCode !== '',
    refetchInterval: 5000,
    retry: false,
  })
  return {
    admittedCount: data?.admitted_count ?? 0,
    lobbyCount: data?.lobby_count ?? 0,
    loading: isEnabled && isPending,
  }
}
