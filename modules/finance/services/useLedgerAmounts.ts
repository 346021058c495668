import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeCoins } from '~/packages/core/coins'
import { useBooksCurrency } from './useBooksCurrency'

/** The currency of the chosen company's books, and how amounts in it are written below a head that names it. */
export function useLedgerAmounts() {
  const { i18n } = useTranslation()
  const currency = useBooksCurrency()
  return { currency, write: (amount: number) => writeCoins(amount, currency, i18n.language) }
}
