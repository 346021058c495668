import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BankAccount } from '~/modules/finance/bank/bankData'
import { totalBalances } from '~/modules/finance/bank/bankStats'
import { writeExactly } from '~/shared/ui/money'

type Props = {
  accounts: Pick<BankAccount, 'id' | 'currency' | 'current_balance'>[]
  /** By account, where something newer than the stored balance is known. */
  liveBalances?: Record<string, number>
}

/** What all accounts hold. Currencies are never added to each other. */
export function TotalBankBalance({ accounts, liveBalances }: Props) {
  const { i18n } = useTranslation()
  const totals = totalBalances(accounts, liveBalances)
  const written = totals.map(([currency, amount]) => writeExactly(amount, currency, i18n.language))
  if (written.length === 0) return <bdi className="heading tnum text-2xl">{writeExactly(0, 'USD', i18n.language)}</bdi>
  if (written.length === 1) return <bdi className="heading tnum text-2xl">{written[0]}</bdi>
  return (
    <span className="flex flex-wrap gap-x-6 gap-y-1">
      {written.map((amount) => (
        <bdi key={amount} className="heading tnum text-lg">
          {amount}
        </bdi>
      ))}
    </span>
  )
}
