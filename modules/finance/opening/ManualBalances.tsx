/*
 * Lets someone type opening balances by hand, one amount for each active account. The amounts
 * belong to the parent: a typed value goes up through onChange, and comes back both in amounts for
 * the fields and in lines for the totals. Only whether the dialog for a new account is open is
 * kept here.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AccountDialog } from '~/modules/finance/services/AccountDialog'
import type { Account } from '~/packages/core/reports/accounts'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { Button } from '~/shared/ui/Button'
import { MoneyField } from '~/shared/ui/MoneyField'
import { BalanceSums } from './BalanceSums'
import type { OpeningLine } from './openingBalances'

type Props = {
  accounts: Account[]
  /**
   * Keyed by account id. A missing key and null both show as an empty field.
   */
  amounts: Record<string, number | null>
  /**
   * Receives the whole record, not just the changed amount, so the parent can replace what it
   * holds.
   */
  onChange: (amounts: Record<string, number | null>) => void
  lines: OpeningLine[]
}

/** A line for each account, on the side where it usually stands. */
export function ManualBalances({ accounts, amounts, onChange, lines }: Props) {
  const { t } = useTranslation('finance')
  const { currency } = useLedgerAmounts()
  const [isAdding, setAdding] = useState(false)
  // The dialog reports only that it closes, so a new account appears once it arrives in the
  // accounts prop. Inactive accounts get no row, but an amount already held for one is kept,
  // because each change copies the full record.
  return (
    <>
      <div className="mb-3 flex justify-end">
        <Button icon={Plus} onClick={() => setAdding(true)}>
          {t('account.new', 'New Account')}
        </Button>
      </div>
      {isAdding && <AccountDialog onClose={() => setAdding(false)} />}
      <ul className="border-t">
        {accounts
          .filter(({ is_active }) => is_active)
          .map((account) => {
            // Only a label. The amount is passed on as typed, without a sign for the side.
            const side = account.balance_type === 'debit' ? t('debit', 'Debit') : t('credit', 'Credit')
            return (
              <li key={account.id} className="flex min-h-8 items-center gap-3 border-b border-border/70 py-0.5 text-sm">
                <span className="tnum w-12 shrink-0 text-muted-foreground">{account.code}</span>
                <span className="min-w-0 flex-1 truncate font-medium">{account.name}</span>
                <span className="text-xs text-muted-foreground">{side}</span>
                <span className="w-36 [&_input]:text-end">
                  <MoneyField
                    hideLabel
                    isBare
                    size="sm"
                    label={`${account.code} ${account.name}`}
                    currency={currency}
                    value={amounts[account.id] ?? null}
                    onChange={(amount) => onChange({ ...amounts, [account.id]: amount })}
                  />
                </span>
              </li>
            )
          })}
      </ul>
      <BalanceSums lines={lines} />
    </>
  )
}
