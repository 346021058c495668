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
import { taxedInvoicesQuery } from './salesTaxData'

/** The tax on sales of a quarter, each currency by itself. */
export function SalesTaxScreen() {
  const { t, i18n } = useTranslation('finance')
  const workspaceId = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const today = useToday()
  const [params, setParams] = useSearchParams()
  const quarters = Array.from({ length: 12 }, (_, back) => quarterOf(today, back))
  const quarter = quarters.find(({ id }) => id === params.get('quarter')) ?? quarterOf(today)
  const { id, from, to } = quarter
  const query = useQuery(taxedInvoicesQuery(workspaceId, from, to, selectedEntityId))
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
      <LedgerView
        query={query}
        errorTitle={t('salesTax.failed', 'The sales tax could not be worked out')}
        empty={
          <EmptyState
            icon={Percent}
            title={t('salesTax.empty', 'No invoices in this quarter')}
            text={t('salesTax.emptyText', 'Drafts count once they are sent')}
          />
        }
      >
        {(invoices) => {
          const currencies = [...new Set(invoices.map(({ currency }) => currency ?? 'USD'))].toSorted()
          return (
            <>
              {currencies.map((currency) => {
                const sales = invoices
                  .filter((invoice) => (invoice.currency ?? 'USD') === currency)
                  .map(({ issue_date, subtotal, discount_amount, tax_amount, tax_rate }) => ({
                    date: issue_date ?? '',
                    net: (subtotal ?? 0) - (discount_amount ?? 0),
                    taxAmount: tax_amount,
                    rate: tax_rate,
                  }))
                return <TaxOfCurrency key={currency} currency={currency} sales={sales} from={from} to={to} />
              })}
              <p className="px-4 py-4 text-xs text-muted-foreground md:px-6">
                {t('salesTax.purchases', 'Tax on purchases is counted once bills are kept here.')}
              </p>
            </>
          )
        }}
      </LedgerView>
    </ReportPage>
  )
}

type TaxProps = { currency: string } & Omit<Parameters<typeof summariseSalesTax>[0], 'purchases'>

function TaxOfCurrency({ currency, ...span }: TaxProps) {
  const { t, i18n } = useTranslation('finance')
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  const { taxCollected, taxPaid, netPayable, totalSales, byRate } = summariseSalesTax({ ...span, purchases: [] })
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
        ]}
        rows={byRate.map((line) => ({
          id: String(line.rate),
          cells: [`${line.rate.toLocaleString(i18n.language)} %`, write(line.taxableSales), write(line.taxCollected)],
        }))}
        total={[t('total', 'Total'), write(totalSales), write(taxCollected)]}
      />
    </section>
  )
}
