import { inCoins, keepSign } from '~/packages/core/coins'
import { type DateRange, type Sheet, type Words, writeRange } from './sheet'
import type { profitAndLoss } from './statements'

type Quarter = { quarter: string; revenue: number; expenses: number; netIncome: number }

/** What the last quarters came to. */
export const quarterTable = ({ t }: Pick<Words, 't'>, quarters: Quarter[], currency: string): Sheet => ({
  currency,
  columns: [
    { label: t('reports:amountsIn', 'Amounts in {{currency}}', { currency }) },
    { label: t('reports:revenue', 'Revenue') },
    { label: t('reports:expenses', 'Expenses') },
    { label: t('reports:netIncome', 'Net Income') },
  ],
  rows: quarters.map(({ quarter, revenue, expenses, netIncome }) => ({
    id: quarter,
    name: quarter,
    cells: [revenue, expenses, netIncome],
  })),
})

type Facts = {
  found: ReturnType<typeof profitAndLoss>
  /** At all banks, each currency by itself. */
  cash: { currency: string; amount: number }[]
  people: number
  currency: string
  range: DateRange
}

/** What stands above the quarters: how some days went, and what there is at their end. */
export function boardFigures({ t, tag }: Words, { found, cash, people, currency, range }: Facts): Sheet {
  const held = cash.filter(({ amount }) => amount !== 0)
  const isOwn = held.every((sum) => sum.currency === currency)
  const write = (sum: (typeof held)[number]) => keepSign(sum.amount.toLocaleString(tag, inCoins(sum.currency)))
  const row = (id: string, name: string, cell: string | number) => ({ id, name, cells: [cell] })
  return {
    currency,
    columns: [
      { label: t('reports:amountsIn', 'Amounts in {{currency}}', { currency }) },
      { label: writeRange(range, tag) },
    ],
    rows: [
      row('revenue', t('reports:revenue', 'Revenue'), found.totalRevenue),
      row('expenses', t('reports:expenses', 'Expenses'), found.totalExpenses),
      row('netIncome', t('reports:netIncome', 'Net Income'), found.netIncome),
      row(
        'cash',
        t('reports:cashPosition', 'Cash Position'),
        isOwn ? (held[0]?.amount ?? 0) : held.map(write).join(' + '),
      ),
      row('people', t('reports:headcount', 'Headcount'), people.toLocaleString(tag)),
    ],
  }
}
