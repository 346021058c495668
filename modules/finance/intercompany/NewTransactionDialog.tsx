import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { insertTransaction } from './intercompanyData'

const categories = ['expense', 'loan', 'service', 'goods'] as const

/** What moved between two of our companies, as one of them has it in its books. */
export function NewTransactionDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('finance')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { entities, selectedEntity } = useSelectedEntity()
  const others = entities.filter(({ id: one }) => one !== selectedEntity?.id)
  const today = useToday()
  const [id] = useState(() => crypto.randomUUID())
  const needed = t('needed', 'This field is required')
  const { values, change, field, check } = useForm(
    {
      from: selectedEntity?.id ?? null,
      to: (others.length === 1 ? others[0]?.id : null) ?? null,
      description: '',
      amount: null as number | null,
      currency: selectedEntity?.currency ?? 'USD',
      day: today as string | null,
      category: 'expense' as (typeof categories)[number],
    },
    ({ from, to, amount, day }) => ({
      from: !from && needed,
      to: !to ? needed : to === from && t('between.same', 'Choose another entity'),
      amount: !amount && t('entry.noAmount', 'Enter an amount'),
      day: !day && needed,
    }),
  )
  const { from, currency } = values
  const currencyOf = (entity: string | null) => entities.find(({ id: one }) => one === entity)?.currency ?? currency
  const add = useMutation({
    mutationFn: insertTransaction.bind(undefined, workspaceId),
    meta: { failureTitle: t('between.notSaved', 'The transaction could not be recorded') },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['intercompany-transactions'] })
      onClose()
    },
  })
  const companies = entities.map((one) => ({ value: one.id, label: one.entity_name }))
  const submit = () => {
    const { to, day, amount, description, category } = values
    if (!check() || !from || !to || !amount || !day) return
    add.mutate({
      id,
      from_entity_id: from,
      to_entity_id: to,
      description: description.trim(),
      amount,
      currency,
      transaction_date: day,
      category,
    })
  }
  const names = {
    expense: t('between.expense', 'Expense'),
    loan: t('between.loan', 'Loan'),
    service: t('between.service', 'Service'),
    goods: t('between.goods', 'Goods'),
  }
  return (
    <Dialog
      title={t('between.new', 'New Transaction')}
      action={{ label: t('between.record', 'Record transaction'), onClick: submit, loading: add.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          {...field('from')}
          label={t('between.from', 'Recorded by')}
          required
          options={companies}
          // A currency that somebody has chosen stays.
          onChange={(next) =>
            change({
              from: next,
              ...(next === values.to && { to: from }),
              ...(currency === currencyOf(from) && { currency: currencyOf(next) }),
            })
          }
        />
        <Select {...field('to', 'at once')} label={t('between.to', 'With')} required options={companies} />
        <div className="sm:col-span-2">
          <TextField {...field('description')} label={t('description', 'Description')} />
        </div>
        <MoneyField
          {...field('amount')}
          label={t('amount', 'Amount')}
          required
          min={0}
          currency={currency}
          currencies={currenciesWith(currency)}
          onCurrencyChange={(code) => change({ currency: code })}
        />
        <DatePicker {...field('day')} label={t('date', 'Date')} required />
        <Select
          {...field('category')}
          label={t('between.category', 'Category')}
          options={categories.map((value) => ({ value, label: names[value] }))}
        />
      </div>
    </Dialog>
  )
}
