import { BankAmount } from '~/modules/finance/bank/BankAmount'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Day } from '~/shared/ui/Day'
import { RecordLink } from '~/shared/ui/RecordLink'
import { lineText } from './bankLines'
import { LineCategory, LineState } from './LineCells'
import type { BankLine } from './linesData'

export const lineColumns: RecordColumn<BankLine>[] = [
  {
    id: 'transaction_date',
    label: text('bank:column.date', 'Date'),
    sort: 'transaction_date',
    width: 118,
    grow: 0,
    cell: ({ transaction_date }) => <Day value={transaction_date} />,
  },
  {
    id: 'description',
    label: text('bank:line.text', 'Bank line'),
    sort: 'description',
    width: 280,
    grow: 3,
    stays: true,
    cell: (line) => <RecordLink name={lineText(line)} href={`?line=${line.id}`} hasMark={false} />,
  },
  {
    id: 'category',
    label: text('bank:line.category', 'Category'),
    sort: 'category',
    width: 200,
    grow: 1,
    cell: (line) => <LineCategory line={line} />,
  },
  {
    id: 'state',
    label: text('bank:line.state', 'State'),
    width: 148,
    grow: 0,
    cell: (line) => <LineState line={line} />,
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
        <BankAmount value={amount} currency={currency} />
      </span>
    ),
  },
]
