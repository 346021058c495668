import { CloudOff, CloudUpload, type LucideIcon, CloudCheck } from 'lucide-react'
import { useLayoutEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { usePendingChanges } from '~/packages/core/offline/usePendingChanges'
import { classes } from '~/shared/ui/classes'

/**
 * Tells above every page that there is no connection, and what becomes of the changes made meanwhile. It lies over the frame,
 * so that nothing moves, and clicks go through it. On phones, where it would cover buttons, the page makes room for it.
 */
export function OfflineBanner() {
  const { t } = useTranslation('common')
  const isOnline = useOnline()
  const { pending: count, isSynced } = usePendingChanges()
  const state = !isOnline ? 'offline' : count > 0 ? 'syncing' : isSynced ? 'synced' : undefined
  const isShown = state !== undefined
  useLayoutEffect(() => {
    const { classList } = document.body
    classList.toggle('has-notice', isShown)
    return () => classList.remove('has-notice')
  }, [isShown])
  if (!state) return null

  const looks: Record<typeof state, [LucideIcon, string, string]> = {
    offline: [
      CloudOff,
      'bg-amber-soft text-amber-text',
      count > 0
        ? t('offline.bannerOfflineWithQueue', "You're offline — {{count}} change(s) queued", { count })
        : t('offline.bannerOfflineNoQueue', "You're offline — changes will sync when you reconnect"),
    ],
    syncing: [
      CloudUpload,
      'bg-blue-soft text-blue-text',
      t('offline.bannerSyncing', 'Syncing {{count}} change(s)...', { count }),
    ],
    synced: [CloudCheck, 'bg-green-soft text-green-text', t('offline.bannerAllSynced', 'All changes synced')],
  }
  const [Icon, colors, words] = looks[state]
  return (
    <div
      role={state === 'offline' ? 'alert' : 'status'}
      className={classes(
        'pointer-events-none fixed inset-x-0 top-0 z-progress flex h-[calc(var(--safe-area-inset-top)+.1875rem)] justify-center text-xs font-medium max-md:h-[calc(var(--safe-area-inset-top)+1.75rem)]',
        colors,
      )}
    >
      <span
        data-notice-words
        className={classes(
          'absolute top-full flex max-w-[calc(100vw-1rem)] items-center gap-2 rounded-b-md px-3 pb-0.5 max-md:top-auto max-md:bottom-0 max-md:h-7 max-md:px-0 max-md:pb-0',
          colors,
        )}
      >
        <Icon size={14} className="shrink-0" aria-hidden />
        <span className="truncate">{words}</span>
      </span>
    </div>
  )
}
