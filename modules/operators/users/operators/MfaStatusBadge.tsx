import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** Whether a second factor guards an account; nothing where that is not known. */
export function MfaStatusBadge({ hasMfa, loading = false }: { hasMfa?: boolean; loading?: boolean }) {
  const { t } = useTranslation('admin')
  if (loading) return <span className="inline-block h-5 w-14 animate-pulse rounded-full bg-muted" />
  if (hasMfa === undefined) return null
  return hasMfa ? (
    <StatusBadge status="on" variant="green" label={t('status.mfaOn', '2FA On')} />
  ) : (
    <StatusBadge status="off" variant="neutral" label={t('status.mfaOff', 'No 2FA')} />
  )
}
