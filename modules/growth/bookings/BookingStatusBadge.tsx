import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** "Confirmed"; a status that another system has brought along shows as it is. */
export function BookingStatusBadge({ status }: { status: string | null }) {
  const { t } = useTranslation('bookings')
  if (status === 'confirmed')
    return <StatusBadge status={status} label={t('status.confirmed', 'Confirmed')} variant="green" />
  if (status === 'cancelled')
    return <StatusBadge status={status} label={t('status.cancelled', 'Cancelled')} variant="neutral" />
  if (status === 'completed')
    return <StatusBadge status={status} label={t('status.completed', 'Completed')} variant="blue" />
  return <StatusBadge status={status ?? '—'} variant="neutral" />
}
