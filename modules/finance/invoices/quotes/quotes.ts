import { CalendarX, CircleCheck, CircleX, PencilLine, ReceiptText, Send } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type QuoteState = 'draft' | 'sent' | 'accepted' | 'converted' | 'declined' | 'expired'

export const quoteStates: States<QuoteState> = {
  draft: { label: text('common:status.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  sent: { label: text('common:status.sent', 'Sent'), icon: Send, tone: 'blue' },
  accepted: { label: text('finance:sales.accepted', 'Accepted'), icon: CircleCheck, tone: 'green' },
  converted: { label: text('finance:sales.converted', 'Invoiced'), icon: ReceiptText, tone: 'purple' },
  declined: { label: text('finance:sales.declined', 'Declined'), icon: CircleX, tone: 'red' },
  expired: { label: text('finance:sales.expired', 'Expired'), icon: CalendarX, tone: 'neutral' },
}
export const allQuotes = { label: text('sales:invoices.all', 'All'), icon: ReceiptText }

/** By the same rules as `quote_state` in the database. */
export function quoteState({ status, expiry_date }: { status: string; expiry_date: string | null }, today: string) {
  if (status === 'sent' && expiry_date !== null && expiry_date < today) return 'expired'
  return status in quoteStates ? (status as QuoteState) : undefined
}

const quoteList: RecordList = {
  id: 'quotes',
  name: text('nav:quotes', 'Quotes'),
  href: '/customers/quotes',
  sort: '-created_at',
  filters: [
    { id: 'state', kind: 'choice', label: text('sales:status', 'Status') },
    { id: 'issued', kind: 'days', label: text('sales:issued', 'Issued') },
    { id: 'created_by', kind: 'person', label: text('sales:owner', 'Owner') },
  ],
}

export const quoteLists = { customers: quoteList, finance: { ...quoteList, href: '/ops/finance/quotes' } }
