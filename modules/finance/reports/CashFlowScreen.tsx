import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { Store, Tags, Waves } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { groupRows } from '~/packages/core/groupRows'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { addTo, type Sums } from '~/shared/records/sums'
import { EmptyState } from '~/shared/ui/EmptyState'
import { GroupTotalsCard, type GroupTotals } from './GroupTotalsCard'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { cashFlowCsv, cashFlows, cashFlowTable } from '~/packages/core/reports/cashFlowTable'
import type { BankLine } from '~/packages/core/reports/statements'
import { bankMovesQuery } from './statementsData'
import { useStatement } from './useStatement'
import { useWords } from './useWords'

type Line = BankLine & { currency: string | null }

/** The groups with the most lines. */
function totalsBy(lines: Line[], keyOf: (line: Line) => string): GroupTotals[] {
  return groupRows(lines, keyOf)
    .map(([key, own]) => {
      const totalsByCurrency: Sums = {}
      for (const { currency, amount } of own) addTo(totalsByCurrency, currency ?? 'USD', amount)
      return { key, label: key, transactions: new Set(own.map(({ id }) => id)).size, totalsByCurrency }
    })
    .toSorted((one, other) => other.transactions - one.transactions)
    .slice(0, 20)
}

/** Where money came from and went, by what the bank says. Each currency stands by itself. */
export function CashFlowScreen() {
  const { t } = useTranslation('reports')
  const words = useWords()
  const statement = useStatement('this-quarter')
  const { workspaceId, range, entityId } = statement
  const moves = useQuery({ ...bankMovesQuery(workspaceId, range, entityId), placeholderData: keepPreviousData })
  const lines = moves.data?.lines ?? []
  const flows = cashFlows(lines, moves.data?.opening ?? [])
  const sheets = flows.map((flow) => cashFlowTable(words, flow, range))
  const title = t('cashFlow', 'Cash Flow Statement')
  const none = t('cash.noCategory', 'Without a category')
  return (
    <StatementPage
      type="cash_flow"
      title={title}
      statement={statement}
      span="range"
      sheets={moves.data && sheets}
      csv={{
        name: `cash-flow-${range.startDate}-to-${range.endDate}`,
        rows: () => cashFlowCsv(flows, range),
      }}
    >
      {(scroller) => (
        <LedgerView query={moves} errorTitle={t('cash.failed', 'The cash flow could not be loaded')}>
          {() =>
            sheets.length === 0 ? (
              <EmptyState
                icon={Waves}
                title={t('cash.none', 'No money in or out in this period')}
                text={t('cash.noneText', 'Choose another period, or import a bank statement')}
              />
            ) : (
              <div className="grid items-start gap-6 xl:grid-cols-[1fr_22rem]">
                <div className="min-w-0">
                  {sheets.map((sheet) => (
                    <section key={sheet.currency} aria-label={sheet.currency} className="pb-8">
                      <SheetTable label={`${title}, ${sheet.currency}`} sheet={sheet} scroller={scroller} />
                    </section>
                  ))}
                </div>
                <div className="grid gap-4 px-4 md:px-6 xl:ps-0">
                  <GroupTotalsCard
                    title={t('cash.byCategory', 'By category')}
                    icon={Tags}
                    buckets={totalsBy(lines, ({ category }) => category || none)}
                  />
                  <GroupTotalsCard
                    title={t('cash.byPayee', 'By payee')}
                    icon={Store}
                    buckets={totalsBy(lines, ({ merchant_name, description }) => merchant_name || description || '—')}
                  />
                </div>
              </div>
            )
          }
        </LedgerView>
      )}
    </StatementPage>
  )
}
