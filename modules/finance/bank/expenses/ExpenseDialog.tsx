import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { entryAddress } from '~/modules/finance/services/postings'
import { paperBucket, storePaper } from '~/modules/finance/services/storedFiles'
import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { Combobox } from '~/shared/ui/Combobox'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { IconButton } from '~/shared/ui/IconButton'
import { MoneyField } from '~/shared/ui/MoneyField'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { deleteExpense, saveExpense, type Expense } from './expensesData'
import { useExpenseCategories } from './useExpenseCategories'

type Props = { expense?: Expense; canEdit: boolean; onClose: () => void }

/** An expense with its receipt. On phones the receipt is photographed here. */
export function ExpenseDialog({ expense, canEdit, onClose }: Props) {
  const { t } = useTranslation('bank')
  const caller = useCaller()
  const queryClient = useQueryClient()
  const today = useToday()
  const usual = useBooksCurrency()
  const { selectedEntityId } = useSelectedEntity()
  const { categories, offered, createCategory } = useExpenseCategories()
  const [id] = useState(() => expense?.id ?? crypto.randomUUID())
  const entryId = expense?.journal_entry_id
  const control = useForm(
    () => ({
      day: expense ? expense.expense_date : (today as string | null),
      amount: expense?.amount ?? null,
      // The usual one may not be known yet.
      currency: expense?.currency,
      categoryId: expense?.category_id ?? null,
      description: expense?.description ?? '',
      receipt: { path: expense?.receipt_path ?? null, name: expense?.receipt_name ?? null },
    }),
    ({ amount, day }) => ({
      amount: !amount && t('expenses.noAmount', 'Enter what it cost'),
      day: !day && t('expenses.noDay', 'Choose the day on the receipt'),
    }),
  )
  const { values: form, change, field, check } = control
  const currency = form.currency ?? usual
  const create = (name: string) =>
    void createCategory({ name }).then(
      (made) => change({ categoryId: made.id }),
      () => undefined,
    )
  const store = useMutation({
    mutationFn: async (file: File) => ({
      path: await storePaper(caller().workspaceId, 'expenses', file),
      name: file.name,
    }),
    meta: { failureTitle: t('expenses.notStored', 'The receipt could not be stored') },
    onSuccess: (receipt) => change({ receipt }),
  })
  const done = async () => {
    await queryClient.invalidateQueries({ queryKey: ['expenses'] })
    onClose()
  }
  const save = useMutation({
    mutationFn: () =>
      saveExpense(caller().workspaceId, id, {
        expense_date: form.day!,
        amount: form.amount!,
        currency,
        category_id: form.categoryId,
        description: form.description.trim() || null,
        receipt_path: form.receipt.path,
        receipt_name: form.receipt.name,
        ...(!expense && { entity_id: selectedEntityId }),
      }),
    meta: { failureTitle: t('expenses.notSaved', 'The expense could not be saved') },
    onSuccess: done,
  })
  const remove = useMutation({
    mutationFn: () => deleteExpense(id),
    meta: { failureTitle: t('expenses.notDeleted', 'The expense could not be deleted') },
    onSuccess: done,
  })
  return (
    <Dialog
      title={expense ? t('expenses.one', 'Expense') : t('expenses.new', 'New Expense')}
      text={
        entryId
          ? t('expenses.posted', 'The ledger counts this expense')
          : t('expenses.inLedger', 'The ledger counts it when you post the bank line that paid it')
      }
      action={
        canEdit
          ? {
              label: expense ? t('common:saveChanges', 'Save changes') : t('expenses.add', 'Add expense'),
              loading: save.isPending,
              disabled: store.isPending,
              onClick: () => check() && save.mutate(),
            }
          : undefined
      }
      footer={
        entryId ? (
          <TextLink size="sm" to={entryAddress(entryId)}>
            {t('expenses.showEntry', 'Show its entry')}
          </TextLink>
        ) : (
          canEdit &&
          expense && (
            <Button variant="ghost" icon={Trash2} loading={remove.isPending} onClick={() => remove.mutate()}>
              {t('common:delete', 'Delete')}
            </Button>
          )
        )
      }
      onClose={onClose}
    >
      <fieldset disabled={!canEdit} className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          {form.receipt.path ? (
            <Receipt
              path={form.receipt.path}
              name={form.receipt.name ?? ''}
              onRemove={() => change({ receipt: { path: null, name: null } })}
            />
          ) : (
            <FileDrop
              label={t('expenses.receipt', 'Receipt')}
              accept="image/*,application/pdf"
              maxBytes={50_000_000}
              disabled={store.isPending}
              uploads={store.isPending ? [{ id: 'file', name: store.variables.name, progress: 0.5 }] : []}
              onFiles={([file]) => file && store.mutate(file)}
            />
          )}
        </div>
        <MoneyField
          {...field('amount')}
          required
          disabled={Boolean(entryId)}
          label={t('column.amount', 'Amount')}
          min={0}
          currency={currency}
          currencies={currenciesWith(currency, usual)}
          onCurrencyChange={(next) => change({ currency: next })}
        />
        <DatePicker {...field('day')} required disabled={Boolean(entryId)} label={t('column.date', 'Date')} />
        <Combobox
          {...field('categoryId')}
          label={t('line.category', 'Category')}
          options={[
            ...categories.map((category) => ({ value: category.id, label: category.name })),
            ...offered.map((name) => ({ value: `new ${name}`, label: name })),
          ]}
          onChange={(value) => (value?.startsWith('new ') ? create(value.slice(4)) : change({ categoryId: value }))}
          onCreate={create}
        />
        <TextField
          {...field('description')}
          label={t('column.text', 'Text')}
          placeholder={t('expenses.example', 'Train to Oslo')}
        />
      </fieldset>
    </Dialog>
  )
}

function Receipt({ path, name, onRemove }: { path: string; name: string; onRemove: () => void }) {
  const { t } = useTranslation('bank')
  const { getUrl } = useBatchSignedUrls([path], paperBucket)
  const url = getUrl(path) ?? undefined
  const isPicture = /\.(jpe?g|png|webp|gif|heic)$/i.test(path)
  return (
    <figure className="overflow-hidden rounded-md border">
      {isPicture && url && <img src={url} alt={name} className="max-h-56 w-full bg-muted object-contain" />}
      <figcaption className="flex h-10 items-center gap-2 ps-3 pe-1 text-sm">
        <a
          href={url}
          target="_blank"
          rel="noopener noreferrer"
          className="touch-target relative min-w-0 flex-1 overflow-x-clip text-ellipsis whitespace-nowrap hover:underline"
        >
          {name}
        </a>
        <IconButton size="sm" icon={X} label={t('expenses.removeReceipt', 'Remove receipt')} onClick={onRemove} />
      </figcaption>
    </figure>
  )
}
