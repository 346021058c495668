import { useMutation, useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'

const filingsQuery = (workspaceId: string) =>
  backendQuery(['stp_filings', workspaceId], () =>
    backendClient
      .from('stp_filings')
      .select()
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false }),
  )

/** Which runs were declared to the Australian tax office, and what has become of that. */
export function useStpFilings() {
  const { t } = useTranslation('payroll')
  const caller = useCaller()
  const refresh = useTableRefresh()
  const { data: filings = [], isLoading } = useQuery(filingsQuery(useWorkspaceId()))
  const latestByPayRun = new Map(filings.toReversed().map((filing) => [filing.pay_run_id, filing]))
  const fileStp = useMutation({
    mutationFn: async (fields: { pay_run_id: string }) => {
      const row = { ...fields, workspace_id: caller().workspaceId, region_code: 'AU' }
      requireChanged((await backendClient.from('stp_filings').insert(row).select('id').throwOnError()).data)
    },
    onSuccess: async () => {
      showToast({
        title: t('stp.recorded', 'STP declaration recorded — lodgement queued until the ATO gateway is connected'),
      })
      await refresh('stp_filings')
    },
    meta: { failureTitle: t('stp.failed', 'Failed to record STP filing') },
  })
  return { filings, latestByPayRun, isLoading, fileStp }
}
