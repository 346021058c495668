import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { RecordLink } from '~/shared/ui/RecordLink'
import { customerColumn } from './customerColumn'
import { ShortDay } from '~/modules/finance/services/cells'
import { DueDate, InvoiceAmount, InvoiceBadge, InvoiceSource } from './InvoiceCells'
import type { ListedInvoice } from './invoicesData'
import { useSalesPlace } from './place'

const columnsWith = (addressOf: (kind: 'invoice', id: string) => string): RecordColumn<ListedInvoice>[] => [
  {
    id: 'number',
    label: text('sales:number', 'Number'),
    sort: 'invoice_number',
    width: 124,
    grow: 0,
    cell: ({ id, invoice_number }) => (
      <RecordLink name={invoice_number ?? '—'} href={addressOf('invoice', id)} hasMark={false} />
    ),
  },
  { ...customerColumn, width: 200, grow: 2 },
  {
    id: 'status',
    label: text('sales:status', 'Status'),
    width: 132,
    stays: true,
    cell: (invoice) => <InvoiceBadge invoice={invoice} />,
  },
  {
    id: 'issued',
    label: text('sales:issued', 'Issued'),
    sort: 'issue_date',
    width: 118,
    cell: ({ issue_date }) => <ShortDay day={issue_date} />,
  },
  {
    id: 'due',
    label: text('sales:due', 'Due'),
    sort: 'due_date',
    width: 164,
    cell: (invoice) => <DueDate invoice={invoice} />,
  },
  {
    id: 'amount',
    label: text('sales:amount', 'Amount'),
    sort: 'total',
    width: 136,
    isEnd: true,
    stays: true,
    cell: (invoice) => <InvoiceAmount invoice={invoice} />,
  },
  {
    id: 'source',
    label: text('finance:sales.source', 'Source'),
    width: 132,
    cell: (invoice) => <InvoiceSource invoice={invoice} />,
  },
  {
    id: 'owner',
    label: text('sales:owner', 'Owner'),
    width: 108,
    grow: 0,
    cell: ({ created_by }) => created_by && <Person id={created_by} isFaceOnly />,
  },
]

export const useInvoiceColumns = () => columnsWith(useSalesPlace().addressOf)
