import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ticketGroupQueries } from '~/modules/support/tickets/groups/ticketGroups'
import { groupingSettingsQuery, saveGroupingSettings, type TicketGroupingSettings } from './groupingSettings'

/** When tickets count as alike; `upsert` changes what it names. */
export function useTicketGroupingSettings() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: settings, isPending: isLoading, refetch } = useQuery(groupingSettingsQuery(workspaceId))
  const upsert = useMutation({
    mutationFn: (changes: Partial<TicketGroupingSettings>) => saveGroupingSettings(workspaceId, changes),
    meta: { failureTitle: t('i18n.failedToSaveGroupingSettings', 'Failed to save grouping settings') },
    onSuccess: () => Promise.all(ticketGroupQueries.map((list) => queryClient.invalidateQueries({ queryKey: [list] }))),
  })
  return { settings, isLoading, refetch, upsert }
}
