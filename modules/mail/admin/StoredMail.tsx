/*
 * Writes the used room of a mailbox in megabytes and, if it has a limit, a bar beside the words.
 */
import { megabyte } from '~/packages/core/files/megabyte'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'

/** How much a mailbox holds of what it may. */
export function StoredMail({ mailbox }: { mailbox: { used_bytes: number; quota_mb: number | null } }) {
  const { t, i18n } = useTranslation('comms')
  // Bytes become megabytes here so that they can be divided by the limit: 250 MB of 1000 gives the
  // bar 0.25. The words are rounded to one decimal, the bar uses the unrounded number.
  const used = mailbox.used_bytes / megabyte
  const words = used.toLocaleString(i18n.language, { minimumFractionDigits: 1, maximumFractionDigits: 1 })
  const { quota_mb } = mailbox
  return (
    <span className="grid min-w-0 gap-1">
      <span className="tnum truncate text-xs text-muted-foreground">
        {quota_mb
          ? t('usedOf', '{{used}} MB / {{quota}} MB', { used: words, quota: quota_mb.toLocaleString(i18n.language) })
          : t('usedOnly', '{{used}} MB', { used: words })}
      </span>
      {quota_mb !== null && <Progress label={t('i18n.storageUsed', 'Storage used')} value={used / quota_mb} />}
    </span>
  )
}
