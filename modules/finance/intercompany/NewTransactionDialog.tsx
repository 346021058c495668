import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { insertTransaction } from './intercompanyData'

const categories = ['expense', 'loan', 'service', 'goods'] as const

/** What one of our companies paid for another, as one of them sees it. */
export function NewTransactionDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('finance')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { entities } = useWorkspaceEntities()
  const today = useToday()
  const [id] = useState(() => crypto.randomUUID())
  const [isTried, setTried] = useState(false)
  const [from, setFrom] = useState<string | null>(null)
  const [to, setTo] = useState<string | null>(null)
  const [description, setDescription] = useState('')
  const [amount, setAmount] = useState<number | null>(null)
  const [currency, setCurrency] = useState('USD')
  const [day, setDay] = useState<string | null>(today)
  const [category, setCategory] = useState<(typeof categories)[number]>('expense')
  const add = useMutation({
    mutationFn: insertTransaction.bind(undefined, workspaceId),
    meta: { failureTitle: t('between.notSaved', 'The transaction could not be recorded') },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['intercompany-transactions'] })
      onClose()
    },
  })
  const companies = entities.map((one) => ({ value: one.id, label: one.entity_name }))
  const needed = t('needed', 'This is needed')
  const submit = () => {
    setTried(true)
    if (!from || !to || from === to || !amount || !day) return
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
          label={t('between.from', 'Who paid')}
          required
          options={companies}
          value={from}
          onChange={(next) => {
            setFrom(next)
            setCurrency(entities.find((one) => one.id === next)?.currency ?? currency)
          }}
          problem={isTried && !from ? needed : undefined}
        />
        <Select
          label={t('between.to', 'For whom')}
          required
          options={companies}
          value={to}
          onChange={setTo}
          problem={
            isTried && !to ? needed : to && to === from ? t('between.same', 'Choose another company') : undefined
          }
        />
        <div className="sm:col-span-2">
          <TextField
            label={t('description', 'Description')}
            autoComplete="off"
            value={description}
            onChange={setDescription}
          />
        </div>
        <MoneyField
          label={t('amount', 'Amount')}
          required
          min={0}
          currency={currency}
          currencies={currenciesWith(currency)}
          onCurrencyChange={setCurrency}
          value={amount}
          onChange={setAmount}
          problem={isTried && !amount ? t('entry.noAmount', 'Enter an amount') : undefined}
        />
        <DatePicker label={t('date', 'Date')} required value={day} onChange={setDay} />
        <Select
          label={t('between.category', 'Category')}
          options={categories.map((value) => ({ value, label: names[value] }))}
          value={category}
          onChange={setCategory}
        />
      </div>
    </Dialog>
  )
}
