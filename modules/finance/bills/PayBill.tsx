import { useState } from 'react'
import { PaymentDialog } from '~/modules/finance/services/PaymentDialog'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WholeBill } from './billsData'
import { useBills } from './useBills'

/** Records what was paid, or what came back of a credit: all that is left, or a part. */
export function PayBill({ bill, onClose }: { bill: WholeBill; onClose: () => void }) {
  const { t } = useTranslation('bills')
  const { pay } = useBills()
  // What stood here when the dialog was opened, also if the page hears of another payment meanwhile.
  const [owed] = useState(bill.amount_due)
  const way = owed < 0 ? -1 : 1
  return (
    <PaymentDialog
      title={t('payTitle', 'Record payment')}
      number={bill.bill_number}
      owed={Math.abs(owed)}
      owedWord={owed < 0 ? t('finance:salesTax.back', 'To get back') : undefined}
      currency={bill.currency}
      dayLabel={t('paidOn', 'Paid on')}
      takesMore
      loading={pay.isPending}
      onPay={(payment) =>
        pay.mutate(
          { billId: bill.id, ...payment, amount: way * payment.amount, owed },
          // Where only the answer was lost it stays the same payment, which is sent again from here.
          { onSettled: (_, error) => (isNetworkFailure(error) ? undefined : onClose()) },
        )
      }
      onClose={onClose}
    />
  )
}
