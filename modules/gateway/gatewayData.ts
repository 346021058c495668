import { queryOptions } from '@tanstack/react-query'
import { getUsageSummary, listJobs, listVoiceAgents, probeProvider, readGatewaySettings } from './client/gatewayClient'

export const gatewaySettingsQuery = queryOptions({
  queryKey: ['gateway-settings'],
  queryFn: readGatewaySettings,
  staleTime: 60_000,
})

/** What was asked in the last days, added up by `groupBy`. */
export const usageQuery = (groupBy: string, days: number, serviceAppName?: string) =>
  queryOptions({
    queryKey: ['gateway-usage', groupBy, days, serviceAppName ?? null],
    queryFn: async () => {
      // A day as the server counts them.
      const startDate = new Date(Date.now() - (days - 1) * 86_400_000).toISOString().slice(0, 10)
      return (await getUsageSummary(groupBy, { startDate, serviceAppName })).data
    },
  })

/** So many stand in a list, the latest first. */
export const gatewayJobsShown = 200

export const jobsQuery = (status: string, limit: number, serviceAppName?: string) =>
  queryOptions({
    queryKey: ['gateway-jobs', status, limit, serviceAppName ?? null],
    queryFn: async () => (await listJobs({ status, limit, serviceAppName })).data,
    refetchInterval: 10_000,
  })

export const probeQuery = queryOptions({
  queryKey: ['gateway-probe'],
  queryFn: probeProvider,
  refetchInterval: 60_000,
})

export const voiceAgentsQuery = queryOptions({ queryKey: ['voice-agents', 'gateway'], queryFn: listVoiceAgents })
