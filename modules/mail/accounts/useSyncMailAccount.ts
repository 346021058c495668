import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import type { MailAccount } from './accountsData'
import { isSendOnly, syncFunction } from './outsideAccounts'

/** Has an account read at once. */
export function useSyncMailAccount() {
  const { t } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async ({ id: accountId, provider }: Pick<MailAccount, 'id' | 'provider'>) => {
      if (isSendOnly(provider)) {
        throw new Error(t('connectAccount.gmailSendOnly', 'Gmail accounts are send-only — there is no inbox to sync.'))
      }
      await callFunction(syncFunction(provider), { workspaceId, userId, accountId })
    },
    meta: { tellsFailure: true },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['mail-accounts'] })
      showToast({ title: t('connectAccount.syncStarted', 'Sync started') })
    },
    onError: ({ message }) =>
      showToast({ kind: 'error', title: message || t('connectAccount.syncFailed', 'Sync failed') }),
  })
}
