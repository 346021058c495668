import { plainCoins } from '~/packages/core/coins'
import { sumOf } from '~/packages/core/sumOf'
import { type Sheet, type SheetRow, titleRow, type Words } from './sheet'
import type { balanceSheet, StatementRow } from './statements'

type Found = ReturnType<typeof balanceSheet>
type Options = { currency: string; day: string; hrefOf?: (accountId: string) => string }

/** What there is at the end of a day, and to whom it belongs. */
export function balanceTable(words: Words, found: Found, { currency, day, hrefOf }: Options): Sheet {
  const { t } = words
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
      href: hrefOf?.(account_id),
    }))
  const { results } = found
  return {
    currency,
    columns: [{ label: t('reports:amountsIn', 'Amounts in {{currency}}', { currency }) }, { label: words.day(day) }],
    rows: [
      titleRow('assets', t('finance:type.assets', 'Assets')),
      ...rowsOf(found.assets),
      sum('totalAssets', t('reports:totalAssets', 'Total Assets'), found.totalAssets),
      titleRow('liabilities', t('finance:type.liabilities', 'Liabilities')),
      ...rowsOf(found.liabilities),
      sum('totalLiabilities', t('reports:totalLiabilities', 'Total Liabilities'), found.totalLiabilities),
      titleRow('equity', t('finance:type.equity', 'Equity')),
      ...rowsOf(found.equity),
      { id: 'earlier', name: t('reports:earlierResults', 'Results of earlier years'), cells: [results.earlier] },
      { id: 'thisYear', name: t('reports:thisResult', 'Result of this year'), cells: [results.thisYear] },
      ...(results.directCosts === 0
        ? []
        : [{ id: 'direct', name: t('finance:type.directCosts', 'Direct costs'), cells: [results.directCosts] }]),
      sum('totalEquity', t('reports:totalEquity', 'Total Equity'), found.totalEquity),
      sum(
        'both',
        t('reports:liabilitiesAndEquity', 'Liabilities and equity'),
        sumOf([found.totalLiabilities, found.totalEquity]),
      ),
      sum('netAssets', t('reports:netAssets', 'Net Assets'), found.netWorth, 'result'),
    ],
  }
}

/** The same for a file. */
export function balanceCsv(found: Found, currency: string, day: string): string[][] {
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
    ['BALANCE SHEET', `As at ${day}`],
    [''],
    ...section('ASSETS', found.assets, [], 'Total Assets', found.totalAssets),
    ...section('LIABILITIES', found.liabilities, [], 'Total Liabilities', found.totalLiabilities),
    ...section('EQUITY', found.equity, own, 'Total Equity', found.totalEquity),
    ['', 'Net Assets', money(found.netWorth)],
  ]
}
