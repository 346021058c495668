import { Ban, CircleCheck, Receipt, TicketMinus } from 'lucide-react'
import { toCoins } from '~/packages/core/coins'
import type { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'
import { askToConfirm } from '~/shared/ui/askToConfirm'

export type CreditState = 'approved' | 'applied' | 'voided'

export const creditStates: States<CreditState> = {
  approved: { label: text('finance:creditNotes.open', 'Can be used'), icon: TicketMinus, tone: 'blue' },
  applied: { label: text('finance:creditNotes.applied', 'Applied'), icon: CircleCheck, tone: 'green' },
  voided: { label: text('finance:creditNotes.voided', 'Voided'), icon: Ban, tone: 'neutral' },
}
export const allCredits = { label: text('sales:invoices.all', 'All'), icon: Receipt }

export const creditList: RecordList = {
  id: 'credit-notes',
  name: text('finance:sales.creditNotes', 'Credit notes'),
  href: '/ops/finance/credit-notes',
  sort: '-created_at',
  filters: [{ id: 'status', kind: 'choice', label: text('sales:status', 'Status') }],
}

export const creditAddress = (id: string) => `${creditList.href}/${id}`

export const stateOfCredit = ({ status }: { status: string }): CreditState =>
  status === 'applied' || status === 'voided' ? status : 'approved'

/** As the database has it: what was used, or is with its customer, stays. */
export const mayDelete = ({ amount_applied, sent_at }: { amount_applied: number; sent_at: string | null }) =>
  amount_applied === 0 && sent_at === null

export const askToDeleteCredit = (
  { credit_number }: { credit_number: string | null },
  t: ReturnType<typeof useTranslation>['t'],
) =>
  askToConfirm({
    title: t('finance:sales.deleteTitle', 'Delete {{name}}?', { name: credit_number ?? '' }),
    text: t('finance:sales.deleteDraftText', 'It is deleted permanently. The next one gets its number.'),
    action: t('common:delete', 'Delete'),
  })

type Application = {
  currency: string
  remainingCredit: number
  invoiceAmountDue: number
  /** As much as possible, where nobody says how much. */
  requested?: number
  amountApplied: number
}

/** What a credit takes off an invoice, and what is left of both. By the same rules as `apply_credit` in the database. */
export function applyCreditToInvoice({
  currency,
  remainingCredit,
  invoiceAmountDue,
  requested,
  amountApplied,
}: Application) {
  const inCoins = (amount: number) => toCoins(amount, currency)
  const [credit, due] = [Math.max(0, remainingCredit), Math.max(0, invoiceAmountDue)]
  const cap = Math.min(credit, due)
  const applied = inCoins(Math.min(requested === undefined ? cap : Math.max(0, requested), cap))
  const newRemainingCredit = inCoins(credit - applied)
  const creditNoteStatus: CreditState = newRemainingCredit === 0 ? 'applied' : 'approved'
  return {
    applied,
    newRemainingCredit,
    newAmountApplied: inCoins(amountApplied + applied),
    newInvoiceAmountDue: inCoins(due - applied),
    creditNoteStatus,
  }
}
