import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { useToday } from '~/shared/ui/useToday'

type Props = {
  title: string
  number: string | null
  owed: number
  /** What that is, where it is not left to pay. */
  owedWord?: string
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
export function PaymentDialog({ title, number, owed, owedWord, currency, takesMore = false, onPay, ...props }: Props) {
  const { t, i18n } = useTranslation('bills')
  const today = useToday()
  // The same payment, however often it has to be sent.
  const [paymentId] = useState(() => crypto.randomUUID())
  const write = (sum: number) => writeExactly(sum, currency, i18n.language)
  const excess = (amount: number | null) =>
    (amount ?? 0) > owed
      ? t('tooMuch', 'That is {{amount}} more than is owed', { amount: write((amount ?? 0) - owed) })
      : undefined
  const { values, field, check } = useForm(
    { amount: owed as number | null, paidOn: today as string | null },
    ({ amount, paidOn }) => ({
      amount: !amount ? t('noAmount', 'Enter an amount') : !takesMore && excess(amount),
      paidOn: !paidOn && t('noPaidOn', 'Choose the day of the payment'),
    }),
  )
  const submit = () => {
    const { amount, paidOn } = values
    if (check() && amount && paidOn) onPay({ amount, paymentId, paidOn })
  }
  return (
    <Dialog
      size="sm"
      title={title}
      text={
        owedWord
          ? `${owedWord}: ${write(owed)}`
          : t('payText', '{{number}}: {{amount}} left to pay', { number: number ?? '', amount: write(owed) })
      }
      action={{ label: title, onClick: submit, loading: props.loading }}
      onClose={props.onClose}
    >
      <div className="grid gap-4">
        <MoneyField
          {...field('amount', 'at once')}
          required
          label={t('amount', 'Amount')}
          currency={currency}
          min={0}
          help={excess(values.amount)}
        />
        <DatePicker {...field('paidOn')} required label={props.dayLabel} help={props.dayHelp} max={today} />
      </div>
    </Dialog>
  )
}
