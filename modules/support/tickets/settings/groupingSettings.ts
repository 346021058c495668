import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type TicketGroupingSettings = { similarity_threshold: number; escalate_from: number; warn_from: number }

/** As the database counts where nothing else was set. */
const usual: TicketGroupingSettings = { similarity_threshold: 0.3, escalate_from: 5, warn_from: 10 }

export const groupingSettingsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['ticket-groups', workspaceId, 'settings'],
    queryFn: async ({ signal }): Promise<TicketGroupingSettings> => {
      const settings = backendClient
        .from('ticket_grouping_settings')
        .select('similarity_threshold, escalate_from, warn_from')
        .eq('workspace_id', workspaceId)
      return (await settings.abortSignal(signal).maybeSingle().throwOnError()).data ?? usual
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

/** Whatever is not named stays as it is. */
export async function saveGroupingSettings(
  workspace_id: string,
  changes: Partial<TicketGroupingSettings>,
): Promise<void> {
  const row = backendClient
    .from('ticket_grouping_settings')
    .upsert({ workspace_id, ...changes }, { onConflict: 'workspace_id' })
  await row.select('id').single().throwOnError()
}
