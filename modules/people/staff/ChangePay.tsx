import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useSalaryCurrency } from '~/modules/people/services/useSalaryCurrency'
import { payFrequencies } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { staffQueries, type WholeEmployee } from './staffData'

/** A new pay with its day and its reason. A day ahead is fine: the record follows when it has come. */
export function ChangePay({ employee, onClose }: { employee: WholeEmployee; onClose: () => void }) {
  const { t } = useTranslation('staff')
  const queryClient = useQueryClient()
  const today = useToday()
  const currencyOf = useSalaryCurrency()
  const [id] = useState(() => crypto.randomUUID())
  const form = useForm(
    () => ({
      amount: employee.salary_amount,
      currency: currencyOf(employee),
      frequency: employee.salary_frequency ?? 'annual',
      from: today as string | null,
      reason: '',
    }),
    ({ amount, from }) => ({
      amount: !amount && t('pay.noAmount', 'Enter an amount'),
      from: !from && t('pay.noDay', 'Choose a day'),
    }),
  )
  const { values, field } = form
  const save = useMutation({
    mutationFn: async () => {
      const wish = { p_amount: values.amount ?? 0, p_currency: values.currency, p_frequency: values.frequency }
      const when = { p_from: values.from ?? today, p_reason: values.reason }
      await backendClient.rpc('change_pay', { p_id: id, p_employee_id: employee.id, ...wish, ...when }).throwOnError()
    },
    onSuccess: () => {
      for (const name of staffQueries) void queryClient.invalidateQueries({ queryKey: [name] })
      onClose()
    },
    meta: { failureTitle: t('pay.notChanged', 'The pay could not be changed') },
  })
  return (
    <Dialog
      title={t('pay.title', 'Change pay of {{name}}', { name: employee.legal_name })}
      onClose={onClose}
      action={{
        label: t('pay.change', 'Change pay'),
        loading: save.isPending,
        onClick: () => form.check() && save.mutate(),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <MoneyField
          {...field('amount')}
          required
          min={0}
          label={t('pay.amount', 'Pay before tax')}
          currency={values.currency}
          currencies={currenciesWith(values.currency)}
          onCurrencyChange={(currency) => form.change({ currency })}
        />
        <Select {...field('frequency')} label={t('pay.frequency', 'For')} options={useTextOptions(payFrequencies)} />
        <DatePicker {...field('from')} required label={t('pay.from', 'From')} />
        <TextField {...field('reason')} label={t('pay.reason', 'Reason')} />
      </div>
    </Dialog>
  )
}
