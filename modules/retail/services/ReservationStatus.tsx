import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { reservationStatuses } from './reservationsData'

/** How far a booking is. */
export function ReservationStatus({ status }: { status: string }) {
  const { t } = useTranslation('reservations')
  const known = reservationStatuses[status]
  return (
    <StatusBadge
      status={status}
      label={known ? t(known.label.key, known.label.english) : status}
      variant={known?.tone}
    />
  )
}
