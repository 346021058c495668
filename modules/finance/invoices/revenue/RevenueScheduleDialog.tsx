import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { normalizeBackendError } from '~/packages/db/backendError'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { addDays, dateOf, dayOf } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { methods, type RecognitionMethod } from './revenue'
import { insertSchedule } from './revenueData'

function yearAfter(day: string): string {
  const date = dateOf(day)
  return dayOf(new Date(date.getFullYear() + 1, date.getMonth(), date.getDate()))
}

/** Spreads what a contract brings over its term. */
export function RevenueScheduleDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const { selectedEntity } = useSelectedEntity()
  const workspaceCurrency = useWorkspaceCurrency() ?? 'USD'
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState('')
  const [customer, setCustomer] = useState('')
  const [notes, setNotes] = useState('')
  const [amount, setAmount] = useState<number | null>(null)
  const [currency, setCurrency] = useState(selectedEntity?.currency ?? workspaceCurrency)
  const [method, setMethod] = useState<RecognitionMethod>('straight_line')
  const [start, setStart] = useState<string | null>(today)
  const [end, setEnd] = useState<string | null>(yearAfter(today))
  const [isTried, setTried] = useState(false)
  const isBackwards = start !== null && end !== null && end <= start
  const save = useMutation({
    mutationFn: async (term: { start_date: string; end_date: string; contract_amount: number }) => {
      if (!workspaceId) throw new Error('No workspace')
      const words = { name: name.trim(), customer_name: customer.trim() || null, notes: notes.trim() || null }
      const rest = { id, currency, recognition_method: method, entity_id: selectedEntity?.id ?? null }
      await insertSchedule(workspaceId, { ...term, ...words, ...rest }).catch((error: unknown) => {
        throw normalizeBackendError(error)
      })
    },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['revenue-schedules'] })
      onClose()
    },
    meta: { failureTitle: t('revenueSchedules.notCreated', 'The schedule could not be created') },
  })
  const submit = () => {
    setTried(true)
    if (name.trim() && amount && start && end && !isBackwards) {
      save.mutate({ start_date: start, end_date: end, contract_amount: amount })
    }
  }
  const needed = t('needed', 'This is needed')
  return (
    <Dialog
      size="lg"
      title={t('revenueSchedules.newTitle', 'Spread Revenue')}
      text={t('revenueSchedules.text', 'What a contract brings counts as earned over its term, whenever it is paid')}
      action={{ label: t('revenueSchedules.create', 'Create schedule'), onClick: submit, loading: save.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          required
          label={t('revenueSchedules.contract', 'Contract')}
          autoComplete="off"
          value={name}
          onChange={setName}
          problem={isTried && !name.trim() ? needed : undefined}
        />
        <TextField
          label={t('recurringInvoiceManager.table.customer', 'Customer')}
          autoComplete="off"
          value={customer}
          onChange={setCustomer}
        />
        <MoneyField
          required
          min={0}
          label={t('amount', 'Amount')}
          currency={currency}
          currencies={currenciesWith(workspaceCurrency)}
          onCurrencyChange={setCurrency}
          value={amount}
          onChange={setAmount}
          problem={isTried && !amount ? t('entry.noAmount', 'Enter an amount') : undefined}
        />
        <Select
          label={t('revenueSchedules.method', 'Earned')}
          options={Object.entries(methods).map(([value, { key, english }]) => ({
            value: value as RecognitionMethod,
            label: t(key, english),
          }))}
          value={method}
          onChange={setMethod}
        />
        <DatePicker
          required
          label={t('revenueSchedules.start', 'From')}
          value={start}
          onChange={setStart}
          problem={isTried && !start ? needed : undefined}
        />
        <DatePicker
          required
          label={t('revenueSchedules.end', 'Until')}
          value={end}
          onChange={setEnd}
          min={start ? addDays(start, 1) : undefined}
          problem={
            isBackwards
              ? t('revenueSchedules.backwards', 'Ends before it begins')
              : isTried && !end
                ? needed
                : undefined
          }
        />
        <div className="sm:col-span-2">
          <Textarea label={t('creditNotes.notes', 'Notes')} rows={2} value={notes} onChange={setNotes} />
        </div>
      </div>
    </Dialog>
  )
}
