import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { PurchaseOrder } from './stockData'

export function OrderStatus({ status }: Pick<PurchaseOrder, 'status'>) {
  const { t } = useTranslation('shop')
  return status === 'received' ? (
    <StatusBadge status={status} label={t('orders.isReceived', 'Received')} variant="green" />
  ) : (
    <StatusBadge status={status} label={t('orders.isOrdered', 'On its way')} variant="purple" />
  )
}
