import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { writeCoins } from '~/shared/ui/money'
import { baseCurrencyQuery } from './currencies'

/** The currency of the books, and how amounts in it are written below a head that names it. */
export function useLedgerAmounts() {
  const { i18n } = useTranslation()
  const workspaceCurrency = useWorkspaceCurrency() ?? 'USD'
  const { data: currency = workspaceCurrency } = useQuery(baseCurrencyQuery(useWorkspaceId()))
  return { currency, write: (amount: number) => writeCoins(amount, currency, i18n.language) }
}
