import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRefreshBank } from '~/modules/finance/bank/useRefreshBank'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'

/** Has the bank accounts and lines of Xero brought over. That goes on in the background. */
export function useXeroBankSync() {
  const { t } = useTranslation('bank')
  const workspaceId = useWorkspaceId()
  const refresh = useRefreshBank()
  const { mutateAsync, isPending } = useMutation({
    mutationFn: () => {
      if (!workspaceId) throw new Error(t('noWorkspace', 'No workspace selected'))
      const entities = ['bank_accounts', 'bank_transactions']
      return callFunction('xero-data-sync', { action: 'start', workspace_id: workspaceId, entities, options: {} })
    },
    meta: { tellsFailure: true },
    onSuccess: () => {
      showToast({
        title: t('xero.bankSyncStarted', 'Xero bank sync started'),
        text: t(
          'xero.bankSyncStartedDesc',
          'Your Xero bank accounts and transactions are importing — they will appear shortly.',
        ),
      })
      void refresh('background-jobs')
    },
    onError: (error) => {
      const title = t('xero.bankSyncFailed', 'Xero bank sync failed')
      showToast({ kind: 'error', title, text: reasonOf(error, title) })
    },
  })
  return { sync: mutateAsync, isSyncing: isPending }
}
