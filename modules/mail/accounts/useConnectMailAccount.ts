import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { agreeAt } from '~/shared/connections/agreeAt'
import { showToast } from '~/shared/ui/showToast'
import type { MailProvider } from './outsideAccounts'

/** Leads to the provider, where people agree; back here the account is in the list. */
export function useConnectMailAccount() {
  const { t } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [connectingFn, setConnecting] = useState<MailProvider | null>(null)
  const connect = async (service: MailProvider): Promise<boolean> => {
    if (!workspaceId || connectingFn) return false
    setConnecting(service)
    try {
      const isConnected = await agreeAt(service, workspaceId, 'person')
      await Promise.all(
        ['mail-accounts', 'mail-mailboxes', 'mail-storage', 'omnar-connections'].map((name) =>
          queryClient.invalidateQueries({ queryKey: [name] }),
        ),
      )
      return isConnected
    } catch {
      showToast({
        kind: 'error',
        title: t(
          'connectAccount.failed',
          "Couldn't start sign-in. Ask an admin to configure the provider's OAuth credentials.",
        ),
      })
      return false
    } finally {
      setConnecting(null)
    }
  }
  return { connect, connecting: connectingFn !== null, connectingFn }
}
