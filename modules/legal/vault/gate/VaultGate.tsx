import { useQuery } from '@tanstack/react-query'
import { Lock, ShieldAlert, VideoOff } from 'lucide-react'
import type { ReactNode } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readSupportViewSession } from '~/packages/core/workspace/supportView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useIsFilmed } from '~/shared/recording/isFilmed'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { useOpenVault } from '~/modules/legal/vault/keys/vaultKeyStore'
import { ownVaultKeysQuery } from '~/modules/legal/vault/vaultData'
import { VaultGateSkeleton } from './VaultGateSkeleton'
import { VaultPage } from './VaultPage'
import { VaultSetup } from './VaultSetup'
import { VaultUnlock } from './VaultUnlock'

/** Shows passwords only to whoever has unlocked them, and leads everybody else there. */
export function VaultGate({ workspaceName, children }: { workspaceName: string; children: ReactNode }) {
  const { t } = useTranslation('passwords')
  const owner = { workspaceId: useWorkspaceId(), userId: useUserId() }
  const vault = useOpenVault()
  const keys = useQuery(ownVaultKeysQuery(owner.workspaceId, owner.userId))
  const isFilmed = useIsFilmed()
  if (readSupportViewSession()) {
    return (
      <VaultPage>
        <EmptyState
          icon={Lock}
          title={t('visit.title', 'Closed to support')}
          text={t('visit.text', 'Passwords are shown only to the people whom their owners have chosen.')}
        />
      </VaultPage>
    )
  }
  if (isFilmed) {
    return (
      <VaultPage>
        <EmptyState
          icon={VideoOff}
          title={t('filmed.title', 'Your screen is being recorded')}
          text={t('filmed.text', 'Passwords are shown again once the recording has ended.')}
        />
      </VaultPage>
    )
  }
  if (vault?.workspaceId === owner.workspaceId && vault.userId === owner.userId) return children
  // Browsers encrypt only on pages that nobody can change on their way.
  if (!globalThis.crypto?.subtle) {
    return (
      <VaultPage>
        <EmptyState
          icon={ShieldAlert}
          title={t('insecure.title', 'This connection is not secure')}
          text={t('insecure.text', 'Passwords open only at an address that begins with https.')}
        />
      </VaultPage>
    )
  }
  return (
    <VaultPage>
      <QueryView
        query={keys}
        skeleton={<VaultGateSkeleton />}
        errorTitle={t('gate.failed', 'Your passwords could not be opened')}
      >
        {(own) =>
          own ? (
            <VaultUnlock owner={owner} keys={own} workspaceName={workspaceName} />
          ) : (
            <VaultSetup owner={owner} workspaceName={workspaceName} />
          )
        }
      </QueryView>
    </VaultPage>
  )
}
