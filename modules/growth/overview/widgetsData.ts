import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { CardSize } from '~/shared/nav/feature'
import type { DashboardWidget } from './widgets'

/** The person's cards in their order; null for whoever has arranged nothing yet. */
export function widgetsQuery(workspaceId: string, userId: string) {
  return queryOptions({
    queryKey: ['dashboard-widgets', workspaceId, userId],
    queryFn: async ({ signal }): Promise<DashboardWidget[] | null> => {
      const { data } = await backendClient
        .from('dashboard_widgets')
        .select('kind, size, position')
        .eq('workspace_id', workspaceId)
        .order('position')
        .abortSignal(signal)
        .overrideTypes<{ kind: string; size: CardSize; position: number | null }[], { merge: false }>()
        .throwOnError()
      return data.length > 0 ? data.filter(({ position }) => position !== null) : null
    },
    enabled: workspaceId !== '' && userId !== '',
  })
}

export async function storeWidgets(workspaceId: string, widgets: DashboardWidget[]): Promise<void> {
  const p_widgets = widgets.map(({ kind, size }) => ({ kind, size }))
  await backendClient.rpc('arrange_dashboard', { p_workspace_id: workspaceId, p_widgets }).throwOnError()
}
