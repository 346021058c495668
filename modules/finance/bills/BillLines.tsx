import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { accountName } from '~/modules/finance/services/accounts'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { linesOfBill } from '~/modules/finance/services/bills/bills'
import { Amount } from '~/modules/finance/services/cells'
import { tradeAmount } from '~/modules/finance/services/lines/tradeLines'
import { taxesOf } from '~/packages/core/documents/taxes'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { SideCard } from '~/shared/records/SideCard'
import type { WholeBill } from './billsData'

/** What the supplier asks for, narrow enough to stand beside the paper. */
export function BillLines({ bill }: { bill: WholeBill }) {
  const { t, i18n } = useTranslation('bills')
  const { currency } = bill
  const { data: accounts = [] } = useQuery(accountsQuery(useWorkspaceId()))
  const accountOf = (id: string | null | undefined) => {
    const account = accounts.find((one) => one.id === id)
    return account && accountName(account)
  }
  const sums: [string, number][] = [
    [t('lines.subtotal', 'Subtotal'), bill.subtotal],
    ...taxesOf(bill).map(({ rate, tax }): [string, number] => [t('lines.taxOf', 'Tax {{rate}}%', { rate }), tax]),
    [t('lines.total', 'Total'), bill.total],
  ]
  return (
    <SideCard title={t('lines.title', 'Lines')}>
      <ul className="divide-y border-b text-sm">
        {linesOfBill(bill.items).map((line) => (
          <li key={line.id} className="flex gap-3 py-2">
            <span className="min-w-0 flex-1">
              <span className="block wrap-anywhere">{line.description}</span>
              <span className="tnum text-xs text-muted-foreground">
                {line.quantity?.toLocaleString(i18n.language)} × <Amount value={line.unit_price} currency={currency} />
              </span>
              <span className="block truncate text-xs text-muted-foreground">{accountOf(line.account_id)}</span>
            </span>
            <Amount value={tradeAmount(line, currency)} currency={currency} />
          </li>
        ))}
      </ul>
      <dl className="mt-1 text-sm">
        {sums.map(([label, sum], index) => (
          <div key={label} className="flex justify-between py-0.5">
            <dt className="text-muted-foreground">{label}</dt>
            <dd className={index === sums.length - 1 ? 'font-semibold' : undefined}>
              <Amount value={sum} currency={currency} />
            </dd>
          </div>
        ))}
      </dl>
    </SideCard>
  )
}
