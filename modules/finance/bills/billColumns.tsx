import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { RecordLink } from '~/shared/ui/RecordLink'
import { BillBadge, DueDay } from '~/modules/finance/services/bills/BillCells'
import { Amount, ShortDay } from '~/modules/finance/services/cells'
import { supplierOf } from '~/modules/finance/services/bills/bills'
import type { ListedBill } from './billsData'

export const billColumns: RecordColumn<ListedBill>[] = [
  {
    id: 'number',
    label: text('bills:number', 'Number'),
    sort: 'bill_number',
    width: 132,
    grow: 0,
    cell: ({ id, bill_number }) => (
      <RecordLink name={bill_number ?? '—'} href={`/finance/bills/${id}`} hasMark={false} />
    ),
  },
  {
    id: 'supplier',
    label: text('bills:supplier', 'Supplier'),
    width: 180,
    grow: 2,
    stays: true,
    cell: (bill) =>
      bill.supplier && (
        <span className="font-medium">
          <RecordLink
            name={supplierOf(bill)}
            url={bill.company?.logo_url}
            href={`/finance/suppliers/${bill.supplier.id}`}
            shape="square"
          />
        </span>
      ),
  },
  {
    id: 'status',
    label: text('bills:status', 'Status'),
    width: 148,
    stays: true,
    cell: (bill) => <BillBadge bill={bill} />,
  },
  {
    id: 'issued',
    label: text('bills:issued', 'Issued'),
    sort: 'issue_date',
    width: 118,
    cell: ({ issue_date }) => <ShortDay day={issue_date} />,
  },
  {
    id: 'due',
    label: text('bills:due', 'Due'),
    sort: 'due_date',
    width: 168,
    cell: (bill) => <DueDay bill={bill} />,
  },
  {
    id: 'amount',
    label: text('bills:amount', 'Amount'),
    sort: 'total',
    width: 128,
    isEnd: true,
    stays: true,
    cell: ({ total, currency }) => <Amount value={total} currency={currency} />,
  },
  {
    id: 'owed',
    label: text('bills:left', 'Left to pay'),
    sort: 'amount_due',
    width: 128,
    isEnd: true,
    cell: ({ amount_due, currency }) => <Amount value={amount_due} currency={currency} />,
  },
]
