import { sumOf } from '~/packages/core/sumOf'
import { type DateRange, type Sheet, type SheetRow, titleRow, type Words, writeChange, writeRange } from './sheet'
import { isCostOfSales, type profitAndLoss, type StatementRow } from './statements'

type Found = ReturnType<typeof profitAndLoss>
type Options = {
  currency: string
  range: DateRange
  /** What it is compared with. */
  before?: Found | false
  beforeRange?: DateRange
  hrefOf?: (accountId: string) => string
}

/** What was earned and spent, beside another span if somebody wants to. */
export function profitLossTable(
  { t, tag }: Words,
  now: Found,
  { currency, range, before, beforeRange, hrefOf }: Options,
): Sheet {
  const cells = (amount: number, former: number) =>
    before ? [amount, former, sumOf([amount, -former]), writeChange(amount, former, tag)] : [amount]
  const line = (kind: 'sum' | 'result', id: keyof Found, name: string): SheetRow => ({
    id,
    kind,
    name,
    cells: cells(Number(now[id]), Number(before ? before[id] : 0)),
  })
  const rowsOf = (
    side: 'revenue' | 'expenses',
    wanted: (account: StatementRow) => boolean = () => true,
  ): SheetRow[] => {
    const former = before ? before[side] : []
    const gone = former.filter(({ account_id }) => !now[side].some((row) => row.account_id === account_id))
    return [...now[side], ...gone.map((row) => ({ ...row, amount: 0 }))].filter(wanted).map((row) => ({
      id: row.account_id,
      code: row.code,
      name: row.name,
      cells: cells(row.amount, former.find(({ account_id }) => account_id === row.account_id)?.amount ?? 0),
      href: hrefOf?.(row.account_id),
    }))
  }
  const costs = rowsOf('expenses', isCostOfSales)
  const hasCosts = costs.length > 0
  return {
    currency,
    columns: [
      { label: t('reports:amountsIn', 'Amounts in {{currency}}', { currency }) },
      { label: writeRange(range, tag) },
      ...(beforeRange
        ? [
            { label: writeRange(beforeRange, tag) },
            { label: t('reports:change', 'Change'), isChange: true },
            { label: t('reports:changePercent', '%') },
          ]
        : []),
    ],
    rows: [
      titleRow('revenueTitle', t('reports:revenue', 'Revenue')),
      ...rowsOf('revenue'),
      line('sum', 'totalRevenue', t('reports:totalRevenue', 'Total Revenue')),
      ...(hasCosts
        ? [
            titleRow('costTitle', t('reports:costOfSales', 'Cost of sales')),
            ...costs,
            line('sum', 'totalCostOfSales', t('reports:totalCostOfSales', 'Total Cost of Sales')),
          ]
        : []),
      line('result', 'grossProfit', t('reports:grossProfit', 'Gross Profit')),
      titleRow(
        'expenseTitle',
        hasCosts ? t('reports:otherExpenses', 'Other expenses') : t('reports:expenses', 'Expenses'),
      ),
      ...rowsOf('expenses', (account) => !isCostOfSales(account)),
      ...(hasCosts ? [line('sum', 'totalOtherExpenses', t('reports:totalOtherExpenses', 'Total Other Expenses'))] : []),
      line('sum', 'totalExpenses', t('reports:totalExpenses', 'Total Expenses')),
      line('result', 'netIncome', t('reports:netIncome', 'Net Income')),
    ],
  }
}
