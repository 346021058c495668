import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { Store, Tags, Waves } from 'lucide-react'
import { plainCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { groupRows } from '~/modules/finance/services/groupRows'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { addTo, type Sums } from '~/shared/records/sums'
import { EmptyState } from '~/shared/ui/EmptyState'
import { GroupTotalsCard, type GroupTotals } from './GroupTotalsCard'
import { writeRange, type Sheet, type SheetRow } from './sheet'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { cashFlow, type BankLine } from './statements'
import { bankMovesQuery } from './statementsData'
import { useStatement } from './useStatement'

type Flow = ReturnType<typeof cashFlow>
type Line = BankLine & { currency: string | null }

const csvRows = (flows: { currency: string; flow: Flow }[], period: string): string[][] =>
  flows.flatMap(({ currency, flow }) => {
    const money = (amount: number) => plainCoins(amount, currency)
    const section = (name: string, items: Flow['operating'], net: number) => [
      [name, '', ''],
      ...items.map(({ description, amount }) => ['', description, money(amount)]),
      ['', `Net ${name}`, money(net)],
      [''],
    ]
    return [
      ['Cash Flow Statement'],
      ['Period', period],
      ['Currency', currency],
      [''],
      ['Section', 'Description', 'Amount'],
      ...section('Operating activities', flow.operating, flow.netOperating),
      ...section('Investing activities', flow.investing, flow.netInvesting),
      ...section('Financing activities', flow.financing, flow.netFinancing),
      ['', 'Opening cash balance', money(flow.openingBalance)],
      ['', 'Net change in cash', money(flow.netChange)],
      ['', 'Closing cash balance', money(flow.closingBalance)],
    ]
  })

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
  const { t, i18n } = useTranslation('reports')
  const statement = useStatement('this-quarter')
  const { workspaceId, range, entityId } = statement
  const moves = useQuery({ ...bankMovesQuery(workspaceId, range, entityId), placeholderData: keepPreviousData })
  const lines = moves.data?.lines ?? []
  const flows = groupRows(lines, ({ currency }) => currency ?? 'USD').map(([currency, own]) => ({
    currency,
    flow: cashFlow(own, moves.data?.opening.find((before) => before.currency === currency)?.amount ?? 0),
  }))
  const sections = {
    operating: t('cash.operating', 'Operating activities'),
    investing: t('cash.investing', 'Investing activities'),
    financing: t('cash.financing', 'Financing activities'),
  }
  const sheets = flows.map(({ currency, flow }): Sheet => {
    const section = (name: keyof typeof sections, net: number): SheetRow[] => [
      { id: name, kind: 'title', name: sections[name], cells: [] },
      ...flow[name].map(({ description, amount, isProposed }, index) => ({
        id: `${name} ${index}`,
        name: isProposed ? t('cash.proposed', '{{name}} (proposed by AI)', { name: description }) : description,
        cells: [amount],
      })),
      {
        id: `net ${name}`,
        kind: 'sum',
        name: t('cash.net', 'Net {{section}}', { section: sections[name] }),
        cells: [net],
      },
    ]
    return {
      currency,
      columns: [
        { label: t('amountsIn', 'Amounts in {{currency}}', { currency }) },
        { label: writeRange(range, i18n.language) },
      ],
      rows: [
        ...section('operating', flow.netOperating),
        ...section('investing', flow.netInvesting),
        ...section('financing', flow.netFinancing),
        { id: 'opening', name: t('cash.opening', 'Opening cash balance'), cells: [flow.openingBalance] },
        { id: 'change', name: t('cash.change', 'Net change in cash'), cells: [flow.netChange] },
        {
          id: 'closing',
          kind: 'result',
          name: t('cash.closing', 'Closing cash balance'),
          cells: [flow.closingBalance],
        },
      ],
    }
  })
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
        rows: () => csvRows(flows, `${range.startDate} → ${range.endDate}`),
      }}
    >
      {(scroller) => (
        <LedgerView query={moves} errorTitle={t('cash.failed', 'The cash flow could not be loaded')}>
          {() =>
            sheets.length === 0 ? (
              <EmptyState
                icon={Waves}
                title={t('cash.none', 'No money moved in this period')}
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
