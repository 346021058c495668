import { Ban, CircleCheck, Clock, HandCoins, PencilLine, Receipt, ThumbsUp } from 'lucide-react'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'
import { readLine, storedLine } from '~/modules/finance/services/lines/documentLine'
import { newTradeLine, type TradeLine } from '~/modules/finance/services/lines/tradeLines'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

/** How a bill stands today. */
export type BillState = 'draft' | 'approved' | 'awaiting_payment' | 'overdue' | 'paid' | 'voided'

export const billStates: States<BillState> = {
  draft: { label: text('common:status.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  approved: { label: text('bills:state.approved', 'Approved'), icon: ThumbsUp, tone: 'blue' },
  awaiting_payment: { label: text('bills:state.awaitingPayment', 'Awaiting payment'), icon: HandCoins, tone: 'amber' },
  overdue: { label: text('bills:state.overdue', 'Overdue'), icon: Clock, tone: 'red' },
  paid: { label: text('bills:state.paid', 'Paid'), icon: CircleCheck, tone: 'green' },
  voided: { label: text('bills:state.voided', 'Voided'), icon: Ban, tone: 'neutral' },
}
export const allBills = { label: text('bills:state.all', 'All'), icon: Receipt }

export type DatedBill = { status: string; due_date: string | null; amount_due?: number | null }

/** By the same rules as `bill_state` in the database. What a supplier owes us is never late for us. */
export const billState = ({ status, due_date, amount_due }: DatedBill, today: string) =>
  ((status === 'approved' || status === 'awaiting_payment') &&
  due_date !== null &&
  due_date < today &&
  (amount_due ?? 0) >= 0
    ? 'overdue'
    : status) as BillState

export const isPayable = ({ status }: { status: string }) => status === 'approved' || status === 'awaiting_payment'

export const billList: RecordList = {
  id: 'bills',
  name: text('nav:bills', 'Bills'),
  href: '/finance/bills',
  sort: '-issue_date',
  filters: [
    { id: 'state', kind: 'choice', label: text('bills:status', 'Status') },
    { id: 'issued', kind: 'days', label: text('bills:issued', 'Issued') },
    { id: 'due', kind: 'days', label: text('bills:due', 'Due') },
    { id: 'currency', kind: 'text', label: text('bills:currency', 'Currency') },
    {
      id: 'ledger',
      kind: 'choice',
      isSingle: true,
      label: text('nav:ledger', 'Ledger'),
      choices: [{ value: 'missing', label: text('finance:sales.notPosted', 'Not in the ledger yet') }],
    },
  ],
}

type Variance = { description: string; billed: number; received: number }
export type Match = { blocked: boolean; po_number: string | null; variances: Variance[] }

/** What the comparison with the order answered. Anything else blocks nothing. */
export function matchOf(answer: Json): Match {
  const { blocked, po_number, variances } = jsonObject(answer)
  return {
    blocked: blocked === true,
    po_number: typeof po_number === 'string' ? po_number : null,
    variances: (Array.isArray(variances) ? variances : []).map((one) => {
      const { description, billed, received } = jsonObject(one ?? null)
      return { description: jsonText(description), billed: Number(billed ?? 0), received: Number(received ?? 0) }
    }),
  }
}

/** "Cobalt oxide: billed 25 vs received 20" for each line that asks for too much. */
export const writeVariances = (t: Translate, { variances }: Match): string =>
  variances
    .map((line) =>
      t('bills:threeWayMatch.line', '{{description}}: billed {{billed}} vs received {{received}}', { ...line }),
    )
    .join('; ')

export const linesOfBill = (items: Json): TradeLine[] =>
  Array.isArray(items) && items.length > 0
    ? items.map((item, index) => ({ ...newTradeLine(null), ...readLine(item), id: String(index) }))
    : [newTradeLine(null)]

/** Lines without a description say nothing, and are dropped. */
export const itemsOfBill = (lines: TradeLine[]) =>
  lines.filter(({ description }) => description.trim() !== '').map(storedLine)

type Payee = { company: { name: string } | null; supplier: { name: string } | null }

export const supplierOf = ({ company, supplier }: Payee): string => company?.name ?? supplier?.name ?? ''
