import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

type Props = { booking: { status: string | null; proposed_start: string | null } }

/** "Confirmed", or that the guest asks for another time; a status that another system has brought along shows as it is. */
export function BookingStatusBadge({ booking: { status, proposed_start: wish } }: Props) {
  const { t } = useTranslation('bookings')
  if (status === 'confirmed' && wish)
    return <StatusBadge status="proposed" label={t('otherTime', 'Another time')} variant="amber" />
  if (status === 'confirmed')
    return <StatusBadge status={status} label={t('status.confirmed', 'Confirmed')} variant="green" />
  if (status === 'cancelled')
    return <StatusBadge status={status} label={t('status.cancelled', 'Cancelled')} variant="neutral" />
  if (status === 'completed')
    return <StatusBadge status={status} label={t('status.completed', 'Completed')} variant="blue" />
  return <StatusBadge status={status ?? '—'} variant="neutral" />
}
