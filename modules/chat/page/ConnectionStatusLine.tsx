import { WifiOff } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'

const shownFor = 2000

/** Says that the connection is gone, and for a moment that it is back. It lies over the lower edge, so that nothing moves. */
export function ConnectionStatusLine() {
  const { t } = useTranslation('chat')
  const isOnline = useOnline()
  const [wasOffline, setWasOffline] = useState(false)
  if (!isOnline && !wasOffline) setWasOffline(true)
  useEffect(() => {
    if (!isOnline || !wasOffline) return
    const timer = setTimeout(() => setWasOffline(false), shownFor)
    return () => clearTimeout(timer)
  }, [isOnline, wasOffline])
  return (
    <output aria-live="polite" className="relative">
      {wasOffline && (
        <p
          className={`pointer-events-none absolute inset-x-0 bottom-0 flex items-center justify-center gap-2 py-1 text-xs ${isOnline ? 'text-green-text' : 'text-red-text'}`}
        >
          {!isOnline && <WifiOff size={14} aria-hidden />}
          {isOnline
            ? t('connectionRestored', 'Connection restored')
            : t('offline', "You're offline — check your connection")}
        </p>
      )}
    </output>
  )
}
