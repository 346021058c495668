import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useToday } from '~/shared/ui/useToday'
import { validityOf } from './policies'

/** Whether a certificate still holds. */
export function ValidityBadge({ record }: { record: { status: string; expiry_date: string | null } }) {
  const { t } = useTranslation('policies')
  const validity = validityOf(record, useToday())
  if (record.status !== 'completed') return <StatusBadge status="in_progress" />
  if (validity === 'expired')
    return <StatusBadge status="expired" variant="red" label={t('certificate.expired', 'Expired')} />
  if (validity === 'soon')
    return <StatusBadge status="soon" variant="orange" label={t('certificate.soon', 'Expiring soon')} />
  return <StatusBadge status="valid" variant="green" label={t('certificate.valid', 'Valid')} />
}
