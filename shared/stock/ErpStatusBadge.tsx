import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { purchaseStates, salesStates, sellerStates, sellerStatus, workStates } from './erpStates'

/** How far an order is; any other domain means purchases. "orders" are sales in the words of those who sell. */
export function ErpStatusBadge({ domain, status }: { domain: string; status: string }) {
  const { t } = useTranslation('erp')
  const seller = domain === 'orders' ? sellerStatus(status) : undefined
  const states = domain === 'sales' ? salesStates : domain === 'work' ? workStates : purchaseStates
  const look = seller ? sellerStates[seller] : Object.entries(states).find(([name]) => name === status)?.[1]
  return <StatusBadge status={status} label={look && t(look.label.key, look.label.english)} variant={look?.tone} />
}
