import type { Sheet, Words } from './sheet'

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
