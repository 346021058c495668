import { useTranslation } from '~/packages/core/languages/useTranslation'
import { transactionTypes } from './equity'
import type { LedgerLine } from './equityData'
import { useNameOptions } from './useNameOptions'

/** What a line of the ledger is: of a grant it tells no shares, but options. */
export function LineKind({ line: { transaction_type, grant_id } }: { line: LedgerLine }) {
  const { t } = useTranslation('equity')
  const { nameOf } = useNameOptions()
  if (grant_id && transaction_type === 'issuance') return t('transaction.grant', 'Grant')
  if (grant_id && transaction_type === 'cancellation') return t('transaction.grantEnded', 'Grant ended')
  return nameOf(transactionTypes, transaction_type)
}
