import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'

/** How far a booking is. */
export function RentalStatus({ status }: { status: string }) {
  const { t } = useTranslation('shop')
  const known: Record<string, [Tone, string]> = {
    active: ['green', t('common:status.active', 'Active')],
    pending: ['amber', t('rentals.status.pending', 'Pending')],
    completed: ['neutral', t('common:status.completed', 'Completed')],
    cancelled: ['red', t('rentals.status.cancelled', 'Cancelled')],
  }
  const [tone, label] = known[status] ?? []
  return <StatusBadge status={status} variant={tone} label={label} />
}
