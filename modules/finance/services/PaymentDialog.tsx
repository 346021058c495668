import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { useToday } from '~/shared/ui/useToday'

type Props = {
  title: string
  number: string | null
  owed: number
  currency: string
  dayLabel: string
  dayHelp?: string
  /** Whether more than is owed can be paid. */
  takesMore?: boolean
  loading: boolean
  onPay: (payment: { amount: number; paymentId: string; paidOn: string }) => void
  onClose: () => void
}

/** Asks what was paid for an invoice or a bill, and when: all that is left, or a part. */
export function PaymentDialog({ title, number, owed, currency, takesMore = false, onPay, ...props }: Props) {
  const { t, i18n } = useTranslation('bills')
  const today = useToday()
  // The same payment, however often it has to be sent.
  const [paymentId] = useState(() => crypto.randomUUID())
  const [amount, setAmount] = useState<number | null>(owed)
  const [paidOn, setPaidOn] = useState<string | null>(today)
  const [isTried, setTried] = useState(false)
  const write = (sum: number) => writeExactly(sum, currency, i18n.language)
  const over = (amount ?? 0) - owed
  const tooMuch = over > 0 ? t('tooMuch', 'That is {{amount}} more than is owed', { amount: write(over) }) : undefined
  const submit = () => {
    setTried(true)
    if (amount && paidOn && (takesMore || !tooMuch)) onPay({ amount, paymentId, paidOn })
  }
  return (
    <Dialog
      size="sm"
      title={title}
      text={t('payText', '{{number}}: {{amount}} left to pay', { number: number ?? '', amount: write(owed) })}
      action={{ label: title, onClick: submit, loading: props.loading }}
      onClose={props.onClose}
    >
      <div className="grid gap-4">
        <MoneyField
          required
          label={t('amount', 'Amount')}
          currency={currency}
          min={0}
          value={amount}
          onChange={setAmount}
          problem={isTried && !amount ? t('noAmount', 'Enter an amount') : takesMore ? undefined : tooMuch}
          help={tooMuch}
        />
        <DatePicker
          required
          label={props.dayLabel}
          help={props.dayHelp}
          max={today}
          value={paidOn}
          onChange={setPaidOn}
          problem={isTried && !paidOn ? t('noPaidOn', 'Choose the day of the payment') : undefined}
        />
      </div>
    </Dialog>
  )
}
