import { useEffect } from 'react'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { watchRealtimeHealth } from './realtimeHealth'

const newsId = 'live-updates'

/** Without any connection the frame says so itself. */
function tellOfUpdates(areAvailable: boolean): void {
  if (areAvailable) return closeToast(newsId)
  if (!onlineMonitor.online) return
  const { t } = translations
  showToast({
    id: newsId,
    kind: 'info',
    title: t('common:liveUpdates.unavailable', 'Live updates unavailable'),
    text: t(
      'common:liveUpdates.unavailableDescription',
      'Reconnecting in the background. Reload the page if updates do not return.',
    ),
  })
}

/** Keeps the live connection of the signed-in person in order. */
export function useRealtimeHealth({ enabled = true } = {}) {
  const { session } = useOmnarSession()
  const token = session?.omnar_access_token
  useEffect(() => {
    if (enabled && token) return whenRealtime(() => watchRealtimeHealth(backendClient.realtime, tellOfUpdates))
  }, [enabled, token])
}
