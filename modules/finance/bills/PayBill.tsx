import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { useToday } from '~/shared/ui/useToday'
import type { WholeBill } from './billsData'
import { useBills } from './useBills'

/** Records what was paid: all that is left, or a part. */
export function PayBill({ bill, onClose }: { bill: WholeBill; onClose: () => void }) {
  const { t, i18n } = useTranslation('bills')
  const today = useToday()
  const { pay } = useBills()
  // The same payment, however often it has to be sent.
  const [paymentId] = useState(() => crypto.randomUUID())
  const [amount, setAmount] = useState<number | null>(bill.amount_due)
  const [paidOn, setPaidOn] = useState<string | null>(today)
  const [isTried, setTried] = useState(false)
  const write = (sum: number) => writeExactly(sum, bill.currency, i18n.language)
  const over = (amount ?? 0) - bill.amount_due
  const submit = () => {
    setTried(true)
    if (amount && paidOn) pay.mutate({ billId: bill.id, amount, paymentId, paidOn }, { onSuccess: onClose })
  }
  return (
    <Dialog
      size="sm"
      title={t('payTitle', 'Record payment')}
      text={t('payText', '{{number}}: {{amount}} left to pay', {
        number: bill.bill_number,
        amount: write(bill.amount_due),
      })}
      action={{ label: t('payTitle', 'Record payment'), onClick: submit, loading: pay.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <MoneyField
          required
          label={t('amount', 'Amount')}
          currency={bill.currency}
          min={0}
          value={amount}
          onChange={setAmount}
          problem={isTried && !amount ? t('noAmount', 'Enter an amount') : undefined}
          help={over > 0 ? t('tooMuch', 'That is {{amount}} more than is owed', { amount: write(over) }) : undefined}
        />
        <DatePicker
          required
          label={t('paidOn', 'Paid on')}
          value={paidOn}
          onChange={setPaidOn}
          problem={isTried && !paidOn ? t('noPaidOn', 'Choose the day of the payment') : undefined}
        />
      </div>
    </Dialog>
  )
}
