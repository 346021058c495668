import { LoaderCircle } from 'lucide-react'
import type { ConnectionState } from '~/modules/meetings/services/media/CloudflareMediaClient'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

type Props = { connectionState: ConnectionState; onReconnect: () => unknown }

/** Over the upper edge of the tiles, which keep their last picture. */
export function ConnectionBanner({ connectionState, onReconnect }: Props) {
  const { t } = useTranslation('meeting')
  if (connectionState === 'connected') return null
  if (connectionState === 'reconnecting') {
    return (
      <output className={`${bar} bg-amber-soft text-amber-text`}>
        <LoaderCircle size={16} className="animate-spin" aria-hidden />
        {t('i18n.reconnecting', 'Reconnecting...')}
      </output>
    )
  }
  return (
    <div role="alert" className={`${bar} bg-red-soft text-red-text`}>
      {t('i18n.connectionLost', 'Connection lost')}
      <Button size="sm" variant="soft" loading={false} onClick={onReconnect}>
        {t('tryAgain', 'Try again')}
      </Button>
    </div>
  )
}

export const bar =
  'absolute inset-x-2 top-0 z-sticky flex h-9 items-center justify-center gap-2 rounded-lg text-sm font-medium md:inset-x-4'
