import { CircleAlert, CircleCheck, LoaderCircle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isSynced } from '~/modules/finance/bank/banks'
import { Tag } from '~/shared/ui/Tag'
import { Tooltip } from '~/shared/ui/Tooltip'

type Props = { account: { provider: string; sync_status: string | null; sync_error: string | null } }

const shortened = (text: string) => (text.length > 60 ? `${text.slice(0, 57)}…` : text)

/** Whether an account is kept by hand or synced, and why that failed. */
export function BankSyncStatusBadge({ account: { provider, sync_status, sync_error } }: Props) {
  const { t } = useTranslation('bank')
  const look = 'inline-flex items-center gap-1 text-xs font-medium'
  if (sync_status === 'syncing')
    return (
      <span className={`${look} text-muted-foreground`}>
        <LoaderCircle size={14} className="animate-spin" aria-hidden />
        {t('sync.syncing', 'Syncing')}
      </span>
    )
  if (sync_status === 'synced')
    return (
      <span className={`${look} text-green-text`}>
        <CircleCheck size={14} aria-hidden />
        {t('sync.synced', 'Synced')}
      </span>
    )
  if (sync_status === 'error') {
    const reason = sync_error || t('finance:banking.syncErrorFallback', 'Sync failed (no detail returned)')
    return (
      <Tooltip text={reason}>
        <span className={`${look} min-w-0 text-red-text`}>
          <CircleAlert size={14} className="shrink-0" aria-hidden />
          <span className="truncate">{shortened(reason)}</span>
        </span>
      </Tooltip>
    )
  }
  return <Tag>{isSynced(provider) ? t('i18n.notSynced', 'Not synced') : t('i18n.manual', 'Manual')}</Tag>
}
