import { useMutation } from '@tanstack/react-query'
import { recordWorkspaceActivity } from '~/packages/core/activity/recordWorkspaceActivity'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'

type Changes = Pick<
  Database['public']['Tables']['employees']['Update'],
  'time_tracking_report_requested_at' | 'time_tracking_billable_by_default'
>

/** One change for all of these people, or none. */
async function changeEmployees(workspaceId: string, ids: string[], changes: Changes) {
  const { data } = await backendClient
    .from('employees')
    .update(changes)
    .eq('workspace_id', workspaceId)
    .in('id', ids)
    .select('id')
    .throwOnError()
  requireChanged(data)
}

/** Asks people to bring their hours up to date. Each hears of it. */
export function useAskForReports() {
  const { t } = useTranslation('time')
  const caller = useCaller()
  const refresh = useTableRefresh()
  return useMutation({
    mutationFn: async (ids: string[]) => {
      const who = caller()
      await changeEmployees(who.workspaceId, ids, { time_tracking_report_requested_at: new Date().toISOString() })
      void recordWorkspaceActivity({
        ...who,
        category: 'time',
        action: 'updated',
        entityType: 'employees_bulk',
        entityId: who.workspaceId,
        details: { action: 'report_update_requested', scope: 'selected', count: ids.length },
      })
    },
    onSuccess: (_, { length: count }) => {
      showToast({
        title: t('requested', {
          count,
          defaultValue_one: 'Report update request sent to {{count}} employee',
          defaultValue_other: 'Report update request sent to {{count}} employees',
        }),
      })
      return refresh('employees')
    },
    meta: { failureTitle: t('notRequested', 'Failed to send report request') },
  })
}

/** Whether the new hours of people are billable. */
export function useBillableDefault(title?: string) {
  const { t } = useTranslation('time')
  const caller = useCaller()
  const refresh = useTableRefresh()
  return useMutation({
    mutationFn: async ({ ids, isOn }: { ids: string[]; isOn: boolean }) => {
      if (ids.length === 0) return
      await changeEmployees(caller().workspaceId, ids, { time_tracking_billable_by_default: isOn })
    },
    onSuccess: (_, { ids: { length: count }, isOn }) => {
      const words = isOn
        ? t('billableOn', {
            count,
            defaultValue_one: 'Billable enabled for {{count}} employee',
            defaultValue_other: 'Billable enabled for {{count}} employees',
          })
        : t('billableOff', {
            count,
            defaultValue_one: 'Billable disabled for {{count}} employee',
            defaultValue_other: 'Billable disabled for {{count}} employees',
          })
      showToast({ title: title ?? words })
      return refresh('employees')
    },
    meta: {
      failureTitle: title
        ? t('accessFailed', "Couldn't update billable access")
        : t('billableFailed', 'Failed to update billable setting'),
    },
  })
}
