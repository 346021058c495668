import { useTranslation } from 'react-i18next'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { purchaseStates, salesStates, workStates } from './erpStates'

/** How far an order is; any domain but "sales" and "work" means purchases. */
export function ErpStatusBadge({ domain, status }: { domain: string; status: string }) {
  const { t } = useTranslation('erp')
  const states = domain === 'sales' ? salesStates : domain === 'work' ? workStates : purchaseStates
  const look = Object.entries(states).find(([name]) => name === status)?.[1]
  return <StatusBadge status={status} label={look && t(look.label.key, look.label.english)} variant={look?.tone} />
}
