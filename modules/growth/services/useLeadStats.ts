import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

export type LeadStats = {
  total: number
  leads: number
  prospects: number
  hot: number
  warm: number
  cold: number
}

const none: LeadStats = { total: 0, leads: 0, prospects: 0, hot: 0, warm: 0, cold: 0 }

async function readStats(p_workspace_id: string, signal: AbortSignal): Promise<LeadStats> {
  const asked = backendClient.rpc('get_lead_stats_fast', { p_workspace_id })
  const { data } = await asked.abortSignal(signal).throwOnError()
  const [row] = data
  if (!row) return none
  const number = (count: number) => Number(count) || 0
  return {
    total: number(row.total_leads),
    leads: number(row.leads_count),
    prospects: number(row.prospects_count),
    hot: number(row.hot_leads_count),
    warm: number(row.warm_leads_count),
    cold: number(row.cold_leads_count),
  }
}

/** How many people may still become customers, and how likely that is. */
export function useLeadStats() {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: ['lead-stats', workspaceId],
    queryFn: ({ signal }) => readStats(workspaceId, signal),
    enabled: workspaceId !== '',
    staleTime: 60_000,
    placeholderData: keepPreviousData,
  })
}
