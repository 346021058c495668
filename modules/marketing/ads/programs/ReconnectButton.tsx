import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { useConnection } from '~/shared/connections/useConnection'
import { Button } from '~/shared/ui/Button'
import { adCardAddress, adPlatformNames } from '~/modules/marketing/ads/ads'
import { useAccountsRefresh } from '~/modules/marketing/ads/accounts/useSyncAdAccounts'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { useProgramRefresh } from './useProgramChanges'

/** Signs in to a network anew without leaving the page; whoever may not do so sees where it is done. */
export function ReconnectButton({ platform, isFirst = false }: { platform: AdPlatform; isFirst?: boolean }) {
  const { t } = useTranslation('adPrograms')
  const workspace_id = useWorkspaceId()
  const navigate = useNavigate()
  const { canReconnectAccounts } = useAdPermissions()
  const { connect, state } = useConnection(`${platform}-ads`, 'workspace')
  const refreshAccounts = useAccountsRefresh()
  const refresh = useProgramRefresh()
  const reconnect = async () => {
    if (!canReconnectAccounts || state === 'not set up') return navigate(adCardAddress(platform))
    if (!(await connect.mutateAsync(undefined))) return undefined
    await callFunction(`${platform}-ads-api`, { action: 'find_accounts', workspace_id })
    await Promise.all([refreshAccounts(), refresh()])
    return undefined
  }
  return (
    <Button size="sm" loading={connect.isPending} onClick={reconnect}>
      {isFirst
        ? t('fixes.connect', 'Connect {{network}}', { network: adPlatformNames[platform] })
        : t('fixes.reconnect', 'Reconnect {{network}}', { network: adPlatformNames[platform] })}
    </Button>
  )
}
