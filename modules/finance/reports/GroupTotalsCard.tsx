import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Sums } from '~/shared/records/sums'
import { writeExactly } from '~/shared/ui/money'

export type GroupTotals = {
  key: string
  label: string
  sublabel?: string
  transactions: number
  totalsByCurrency: Sums
}

/** What lines of the bank come to by something that they share. */
export function GroupTotalsCard({
  title,
  icon: Icon,
  buckets,
}: {
  title: string
  icon: LucideIcon
  buckets: GroupTotals[]
}) {
  const { t, i18n } = useTranslation('reports')
  return (
    <section aria-label={title} className="min-w-0 rounded-lg border">
      <h2 className="flex h-11 items-center gap-2 px-4 text-sm font-semibold">
        <Icon size={16} className="text-muted-foreground" aria-hidden />
        {title}
      </h2>
      <table className="tnum w-full text-sm">
        <thead>
          <tr className="border-y text-xs text-muted-foreground">
            <th scope="col" className="h-8 ps-4 text-start font-medium">
              {t('name', 'Name')}
            </th>
            <th scope="col" className="px-3 text-end font-medium">
              {t('group.count', 'Transactions')}
            </th>
            <th scope="col" className="pe-4 text-end font-medium">
              {t('group.total', 'Total')}
            </th>
          </tr>
        </thead>
        <tbody>
          {buckets.map(({ key, label, sublabel, transactions, totalsByCurrency }) => (
            <tr key={key} className="border-b border-border/70 last:border-0">
              <th scope="row" className="py-1.5 ps-4 text-start font-normal wrap-anywhere">
                {label}
                {sublabel && <span className="block text-xs text-muted-foreground">{sublabel}</span>}
              </th>
              <td className="px-3 text-end text-muted-foreground">{transactions.toLocaleString(i18n.language)}</td>
              <td className="pe-4 text-end whitespace-nowrap">
                {Object.entries(totalsByCurrency).map(([currency, amount]) => (
                  <bdi key={currency} className="block">
                    {writeExactly(amount, currency, i18n.language)}
                  </bdi>
                ))}
              </td>
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  )
}
