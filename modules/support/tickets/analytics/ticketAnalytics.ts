import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type TicketAnalytics = {
  active: number
  /** Null where no ticket has come that far. */
  response_seconds: number | null
  resolution_seconds: number | null
  resolution_rate: number | null
  ai_deflection: number | null
  categories: Record<string, number>
  statuses: Record<string, number>
  features: Record<string, number>
  workspaces: { id: string; name: string | null; count: number }[]
  weeks: { week: string; created: number; solved: number }[]
}

export const ticketAnalyticsQuery = (workspaceId: string, p_of_product = false) =>
  queryOptions({
    queryKey: ['support-analytics', workspaceId, p_of_product],
    queryFn: async ({ signal }): Promise<TicketAnalytics> => {
      const asked = { p_workspace_id: workspaceId, p_of_product }
      const { data } = await backendClient
        .rpc('ticket_analytics', asked, { get: true })
        .abortSignal(signal)
        .throwOnError()
      return data as unknown as TicketAnalytics
    },
    enabled: workspaceId !== '',
  })
