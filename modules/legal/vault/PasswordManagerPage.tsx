import { Navigate } from 'react-router'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { VaultGate } from './gate/VaultGate'
import { VaultGateSkeleton } from './gate/VaultGateSkeleton'
import { VaultPage } from './gate/VaultPage'
import { VaultKeyProvider } from './keys/VaultKeyProvider'
import { VaultHome } from './VaultHome'

export function PasswordManagerPage() {
  const { t } = useTranslation('passwords')
  const { session } = useOmnarSession()
  const { currentWorkspace } = useCurrentWorkspace()
  const { enabled, loading } = useFeatureFlag('ops.password_manager')
  const userId = session?.user_id
  if (userId && !loading && !enabled) return <Navigate to="/ops/dashboard" replace />
  return (
    <div data-secret className="contents">
      {userId ? (
        <VaultKeyProvider>
          <VaultGate workspaceName={currentWorkspace?.name || t('workspace', 'Workspace')}>
            <VaultHome userId={userId} />
          </VaultGate>
        </VaultKeyProvider>
      ) : (
        <VaultPage>
          <VaultGateSkeleton />
        </VaultPage>
      )}
    </div>
  )
}
