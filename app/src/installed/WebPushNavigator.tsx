import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { inAppPath } from '~/packages/core/hosts/inAppPath'
import { useUserId } from '~/packages/core/identity/useUserId'
import { inSurface } from './inSurface'

/** Follows the notices of the browser: who clicks one sees in this window what it is about. */
export function WebPushNavigator() {
  const navigate = useNavigate()
  const userId = useUserId()
  useEffect(() => {
    const { serviceWorker } = navigator
    if (!serviceWorker) return undefined
    const follow = ({ data }: MessageEvent) => {
      if (data?.type !== 'SW_NAVIGATE' || typeof data.url !== 'string') return
      void navigate(inSurface(inAppPath(data.url, location.origin)))
    }
    serviceWorker.addEventListener('message', follow)
    return () => serviceWorker.removeEventListener('message', follow)
  }, [navigate])
  useEffect(() => {
    // Whoever allowed notices here once keeps them after the next sign-in.
    if (!('Notification' in window) || Notification.permission !== 'granted') return
    import('~/packages/core/push/subscribeBrowser')
      .then(({ subscribeBrowser }) => subscribeBrowser(userId))
      .catch(() => undefined)
  }, [userId])
  return null
}
