import { useQuery } from '@tanstack/react-query'
import { Percent } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { writeExactly } from '~/shared/ui/money'
import { summariseSalesTax } from './salesTax'
import { taxedBillsQuery, taxedSalesQuery } from './salesTaxData'
import type { Sheet } from './sheet'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { useStatement } from './useStatement'

/** The tax on sales and purchases, each currency by itself. */
export function SalesTaxScreen() {
  const { t, i18n } = useTranslation('finance')
  const statement = useStatement('this-quarter')
  const { workspaceId, entityId, range } = statement
  const { startDate: from, endDate: to } = range
  const sent = useQuery(taxedSalesQuery(workspaceId, from, to, entityId))
  const bought = useQuery(taxedBillsQuery(workspaceId, from, to, entityId))
  const failed = t('salesTax.failed', 'The sales tax could not be worked out')
  const recordsOf = (found: typeof sent.data) =>
    (found ?? []).map(({ tax, ...record }) => ({ ...record, date: from, taxAmount: tax }))
  const [sales, purchases] = [recordsOf(sent.data), recordsOf(bought.data)]
  const { currency: ownCurrency } = useLedgerAmounts()
  const isOther = (currency: string) => Number(currency !== ownCurrency)
  const currencies = [...new Set([...sales, ...purchases].map(({ currency }) => currency))].toSorted(
    (one, other) => isOther(one) - isOther(other) || one.localeCompare(other),
  )
  const found = currencies.map((currency) => {
    const ofCurrency = (record: { currency: string }) => record.currency === currency
    return {
      currency,
      ...summariseSalesTax({ from, to, sales: sales.filter(ofCurrency), purchases: purchases.filter(ofCurrency) }),
    }
  })
  const sheetOf = ({
    currency,
    byRate,
    totalSales,
    taxCollected,
    totalPurchases,
    taxPaid,
  }: (typeof found)[number]): Sheet => ({
    currency,
    columns: [
      { label: t('rate', 'Rate') },
      { label: t('salesTax.sales', 'Sales without tax') },
      { label: t('salesTax.tax', 'Tax') },
      { label: t('salesTax.bought', 'Purchases without tax') },
      { label: t('salesTax.taxPaid', 'Tax paid') },
    ],
    rows: [
      ...byRate.map((line) => ({
        id: String(line.rate),
        name: `${line.rate.toLocaleString(i18n.language)} %`,
        cells: [line.taxableSales, line.taxCollected, line.taxablePurchases, line.taxPaid],
      })),
      {
        id: 'total',
        kind: 'sum',
        name: t('total', 'Total'),
        cells: [totalSales, taxCollected, totalPurchases, taxPaid],
      },
    ],
  })
  const title = t('tabs.salesTax', 'Sales Tax')
  return (
    <StatementPage
      type="sales_tax"
      title={title}
      statement={statement}
      span="range"
      basis={t(
        'salesTax.basis',
        'Invoices and bills count on their own date, whether or not they are paid. The ledger counts them on the day they are paid.',
      )}
      sheets={sent.data && bought.data && found.map(sheetOf)}
    >
      {(scroller) => (
        <LedgerView query={sent} errorTitle={failed}>
          {() => (
            <LedgerView query={bought} errorTitle={failed}>
              {() =>
                found.length === 0 ? (
                  <EmptyState
                    icon={Percent}
                    title={t('salesTax.none', 'No invoices or bills in these days')}
                    text={t('salesTax.noneText', 'Drafts count once they are sent or approved')}
                  />
                ) : (
                  found.map((tax) => {
                    const write = (amount: number) => writeExactly(amount, tax.currency, i18n.language)
                    return (
                      <section key={tax.currency} aria-label={tax.currency} className="pb-8">
                        <FigureStrip
                          figures={[
                            { label: t('salesTax.collected', 'Collected'), value: write(tax.taxCollected) },
                            { label: t('salesTax.paid', 'Paid'), value: write(tax.taxPaid) },
                            { label: t('salesTax.payable', 'To pay'), value: write(tax.netPayable) },
                          ]}
                        />
                        <SheetTable label={`${title}, ${tax.currency}`} sheet={sheetOf(tax)} scroller={scroller} />
                      </section>
                    )
                  })
                )
              }
            </LedgerView>
          )}
        </LedgerView>
      )}
    </StatementPage>
  )
}
