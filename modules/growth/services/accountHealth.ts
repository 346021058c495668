import { queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

const unknownCompany = { name: 'Unknown', industry: '' }

/** How well each customer is doing, the weakest first. */
export function useAccountHealthList() {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: ['account-health', 'all', workspaceId],
    queryFn: async ({ signal }) => {
      const rows = await fetchAllRows(() =>
        rememberShown(
          ['account-health'],
          backendClient.from('hub_account_health').select('*, companies:hub_companies(id, name, industry)'),
        )
          .eq('workspace_id', workspaceId)
          .order('health_score')
          .order('id')
          .abortSignal(signal),
      )
      return rows.map((row) => ({ ...row, companies: row.companies ?? unknownCompany }))
    },
    enabled: workspaceId !== '',
  })
}

export function healthHistoryQuery(workspaceId: string, companyId: string, days: number) {
  return queryOptions({
    queryKey: ['health-history', companyId, days],
    queryFn: async ({ signal }) => {
      const start = new Date()
      start.setDate(start.getDate() - days)
      const { data } = await backendClient
        .from('hub_account_health_history')
        .select('recorded_at, health_score, risk_level, champion_count, blocker_count')
        .eq('workspace_id', workspaceId)
        .eq('company_id', companyId)
        .gte('recorded_at', start.toISOString())
        .order('recorded_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: companyId !== '' && workspaceId !== '',
  })
}

/** The health of one customer over the last days. */
export const useHealthHistory = (companyId: string, days = 90) =>
  useQuery(healthHistoryQuery(useWorkspaceId(), companyId, days))
