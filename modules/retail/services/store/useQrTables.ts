import { useMutation } from '@tanstack/react-query'
import { numberedTable } from '~/modules/retail/services/exampleWords'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'

/** Adds so many numbered tables, whose codes lead guests to the menu. */
export function useQrTables(venue: Venue) {
  const { t } = useTranslation('ordering')
  const refresh = useTableRefresh()
  return useMutation({
    mutationFn: async (typed: string) => {
      const count = Number.parseInt(typed, 10)
      if (!(count > 0)) return undefined
      const { data } = await backendClient
        .rpc('add_numbered_tables', { p_venue_id: venue.id, p_count: count, p_name: numberedTable(t) })
        .throwOnError()
      await refresh('epos_tables')
      return data
    },
    onSuccess: (count) => {
      if (count === undefined) return
      showToast({
        kind: 'done',
        title: t('storefront.wizard.step6.tablesCreated', 'Tables ready'),
        text: t(
          'storefront.wizard.step6.tablesCreatedDescription',
          '{{count}} tables created — print their QR codes from QR Ordering.',
          { count },
        ),
      })
    },
    meta: { failureTitle: t('storefront.wizard.step6.tablesFailed', 'Could not create tables') },
  })
}
