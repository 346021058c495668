import { useState } from 'react'
import { PaymentDialog } from '~/modules/finance/services/PaymentDialog'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WholeInvoice } from './invoicesData'
import { useInvoiceActions } from './useInvoiceActions'

/** Asks how much came and when, as the books count it on that day. */
export function MarkPaid({ invoice, onClose }: { invoice: WholeInvoice; onClose: () => void }) {
  const { t } = useTranslation('finance')
  const { markPaid } = useInvoiceActions()
  // What stood here when the dialog was opened, also if the page hears of another payment meanwhile.
  const [owed] = useState(invoice.amount_due ?? 0)
  return (
    <PaymentDialog
      title={t('sales.markPaid', 'Mark as paid')}
      number={invoice.invoice_number}
      owed={owed}
      currency={invoice.currency ?? 'USD'}
      dayLabel={t('sales.paidOn', 'Paid on')}
      dayHelp={t('sales.paidOnHelp', 'The ledger counts it on this day')}
      loading={markPaid.isPending}
      onPay={(payment) =>
        markPaid.mutate(
          { invoice, payment: { ...payment, owed } },
          // Where only the answer was lost it stays the same payment, which is sent again from here.
          { onSettled: (_, error) => (isNetworkFailure(error) ? undefined : onClose()) },
        )
      }
      onClose={onClose}
    />
  )
}
