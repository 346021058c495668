import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { isRunning } from '~/modules/marketing/campaigns/campaigns'

type Progress = {
  campaign_id: string
  status: string
  total: number
  sent: number
  left_out: number
  rests_until: string | null
}

/** How far the sending of a campaign has come, kept up to date while somebody looks. */
export function useCampaignSendProgress(campaignId: string) {
  const queryClient = useQueryClient()
  const progress = useQuery({
    queryKey: ['campaign-send-progress', campaignId],
    queryFn: async ({ signal }): Promise<Progress | null> => {
      const found = backendClient.from('hub_campaign_send_progress').select('*').eq('campaign_id', campaignId)
      return (await found.abortSignal(signal).throwOnError()).data[0] ?? null
    },
    staleTime: 5000,
    // Also where the live connection is lost.
    refetchInterval: ({ state }) => (isRunning(state.data?.status ?? '') ? 5000 : false),
  })
  useEffect(() => {
    const name = `progress:${campaignId}:${Math.random().toString(36).slice(2)}`
    const rows = {
      event: '*',
      schema: 'public',
      table: 'hub_campaign_send_progress',
      filter: `campaign_id=eq.${campaignId}`,
    } as const
    return whenRealtime(() => {
      const channel = backendClient
        .channel(name, { config: { private: true } })
        .on<Progress>('postgres_changes', rows, ({ new: row }) => {
          if ('campaign_id' in row) queryClient.setQueryData(['campaign-send-progress', campaignId], row)
        })
        .subscribe()
      return () => void backendClient.removeChannel(channel)
    })
  }, [campaignId, queryClient])
  // The figures of the campaign follow with its end.
  const status = progress.data?.status
  useEffect(() => {
    if (status) void queryClient.invalidateQueries({ queryKey: ['email-campaigns'] })
  }, [status, queryClient])
  return progress
}
