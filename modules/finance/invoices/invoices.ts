import { comma } from '~/packages/core/languages/comma'
import { CircleCheck, CircleX, Clock, Eye, HandCoins, PencilLine, Receipt, Send } from 'lucide-react'
import { text } from '~/packages/core/text'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'
import { readLine, storedLine, type DocumentLine } from '~/modules/finance/services/lines/documentLine'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

/** How an invoice stands today, whatever another system calls it. */
export type InvoiceState = 'draft' | 'sent' | 'overdue' | 'paid' | 'cancelled'

export const invoiceStates: States<InvoiceState> = {
  draft: { label: text('common:status.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  sent: { label: text('sales:invoices.state.sent', 'Sent'), icon: Send, tone: 'blue' },
  overdue: { label: text('sales:invoices.state.overdue', 'Overdue'), icon: Clock, tone: 'red' },
  paid: { label: text('sales:invoices.state.paid', 'Paid'), icon: CircleCheck, tone: 'green' },
  cancelled: { label: text('sales:invoices.state.cancelled', 'Cancelled'), icon: CircleX, tone: 'neutral' },
}
/** The list can also show all that customers still have to pay. */
export type ListedState = InvoiceState | 'unpaid'

const { draft, ...later } = invoiceStates
export const listedStates: States<ListedState> = {
  draft,
  unpaid: { label: text('sales:invoices.unpaid', 'Unpaid'), icon: HandCoins, tone: 'amber' },
  ...later,
}
export const allInvoices = { label: text('sales:invoices.all', 'All'), icon: Receipt }

/** By the same rules as `invoice_state` in the database. */
export function invoiceState({ status, due_date }: { status: string; due_date: string | null }, today: string) {
  if (status === 'draft' || status === 'paid') return status
  if (status === 'voided' || status === 'cancelled') return 'cancelled'
  return status === 'overdue' || (due_date !== null && due_date < today) ? 'overdue' : 'sent'
}

const looks: Partial<States<string>> = {
  viewed: { label: text('finance:sales.viewed', 'Viewed'), icon: Eye, tone: 'teal' },
  partial: { label: text('finance:sales.partlyPaid', 'Partly paid'), icon: HandCoins, tone: 'amber' },
}
/** What the stored status is called in the history. */
export const statusLooks: Partial<States<string>> = { ...invoiceStates, ...looks, voided: invoiceStates.cancelled }

/** What the list says of an invoice: also that a part is paid, or, as long as there is time to pay, that the customer has seen it. */
export function invoiceLook(invoice: { status: string; due_date: string | null }, today: string) {
  const state = invoiceState(invoice, today)
  return (state === 'sent' || invoice.status === 'partial' ? looks[invoice.status] : undefined) ?? invoiceStates[state]
}

export const isOutstanding = ({ status }: { status: string }): boolean =>
  ['sent', 'viewed', 'overdue', 'partial'].includes(status)

/** Whether it still bills anything. By the same rule as `invoice_stands` in the database. */
export const stands = ({ status }: { status: string }): boolean => status !== 'voided' && status !== 'cancelled'

/** Money came for it, and the books do not tell of it yet. By the same rule as `awaits_posting` in the database. */
export const awaitsPosting = (invoice: {
  status: string
  journal_entry_id: string | null
  amount_paid: number | null
}) => stands(invoice) && invoice.journal_entry_id === null && Boolean(invoice.amount_paid)

const invoiceList: RecordList = {
  id: 'invoices',
  name: text('sales:invoices.title', 'Invoices'),
  href: '/customers/invoices',
  sort: '-issue_date',
  filters: [
    { id: 'state', kind: 'choice', label: text('sales:status', 'Status') },
    { id: 'issued', kind: 'days', label: text('sales:issued', 'Issued') },
    { id: 'due', kind: 'days', label: text('sales:due', 'Due') },
    { id: 'currency', kind: 'text', label: text('sales:currency', 'Currency') },
    { id: 'created_by', kind: 'person', label: text('sales:owner', 'Owner') },
    {
      id: 'ledger',
      kind: 'choice',
      isSingle: true,
      label: text('nav:ledger', 'Ledger'),
      choices: [{ value: 'missing', label: text('finance:sales.notPosted', 'Not in the ledger yet') }],
    },
  ],
}

/** The same invoices stand with the customers, for whoever sells, and with the books. */
export const invoiceLists = {
  customers: invoiceList,
  finance: { ...invoiceList, href: '/ops/finance/invoices' },
}

/** What was stored as the lines of an invoice, also by another system. */
export function linesOf(items: Json): DocumentLine[] {
  if (!Array.isArray(items)) return []
  return items.map((item, index) => {
    const { name, description } = jsonObject(item ?? null)
    // Proposals name what they offer, and describe it.
    const words = [name, description].flatMap((text) => (typeof text === 'string' && text ? text : []))
    return { ...readLine(item), id: String(index), description: words.join(comma()) }
  })
}

/** What is stored of the lines in which somebody has written something. */
export const writtenLines = (lines: DocumentLine[]) =>
  lines.filter(({ description, unit_price }) => description.trim() !== '' || unit_price !== null).map(storedLine)
