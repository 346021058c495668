import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StoredDocument } from '~/modules/files/services/viewers/StoredDocument'
import { paperBucket } from '~/modules/finance/services/storedFiles'
import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { jsonObject } from '~/packages/db/jsonObject'
import { primaryCompany } from '~/shared/companies/companies'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { fieldsOf, type InboxFields } from './inbox'
import { saveFields, type InboxItem } from './inboxData'

type Props = { item: InboxItem; onClose: () => void }

/** What was read from a paper, to be completed or put right. */
export function InboxItemDialog({ item, onClose }: Props) {
  const { t } = useTranslation('bank')
  const queryClient = useQueryClient()
  const { entities } = useSelectedEntity()
  const [company, setCompany] = useState(item.entity_id ?? primaryCompany(entities)?.id ?? null)
  const usual = useBooksCurrency(company)
  const [fields, setFields] = useState(() => {
    const read = fieldsOf(item.fields)
    return { ...read, currency: read.currency || usual }
  })
  const change = (part: Partial<InboxFields>) => setFields((now) => ({ ...now, ...part }))
  const save = useMutation({
    mutationFn: () => saveFields(item.id, { ...jsonObject(item.fields), ...fields }, company),
    meta: { failureTitle: t('inbox.notSaved', 'This could not be saved') },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['finance-inbox'] })
      onClose()
    },
  })
  const missing = t('inbox.missing', 'A bill needs this')
  return (
    <Dialog
      title={t('inbox.what', 'What the Bill Says')}
      size="xl"
      action={{ label: t('common:save', 'Save'), loading: save.isPending, onClick: () => save.mutate() }}
      onClose={onClose}
    >
      <div className="grid gap-6 md:grid-cols-2">
        <div className="grid content-start gap-4 sm:grid-cols-2">
          {entities.length > 1 && (
            <div className="sm:col-span-2">
              <Select
                label={t('legal:company', 'Entity')}
                options={entities.map(({ id, entity_name }) => ({ value: id, label: entity_name }))}
                value={company}
                onChange={setCompany}
              />
            </div>
          )}
          <TextField
            required
            label={t('inbox.supplier', 'Supplier')}
            autoComplete="off"
            value={fields.supplier}
            onChange={(supplier) => change({ supplier })}
            help={fields.supplier.trim() ? undefined : missing}
          />
          <TextField
            label={t('inbox.number', 'Bill number')}
            autoComplete="off"
            value={fields.bill_number}
            onChange={(bill_number) => change({ bill_number })}
          />
          <DatePicker
            required
            label={t('inbox.issued', 'Issue date')}
            value={fields.issue_date}
            onChange={(issue_date) => change({ issue_date })}
            help={fields.issue_date ? undefined : missing}
          />
          <DatePicker
            label={t('inbox.due', 'Due date')}
            value={fields.due_date}
            onChange={(due_date) => change({ due_date })}
          />
          <MoneyField
            required
            label={t('inbox.total', 'Total with tax')}
            min={0}
            currency={fields.currency}
            currencies={currenciesWith(fields.currency, usual)}
            onCurrencyChange={(currency) => change({ currency })}
            value={fields.total}
            onChange={(total) => change({ total })}
            help={fields.total ? undefined : missing}
          />
          <MoneyField
            label={t('inbox.tax', 'Tax in it')}
            min={0}
            currency={fields.currency}
            value={fields.tax}
            onChange={(tax) => change({ tax })}
          />
        </div>
        {/* What it says is typed from it, so both are in view. */}
        <StoredDocument bucket={paperBucket} path={item.file_path} name={item.file_name} />
      </div>
    </Dialog>
  )
}
