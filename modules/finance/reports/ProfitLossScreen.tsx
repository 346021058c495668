import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { ChartColumn } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { EmptyState } from '~/shared/ui/EmptyState'
import { comparedRange, comparisons } from './periods'
import { writeChange, writeRange, type Sheet, type SheetRow } from './sheet'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { sumOf } from '~/modules/finance/services/sumOf'
import { isCostOfSales, profitAndLoss } from './statements'
import { movementsQuery } from './statementsData'
import { useStatement } from './useStatement'

type Found = ReturnType<typeof profitAndLoss>
type Account = { account_id: string; code: string; name: string }

/** What was earned and spent, beside another span if somebody wants to. */
export function ProfitLossScreen() {
  const { t, i18n } = useTranslation('reports')
  const statement = useStatement()
  const { workspaceId, range, entityId, comparison, hrefOf } = statement
  const { currency } = useLedgerAmounts()
  const other = comparison && comparedRange(range, comparison)
  const movements = useQuery({ ...movementsQuery(workspaceId, range, entityId), placeholderData: keepPreviousData })
  const compared = useQuery({
    ...movementsQuery(other ? workspaceId : '', other ?? range, entityId),
    enabled: other !== undefined && workspaceId !== '',
  })

  const build = (now: Found, before: Found | undefined): Sheet => {
    const cells = (amount: number, former: number) =>
      before ? [amount, former, sumOf([amount, -former]), writeChange(amount, former, i18n.language)] : [amount]
    const line = (kind: 'sum' | 'result', id: keyof Found, name: string): SheetRow => ({
      id,
      kind,
      name,
      cells: cells(Number(now[id]), Number(before?.[id] ?? 0)),
    })
    const title = (id: string, name: string): SheetRow => ({ id, kind: 'title', name, cells: [] })
    const rowsOf = (side: 'revenue' | 'expenses', wanted: (account: Account) => boolean = () => true): SheetRow[] => {
      const gone = before?.[side].filter(({ account_id }) => !now[side].some((row) => row.account_id === account_id))
      return [...now[side], ...(gone ?? []).map((row) => ({ ...row, amount: 0 }))].filter(wanted).map((row) => ({
        id: row.account_id,
        code: row.code,
        name: row.name,
        cells: cells(row.amount, before?.[side].find(({ account_id }) => account_id === row.account_id)?.amount ?? 0),
        href: hrefOf('general-ledger', { account: row.account_id, from: range.startDate, to: range.endDate }),
      }))
    }
    const costs = rowsOf('expenses', isCostOfSales)
    return {
      currency,
      columns: [
        { label: t('amountsIn', 'Amounts in {{currency}}', { currency }) },
        { label: writeRange(range, i18n.language) },
        ...(other
          ? [
              { label: writeRange(other, i18n.language) },
              { label: t('change', 'Change'), isChange: true },
              { label: t('changePercent', '%') },
            ]
          : []),
      ],
      rows: [
        title('revenueTitle', t('revenue', 'Revenue')),
        ...rowsOf('revenue'),
        line('sum', 'totalRevenue', t('totalRevenue', 'Total Revenue')),
        ...(costs.length > 0
          ? [
              title('costTitle', t('costOfSales', 'Cost of sales')),
              ...costs,
              line('sum', 'totalCostOfSales', t('totalCostOfSales', 'Total Cost of Sales')),
            ]
          : []),
        line('result', 'grossProfit', t('grossProfit', 'Gross Profit')),
        title('expenseTitle', costs.length > 0 ? t('otherExpenses', 'Other expenses') : t('expenses', 'Expenses')),
        ...rowsOf('expenses', (account) => !isCostOfSales(account)),
        ...(costs.length > 0
          ? [line('sum', 'totalOtherExpenses', t('totalOtherExpenses', 'Total Other Expenses'))]
          : []),
        line('sum', 'totalExpenses', t('totalExpenses', 'Total Expenses')),
        line('result', 'netIncome', t('netIncome', 'Net Income')),
      ],
    }
  }
  const now = movements.data && profitAndLoss(movements.data)
  const before = other && compared.data && profitAndLoss(compared.data)
  const isEmpty = now?.revenue.length === 0 && now.expenses.length === 0 && !before
  const sheet = now && !isEmpty ? build(now, before) : undefined
  const title = t('profitLoss', 'Profit & Loss')
  return (
    <StatementPage
      type="profit_loss"
      title={title}
      statement={statement}
      span="range"
      basis={t('paidBasis', 'Invoices and bills count on the day they are paid.')}
      canCompare
      // While the other span is on its way there is nothing to print beside it.
      sheets={sheet && (!other || before) ? [sheet] : undefined}
    >
      {(scroller) => (
        <LedgerView query={movements} errorTitle={t('profitLossFailed', 'The profit and loss could not be worked out')}>
          {() =>
            sheet && now ? (
              <>
                <SheetTable label={title} sheet={sheet} scroller={scroller} />
                {now.directCosts !== 0 && (
                  <p className="px-4 pt-4 text-sm text-muted-foreground md:px-6">
                    {t('directCosts', 'Direct costs of {{amount}} are not part of this statement.', {
                      amount: now.directCosts.toLocaleString(i18n.language, { style: 'currency', currency }),
                    })}
                  </p>
                )}
                {comparison && compared.isError && (
                  <p role="alert" className="px-4 pt-4 text-sm text-red-text md:px-6">
                    {t('comparedFailed', '{{span}} could not be loaded', {
                      span: t(comparisons[comparison].key, comparisons[comparison].english),
                    })}
                  </p>
                )}
              </>
            ) : (
              <EmptyState
                icon={ChartColumn}
                title={t('nothingPosted', 'Nothing was earned or spent in this period')}
                text={t('chooseOther', 'Choose another period or entity')}
              />
            )
          }
        </LedgerView>
      )}
    </StatementPage>
  )
}
