import { CloudOff, CloudUpload, type LucideIcon, CloudCheck } from 'lucide-react'
import { useLayoutEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { usePendingChanges } from '~/packages/core/offline/usePendingChanges'
import { classes } from '~/shared/ui/classes'

/** The page moves down for the bar, so that it covers nothing. */
function useRoomAbove(isNeeded: boolean) {
  useLayoutEffect(() => {
    if (!isNeeded) return
    const { style } = document.body
    style.setProperty('--inset-top', 'calc(env(safe-area-inset-top, 0px) + 1.75rem)')
    return () => void style.removeProperty('--inset-top')
  }, [isNeeded])
}

/** Tells above every page that there is no connection, and what becomes of the changes made meanwhile. */
export function OfflineBanner() {
  const { t } = useTranslation('common')
  const isOnline = useOnline()
  const { pending: count, isSynced } = usePendingChanges()
  const state = !isOnline ? 'offline' : count > 0 ? 'syncing' : isSynced ? 'synced' : undefined
  useRoomAbove(state !== undefined)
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
        'fixed inset-x-0 top-0 z-progress flex h-(--inset-top) items-center justify-center gap-2 px-4 pt-[env(safe-area-inset-top)] text-xs font-medium',
        colors,
      )}
    >
      <Icon size={14} className="shrink-0" aria-hidden />
      <span className="truncate">{words}</span>
    </div>
  )
}
