import { customerColumn } from '~/modules/finance/invoices/customerColumn'
import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { StateBadge } from '~/shared/records/states'
import { RecordLink } from '~/shared/ui/RecordLink'
import { useToday } from '~/shared/ui/useToday'
import { ShortDay } from '~/modules/finance/services/cells'
import { InvoiceAmount } from '~/modules/finance/invoices/InvoiceCells'
import { useSalesPlace } from '~/modules/finance/invoices/place'
import { quoteState, quoteStates } from './quotes'
import type { ListedQuote } from './quotesData'

export function QuoteBadge({ quote }: { quote: Pick<ListedQuote, 'status' | 'expiry_date'> }) {
  return <StateBadge states={quoteStates} state={quoteState(quote, useToday())} stored={quote.status} />
}

const columnsWith = (addressOf: (kind: 'quote', id: string) => string): RecordColumn<ListedQuote>[] => [
  {
    id: 'number',
    label: text('sales:number', 'Number'),
    sort: 'quote_number',
    width: 124,
    grow: 0,
    cell: ({ id, quote_number }) => (
      <RecordLink name={quote_number ?? '—'} href={addressOf('quote', id)} hasMark={false} />
    ),
  },
  { ...customerColumn, grow: 1 },
  { id: 'title', label: text('finance:sales.title', 'Title'), width: 200, grow: 1, cell: ({ title }) => title },
  {
    id: 'status',
    label: text('sales:status', 'Status'),
    width: 116,
    stays: true,
    cell: (quote) => <QuoteBadge quote={quote} />,
  },
  {
    id: 'issued',
    label: text('sales:issued', 'Issued'),
    sort: 'issue_date',
    width: 118,
    cell: ({ issue_date }) => <ShortDay day={issue_date} />,
  },
  {
    id: 'expiry',
    label: text('sales:quotes.expiry', 'Valid until'),
    sort: 'expiry_date',
    width: 118,
    cell: ({ expiry_date }) => <ShortDay day={expiry_date} />,
  },
  {
    id: 'amount',
    label: text('sales:amount', 'Amount'),
    sort: 'total',
    width: 136,
    isEnd: true,
    stays: true,
    cell: (quote) => <InvoiceAmount invoice={{ ...quote, due_date: null }} />,
  },
  {
    id: 'owner',
    label: text('sales:owner', 'Owner'),
    width: 108,
    grow: 0,
    cell: ({ created_by }) => created_by && <Person id={created_by} isFaceOnly />,
  },
]

export const useQuoteColumns = () => columnsWith(useSalesPlace().addressOf)
