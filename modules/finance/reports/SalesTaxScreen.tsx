import { useQuery } from '@tanstack/react-query'
import { Percent } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { dateOf } from '~/shared/ui/days'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { writeExactly } from '~/shared/ui/money'
import { useToday } from '~/shared/ui/useToday'
import { ReportPage } from './ReportPage'
import { ReportTable } from './ReportTable'
import { quarterOf, summariseSalesTax } from './salesTax'
import { taxedBillsQuery, taxedInvoicesQuery } from './salesTaxData'

type Taxed = { issue_date: string | null; currency: string | null; tax_amount: number | null; tax_rate: number | null }

const recordOf = ({ issue_date, currency, tax_amount, tax_rate }: Taxed) => ({
  date: issue_date ?? '',
  currency: currency ?? 'USD',
  taxAmount: tax_amount,
  rate: tax_rate,
})

/** The tax on sales and purchases of a quarter, each currency by itself. */
export function SalesTaxScreen() {
  const { t, i18n } = useTranslation('finance')
  const workspaceId = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const today = useToday()
  const [params, setParams] = useSearchParams()
  const quarters = Array.from({ length: 12 }, (_, back) => quarterOf(today, back))
  const quarter = quarters.find(({ id }) => id === params.get('quarter')) ?? quarterOf(today)
  const { id, from, to } = quarter
  const sent = useQuery(taxedInvoicesQuery(workspaceId, from, to, selectedEntityId))
  const bought = useQuery(taxedBillsQuery(workspaceId, from, to, selectedEntityId))
  const failed = t('salesTax.failed', 'The sales tax could not be worked out')
  const months = new Intl.DateTimeFormat(i18n.language, { month: 'short', year: 'numeric' })
  return (
    <ReportPage>
      <div className="flex px-4 py-3 md:px-6">
        <DropdownSelect
          align="start"
          label={t('quarter', 'Quarter')}
          options={quarters.map((one) => ({
            value: one.id,
            label: months.formatRange(dateOf(one.from), dateOf(one.to)),
          }))}
          value={id}
          onChange={(next) => setParams({ quarter: next }, { replace: true })}
        />
      </div>
      <LedgerView query={sent} errorTitle={failed}>
        {(invoices) => (
          <LedgerView query={bought} errorTitle={failed}>
            {(bills) => {
              const sales = invoices.map((invoice) => ({
                ...recordOf(invoice),
                net: (invoice.subtotal ?? 0) - (invoice.discount_amount ?? 0),
              }))
              const purchases = bills.map((bill) => ({ ...recordOf(bill), net: bill.subtotal }))
              const currencies = [...new Set([...sales, ...purchases].map(({ currency }) => currency))].toSorted()
              if (currencies.length === 0) {
                return (
                  <EmptyState
                    icon={Percent}
                    title={t('salesTax.none', 'No invoices or bills in this quarter')}
                    text={t('salesTax.noneText', 'Drafts count once they are sent or approved')}
                  />
                )
              }
              return currencies.map((currency) => {
                const ofCurrency = (record: { currency: string }) => record.currency === currency
                const span = { from, to, sales: sales.filter(ofCurrency), purchases: purchases.filter(ofCurrency) }
                return <TaxOfCurrency key={currency} currency={currency} {...span} />
              })
            }}
          </LedgerView>
        )}
      </LedgerView>
    </ReportPage>
  )
}

type TaxProps = { currency: string } & Parameters<typeof summariseSalesTax>[0]

function TaxOfCurrency({ currency, ...span }: TaxProps) {
  const { t, i18n } = useTranslation('finance')
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  const { taxCollected, taxPaid, netPayable, totalSales, totalPurchases, byRate } = summariseSalesTax(span)
  return (
    <section aria-label={currency} className="pb-8">
      <FigureStrip
        figures={[
          { label: t('salesTax.collected', 'Collected'), value: write(taxCollected) },
          { label: t('salesTax.paid', 'Paid'), value: write(taxPaid) },
          { label: t('salesTax.payable', 'To pay'), value: write(netPayable) },
        ]}
      />
      <ReportTable
        columns={[
          { label: t('rate', 'Rate') },
          { label: t('salesTax.sales', 'Sales without tax'), isEnd: true },
          { label: t('salesTax.tax', 'Tax'), isEnd: true },
          { label: t('salesTax.bought', 'Purchases without tax'), isEnd: true },
          { label: t('salesTax.taxPaid', 'Tax paid'), isEnd: true },
        ]}
        rows={byRate.map((line) => ({
          id: String(line.rate),
          cells: [
            `${line.rate.toLocaleString(i18n.language)} %`,
            write(line.taxableSales),
            write(line.taxCollected),
            write(line.taxablePurchases),
            write(line.taxPaid),
          ],
        }))}
        total={[t('total', 'Total'), write(totalSales), write(taxCollected), write(totalPurchases), write(taxPaid)]}
      />
    </section>
  )
}
