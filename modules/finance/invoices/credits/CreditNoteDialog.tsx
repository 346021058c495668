import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WholeInvoice } from '~/modules/finance/invoices/invoicesData'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { showToast } from '~/shared/ui/showToast'
import { applyCreditToInvoice, creditAddress } from './credits'
import type { OpenCredit } from './creditsData'
import { NewCredit } from './NewCredit'
import { useApplyCredit } from './useApplyCredit'

/** Credits something of an invoice, then offers to take it off at once. Of one that is paid it waits for the next invoice. */
export function CreditNoteDialog({ invoice, onClose }: { invoice: WholeInvoice; onClose: () => void }) {
  const { t } = useTranslation('finance')
  const navigate = useNavigate()
  const [credit, setCredit] = useState<OpenCredit>()
  const [isToSend, setToSend] = useState(false)
  /** It is sent from its own page, once it is settled what becomes of it here. */
  const leave = (id: string, isSent: boolean) => (isSent ? void navigate(`${creditAddress(id)}?send`) : onClose())
  const goOn = (created: OpenCredit, isSent: boolean) => {
    setToSend(isSent)
    if ((invoice.amount_due ?? 0) > 0) return setCredit(created)
    showToast({
      title: t('creditNotes.created', '{{number}} created', { number: created.credit_number ?? '' }),
      text: t('creditNotes.forNext', 'It can be taken off the next invoice to this customer'),
    })
    leave(created.id, isSent)
  }
  return credit ? (
    <ApplyDialog invoice={invoice} credit={credit} onClose={() => leave(credit.id, isToSend)} />
  ) : (
    <NewCredit invoice={invoice} onCreated={goOn} onClose={onClose} />
  )
}

type ApplyProps = { invoice: WholeInvoice; credit: OpenCredit; onClose: () => void }

/** How much of a credit is taken off, and what is left to pay then. */
export function ApplyDialog({ invoice, credit, onClose }: ApplyProps) {
  const { t, i18n } = useTranslation('finance')
  const currency = invoice.currency ?? 'USD'
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  const whole = { currency, remainingCredit: credit.remaining_credit, amountApplied: credit.amount_applied }
  const due = invoice.amount_due ?? 0
  const [id] = useState(() => crypto.randomUUID())
  const [amount, setAmount] = useState<number | null>(
    () => applyCreditToInvoice({ ...whole, invoiceAmountDue: due }).applied,
  )
  const apply = useApplyCredit(currency)
  const outcome = applyCreditToInvoice({ ...whole, invoiceAmountDue: due, requested: amount ?? 0 })
  return (
    <Dialog
      title={t('creditNotes.applyTitle', 'Apply {{number}}', { number: credit.credit_number ?? '' })}
      text={t('creditNotes.left', '{{amount}} can be used', { amount: write(credit.remaining_credit) })}
      action={{
        label: t('creditNotes.apply', 'Apply credit'),
        onClick: () =>
          apply.mutate(
            { id, creditId: credit.id, invoiceId: invoice.id, amount: outcome.applied },
            { onSettled: onClose },
          ),
        loading: apply.isPending,
        disabled: outcome.applied <= 0,
      }}
      onClose={onClose}
    >
      <MoneyField
        min={0}
        label={t('creditNotes.takeOff', 'Take off {{number}}', { number: invoice.invoice_number ?? '' })}
        help={t('creditNotes.dueThen', '{{amount}} is left to pay then', {
          amount: write(outcome.newInvoiceAmountDue),
        })}
        currency={currency}
        value={amount}
        onChange={setAmount}
      />
    </Dialog>
  )
}
