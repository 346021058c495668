import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { plainCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { addDays, writeDay } from '~/shared/ui/days'
import { financialYearStart } from './periods'
import type { Sheet, SheetRow } from './sheet'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { balanceSheet, type StatementRow } from './statements'
import { StockInBooks } from './StockInBooks'
import { movementsQuery } from './statementsData'
import { useStatement } from './useStatement'

/** What there is at the end of a day, and to whom it belongs. */
export function BalanceSheetScreen() {
  const { t, i18n } = useTranslation('reports')
  const statement = useStatement()
  const { workspaceId, day, entityId, startMonth, hrefOf } = statement
  const { currency } = useLedgerAmounts()
  const yearStart = financialYearStart(day, startMonth)
  const upToDay = useQuery({
    ...movementsQuery(workspaceId, { endDate: day }, entityId),
    placeholderData: keepPreviousData,
  })
  const beforeYear = useQuery({
    ...movementsQuery(workspaceId, { endDate: addDays(yearStart, -1) }, entityId),
    placeholderData: keepPreviousData,
  })
  const found = upToDay.data && beforeYear.data && balanceSheet(upToDay.data, beforeYear.data)
  const written = writeDay(day, i18n.language)

  const build = (sheet: NonNullable<typeof found>): Sheet => {
    const title = (id: string, name: string): SheetRow => ({ id, kind: 'title', name, cells: [] })
    const sum = (id: string, name: string, amount: number, kind: 'sum' | 'result' = 'sum'): SheetRow => ({
      id,
      kind,
      name,
      cells: [amount],
    })
    const rowsOf = (rows: StatementRow[]): SheetRow[] =>
      rows.map(({ account_id, code, name, amount }) => ({
        id: account_id,
        code,
        name,
        cells: [amount],
        href: hrefOf('general-ledger', { account: account_id, from: yearStart, to: day }),
      }))
    const { results } = sheet
    return {
      currency,
      columns: [{ label: t('amountsIn', 'Amounts in {{currency}}', { currency }) }, { label: written }],
      rows: [
        title('assets', t('finance:type.assets', 'Assets')),
        ...rowsOf(sheet.assets),
        sum('totalAssets', t('totalAssets', 'Total Assets'), sheet.totalAssets),
        title('liabilities', t('finance:type.liabilities', 'Liabilities')),
        ...rowsOf(sheet.liabilities),
        sum('totalLiabilities', t('totalLiabilities', 'Total Liabilities'), sheet.totalLiabilities),
        title('equity', t('finance:type.equity', 'Equity')),
        ...rowsOf(sheet.equity),
        { id: 'earlier', name: t('earlierResults', 'Results of earlier years'), cells: [results.earlier] },
        { id: 'thisYear', name: t('thisResult', 'Result of this year'), cells: [results.thisYear] },
        ...(results.directCosts === 0
          ? []
          : [{ id: 'direct', name: t('finance:type.directCosts', 'Direct costs'), cells: [results.directCosts] }]),
        sum('totalEquity', t('totalEquity', 'Total Equity'), sheet.totalEquity),
        sum(
          'both',
          t('liabilitiesAndEquity', 'Liabilities and equity'),
          Math.round((sheet.totalLiabilities + sheet.totalEquity) * 10_000) / 10_000,
        ),
        sum('netAssets', t('netAssets', 'Net Assets'), sheet.netWorth, 'result'),
      ],
    }
  }
  const sheet = found && build(found)
  const title = t('balanceSheet', 'Balance Sheet')
  const failed = t('balanceFailed', 'The balance sheet could not be worked out')
  const csvRows = () => {
    if (!found) return []
    const money = (amount: number) => plainCoins(amount, currency)
    const section = (head: string, rows: StatementRow[], own: [string, number][], total: string, sum: number) => [
      [head, '', ''],
      ...rows.map(({ code, name, amount }) => [code, name, money(amount)]),
      ...own.map(([name, amount]) => ['', name, money(amount)]),
      ['', total, money(sum)],
      [''],
    ]
    const { results } = found
    const own: [string, number][] = [
      ['Results of earlier years', results.earlier],
      ['Result of this year', results.thisYear],
      ...(results.directCosts === 0 ? [] : [['Direct costs', results.directCosts] as [string, number]]),
    ]
    return [
      ['BALANCE SHEET', `As at ${written}`],
      [''],
      ...section('ASSETS', found.assets, [], 'Total Assets', found.totalAssets),
      ...section('LIABILITIES', found.liabilities, [], 'Total Liabilities', found.totalLiabilities),
      ...section('EQUITY', found.equity, own, 'Total Equity', found.totalEquity),
      ['', 'Net Assets', money(found.netWorth)],
    ]
  }
  return (
    <StatementPage
      type="balance_sheet"
      title={title}
      statement={statement}
      span="day"
      basis={t('paidBasis', 'Invoices and bills count on the day they are paid.')}
      sheets={sheet && [sheet]}
      csv={{ name: `balance-sheet-${day}`, rows: csvRows }}
    >
      {(scroller) => (
        <LedgerView query={upToDay} errorTitle={failed}>
          {() => (
            <LedgerView query={beforeYear} errorTitle={failed}>
              {() =>
                sheet && (
                  <>
                    <StockInBooks {...{ workspaceId, day, entityId }} />
                    <SheetTable label={title} sheet={sheet} scroller={scroller} />
                  </>
                )
              }
            </LedgerView>
          )}
        </LedgerView>
      )}
    </StatementPage>
  )
}
