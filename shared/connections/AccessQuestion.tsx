import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import type { ConnectionOffer } from '~/shared/nav/feature'
import { Button } from '~/shared/ui/Button'
import { useFocusInPlace } from '~/shared/ui/useFocusInPlace'
import type { OfferedService } from './connectionsData'
import { tellDriveAccount } from './tellDriveAccount'
import type { useConnection } from './useConnection'

type Props = {
  service: OfferedService
  offers: ConnectionOffer[]
  connect: ReturnType<typeof useConnection>['connect']
  onDone: () => void
}

/** What a person lets us see at a service, and why, before they are asked there. */
export function AccessQuestion({ service: { id, title }, offers, connect, onDone }: Props) {
  const { t } = useTranslation('ui-settings')
  const place = useFocusInPlace<HTMLDivElement>()
  const access = offers.flatMap((offer) => offer.access ?? [])
  const hasRefused = connect.data === false
  const workspaceId = useWorkspaceId()
  const finish = () => {
    if (id === 'google-drive') void tellDriveAccount(workspaceId)
    onDone()
  }
  return (
    <div ref={place} className="mt-3">
      {access.length > 0 && (
        <p className="text-sm">{t('integrations.asks', '{{service}} will ask you to share:', { service: title })}</p>
      )}
      <ul className="mt-1 list-disc ps-5 text-sm text-muted-foreground">
        {access.map(({ key, english }) => (
          <li key={key}>{t(key, english)}</li>
        ))}
      </ul>
      {hasRefused && (
        <output className="mt-2 block text-sm">
          {t('integrations.refused', 'You did not agree at {{service}}, so nothing has changed.', { service: title })}
        </output>
      )}
      {connect.isError && (
        <p role="alert" className="mt-2 text-sm text-red-text">
          {t('integrations.failedToStartConnection', 'Failed to start connection')}. {reasonOf(connect.error)}
        </p>
      )}
      <div className="mt-3 flex flex-wrap gap-2">
        <Button
          variant="primary"
          loading={connect.isPending}
          onClick={() => connect.mutate(undefined, { onSuccess: (isConnected) => isConnected && finish() })}
        >
          {hasRefused || connect.isError
            ? t('integrations.retry', 'Retry')
            : t('integrations.goOn', 'Continue to {{service}}', { service: title })}
        </Button>
        <Button variant="ghost" onClick={onDone}>
          {t('common:cancel', 'Cancel')}
        </Button>
      </div>
    </div>
  )
}
