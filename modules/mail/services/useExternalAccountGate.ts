import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { usePermissionCheck } from '~/packages/core/rights/usePermissionCheck'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { accountGate } from './accountGate'

/** Whether the signed-in person may connect mail accounts from elsewhere. The server decides by the same. */
export function useExternalAccountGate() {
  const { enabled } = useFeatureFlag('external_email_accounts')
  const { currentWorkspace } = useCurrentWorkspace()
  const { can } = usePermissionCheck()
  return accountGate({
    featureEnabled: enabled,
    allowedForWorkspace: currentWorkspace?.settings.allow_external_email_accounts !== false,
    hasPermission: can('manage_email_accounts'),
  })
}
