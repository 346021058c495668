import { Check, Clock, Undo2, X, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'

/** Whether a payment came, and stayed. */
export function PaymentStatus({ status }: { status: string }) {
  const { t } = useTranslation('shop')
  const known: Record<string, [Tone, LucideIcon, string]> = {
    completed: ['green', Check, t('reports.orderStatus.completed', 'Completed')],
    pending: ['amber', Clock, t('rentals.status.pending', 'Pending')],
    failed: ['red', X, t('i18n.failed', 'Failed')],
    refunded: ['neutral', Undo2, t('reports.orderStatus.refunded', 'Refunded')],
  }
  const [tone, icon, label] = known[status] ?? []
  return <StatusBadge status={status} variant={tone} icon={icon} label={label} />
}
