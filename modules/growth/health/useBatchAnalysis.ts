import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'

type BatchResult = FunctionAnswer<'intelligence-analyze-batch'>

/** Looks at several customers anew, and says what came of it. */
export function useBatchAnalysis(clearSelection: () => void) {
  const { t } = useTranslation('health')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()

  function announceBatchAnalysis({ total, succeeded, failed, highRiskCount, nbaGenerated }: BatchResult) {
    for (const name of ['customer-states', 'intelligence-stats', 'pending-actions', 'account-health', 'health-history'])
      void queryClient.invalidateQueries({ queryKey: [name] })
    clearSelection()
    const parts = [
      failed > 0
        ? t('batch.someFailed', 'Analyzed {{succeeded}} of {{total}} contacts ({{failed}} failed).', {
            succeeded,
            total,
            failed,
          })
        : t('batch.analysed', 'Analyzed {{succeeded}} of {{total}} contacts.', { succeeded, total }),
      ...(highRiskCount > 0
        ? [
            t('batch.found', '{{highRiskCount}} high-risk found, {{nbaGenerated}} actions queued.', {
              highRiskCount,
              nbaGenerated,
            }),
          ]
        : []),
    ]
    showToast({ title: t('batch.done', 'Analysis complete'), text: parts.join(' ') })
  }

  return useMutation({
    mutationFn: (customer_state_ids: string[]) =>
      callFunction('intelligence-analyze-batch', { workspace_id, customer_state_ids }),
    onSuccess: announceBatchAnalysis,
    meta: { failureTitle: t('analysisFailed', 'Analysis failed') },
  })
}
