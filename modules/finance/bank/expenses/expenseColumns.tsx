import { Paperclip } from 'lucide-react'
import { Amount } from '~/modules/finance/services/cells'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Day } from '~/shared/ui/Day'
import { RecordLink } from '~/shared/ui/RecordLink'
import type { Expense } from './expensesData'

export const expenseColumns: RecordColumn<Expense>[] = [
  {
    id: 'expense_date',
    label: text('bank:column.date', 'Date'),
    sort: 'expense_date',
    width: 118,
    grow: 0,
    cell: ({ expense_date }) => <Day value={expense_date} />,
  },
  {
    id: 'description',
    label: text('bank:column.text', 'Text'),
    sort: 'description',
    width: 280,
    grow: 2,
    stays: true,
    cell: ({ id, description, category }) => (
      <RecordLink name={description || category?.name || '—'} href={`?expense=${id}`} hasMark={false} />
    ),
  },
  {
    id: 'category',
    label: text('bank:line.category', 'Category'),
    width: 160,
    grow: 1,
    cell: ({ category }) => category?.name,
  },
  {
    id: 'receipt',
    label: text('bank:expenses.receipt', 'Receipt'),
    width: 180,
    grow: 1,
    cell: ({ receipt_name }) =>
      receipt_name && (
        <span className="inline-flex max-w-full items-center gap-1.5 text-muted-foreground">
          <Paperclip size={14} className="shrink-0" aria-hidden />
          <span className="truncate">{receipt_name}</span>
        </span>
      ),
  },
  {
    id: 'amount',
    label: text('bank:column.amount', 'Amount'),
    sort: 'amount',
    width: 136,
    grow: 0,
    isEnd: true,
    stays: true,
    cell: ({ amount, currency }) => (
      <span className="font-medium">
        <Amount value={amount} currency={currency} />
      </span>
    ),
  },
]
