import { CountBadge } from '~/shared/ui/CountBadge'
import { useBankAccountTxnStats } from './bankData'

/** How many lines of the bank wait for their entry. */
export function OpenLineCount() {
  const count = Object.values(useBankAccountTxnStats().counts).reduce((sum, open) => sum + open, 0)
  return count > 0 && <CountBadge count={count} />
}
