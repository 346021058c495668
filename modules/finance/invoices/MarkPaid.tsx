import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DatePicker } from '~/shared/ui/DatePicker'
import { dateOf } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { useToday } from '~/shared/ui/useToday'
import type { WholeInvoice } from './invoicesData'
import { useInvoiceActions } from './useInvoiceActions'

/** Asks when the money came, as the books count it on that day. */
export function MarkPaid({ invoice, onClose }: { invoice: WholeInvoice; onClose: () => void }) {
  const { t, i18n } = useTranslation('finance')
  const today = useToday()
  const { markPaid } = useInvoiceActions()
  const [day, setDay] = useState<string | null>(today)
  const submit = () => {
    if (!day) return
    const paidAt = day === today ? new Date() : dateOf(day)
    if (day !== today) paidAt.setHours(12)
    markPaid.mutate({ invoice, paidAt }, { onSettled: onClose })
  }
  return (
    <Dialog
      size="sm"
      title={t('sales.markPaid', 'Mark as paid')}
      text={t('sales.owed', '{{number}}: {{amount}} to be paid', {
        number: invoice.invoice_number ?? '',
        amount: writeExactly(invoice.amount_due ?? 0, invoice.currency ?? 'USD', i18n.language),
      })}
      action={{
        label: t('sales.markPaid', 'Mark as paid'),
        onClick: submit,
        loading: markPaid.isPending,
        disabled: !day,
      }}
      onClose={onClose}
    >
      <DatePicker
        required
        label={t('sales.paidOn', 'Money came on')}
        help={t('sales.paidOnHelp', 'The ledger counts it on this day')}
        max={today}
        value={day}
        onChange={setDay}
      />
    </Dialog>
  )
}
