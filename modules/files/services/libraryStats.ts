import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

export type DamDashboardStats = Database['public']['Functions']['get_dam_dashboard_stats']['Returns'][number]

/** How many files the team has, in which state, and what waits to be tidied up. */
export const dashboardStatsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['dam-dashboard', 'stats', workspaceId],
    queryFn: async ({ signal }): Promise<DamDashboardStats> => {
      const asked = backendClient.rpc('get_dam_dashboard_stats', { p_workspace_id: workspaceId })
      const [stats] = (await asked.abortSignal(signal).throwOnError()).data
      if (!stats) throw new Error('No stats returned from database')
      return stats
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

/** How many files need somebody. */
export const untidyCount = (stats: DamDashboardStats): number =>
  stats.assets_missing_metadata_count + stats.outdated_count + stats.expiring_soon_count + stats.expired_count
