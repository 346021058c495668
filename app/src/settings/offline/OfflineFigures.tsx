/*
 * Shows the offline state at a glance: whether the browser is online, how much is waiting or
 * refused, and how full its storage is. Everything comes from the status passed in; nothing is
 * fetched or kept here.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OfflineStatus } from '~/packages/core/offline/offlineStatus'
import { classes } from '~/shared/ui/classes'
import { Progress } from '~/shared/ui/Progress'
import { formatBytes } from './formatBytes'

export function OfflineFigures({ status }: { status: OfflineStatus }) {
  const { t, i18n } = useTranslation('ui-settings')
  const { storageEstimate: storage } = status
  // With as const each entry stays a pair of label and count, so the destructuring below gets a
  // text and a number instead of a mix of both. The labels also serve as React keys and so have to
  // differ from one another.
  const figures = [
    [t('offline.pendingChanges', 'Changes waiting'), status.pendingMutations],
    [t('offline.pendingFiles', 'Files waiting'), status.pendingUploads],
    [t('offline.pendingUsage', 'Usage events waiting'), status.pendingUsageEvents],
    [t('offline.refused', 'Refused'), status.deadLetterCount],
  ] as const
  // The storage part is left out when there is no estimate or no percentage in it; 0 percent still
  // shows an empty bar. Progress is given a fraction, so 25 percent becomes 0.25.
  return (
    <div className="rounded-lg border bg-card">
      <p className="flex items-center gap-2 border-b px-4 py-3 text-sm font-medium">
        <span className={classes('size-2 rounded-full', status.online ? 'bg-green' : 'bg-amber')} />
        {status.online ? t('offline.online', 'You’re online') : t('offline.offline', 'You’re offline')}
      </p>
      <dl className="grid grid-cols-2 gap-x-4 gap-y-3 px-4 py-3 sm:grid-cols-4">
        {figures.map(([label, count]) => (
          <div key={label}>
            <dt className="text-xs text-muted-foreground">{label}</dt>
            <dd className="heading tnum mt-0.5 text-xl">{count}</dd>
          </div>
        ))}
      </dl>
      {storage?.percent !== undefined && (
        <div className="border-t px-4 py-3 text-xs text-muted-foreground">
          <p className="tnum mb-2 flex justify-between gap-4">
            <span>{t('offline.storage', 'Browser storage')}</span>
            <bdi>
              {t('offline.storageUsed', '{{used}} of {{quota}}', {
                used: formatBytes(storage.usage, i18n.language),
                quota: formatBytes(storage.quota, i18n.language),
              })}
            </bdi>
          </p>
          <Progress label={t('offline.storage', 'Browser storage')} value={storage.percent / 100} />
        </div>
      )}
    </div>
  )
}
