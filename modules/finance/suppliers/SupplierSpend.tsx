import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { BillBadge } from '~/modules/finance/services/bills/BillCells'
import { Amount, ShortDay } from '~/modules/finance/services/cells'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { QueryView } from '~/shared/ui/QueryView'
import { supplierSpendQuery } from './suppliersData'

/** What was spent, each currency by itself, and the latest bills. */
export function SupplierSpend({ supplierId }: { supplierId: string }) {
  const { t } = useTranslation('bills')
  const { selectedEntityId } = useSelectedEntity()
  const spend = useQuery(supplierSpendQuery(supplierId, selectedEntityId))
  return (
    <PageSection title={t('spend.title', 'Spend')}>
      <QueryView query={spend} size="panel">
        {({ sums, latest }) =>
          latest.length === 0 ? (
            <EmptyLine>{t('spend.none', 'No bills yet')}</EmptyLine>
          ) : (
            <>
              <p className="mb-3 flex flex-wrap gap-x-8 gap-y-1">
                {sums.map(({ currency, total }) => (
                  <span key={currency} className="heading text-2xl">
                    <Amount value={total} currency={currency} />
                  </span>
                ))}
              </p>
              <ul className="divide-y border-y text-sm">
                {latest.map((bill) => (
                  <li key={bill.id} className="flex min-h-10 items-center gap-3">
                    <span className="min-w-0 flex-1 py-1">
                      <Link
                        to={`/finance/bills/${bill.id}`}
                        className="touch-target relative block overflow-x-clip text-ellipsis whitespace-nowrap hover:underline"
                      >
                        {bill.bill_number}
                      </Link>
                      <span className="block text-xs text-muted-foreground sm:hidden">
                        <ShortDay day={bill.issue_date} />
                      </span>
                    </span>
                    <span className="max-sm:hidden">
                      <ShortDay day={bill.issue_date} />
                    </span>
                    <BillBadge bill={bill} />
                    <span className="min-w-24 text-end font-medium">
                      <Amount value={bill.total} currency={bill.currency} />
                    </span>
                  </li>
                ))}
              </ul>
            </>
          )
        }
      </QueryView>
    </PageSection>
  )
}
