import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { HolderPicker, useHolderId } from '~/modules/legal/equity/HolderPicker'
import { equityToday } from '~/modules/legal/equity/shares'
import { useRegister } from '~/modules/legal/equity/useEquity'
import { useConvertibleChanges } from '~/modules/legal/equity/useEquityRecords'
import { useNameOptions } from '~/modules/legal/equity/useNameOptions'
import { instrumentTypes } from './financing'

const emptyConvertible = () => ({
  instrument_type: 'safe',
  instrument_name: '',
  investor: null as Option | null,
  principal_amount: null as number | null,
  issue_date: equityToday() as string | null,
  maturity_date: null as string | null,
  interest_rate: null as number | null,
  valuation_cap: null as number | null,
  discount_rate: null as number | null,
  pro_rata_rights: false,
  mfn_clause: false,
  notes: '',
})

export function ConvertibleDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId, currency } = useRegister()
  const { optionsOf } = useNameOptions()
  const { create } = useConvertibleChanges()
  const holderId = useHolderId('investor')
  const form = useForm(emptyConvertible, ({ investor, principal_amount }) => ({
    investor: !investor && t('convertible.whom', 'Choose the investor'),
    principal_amount: !principal_amount && t('convertible.noAmount', 'Enter the amount'),
  }))
  const { values, field } = form
  const save = async (id: string) => {
    const { investor, ...columns } = values
    if (!investor) return
    await create.mutateAsync({
      ...writtenValues(columns),
      id,
      entity_id: entityId,
      instrument_type: columns.instrument_type,
      stakeholder_id: await holderId(investor),
      principal_amount: columns.principal_amount ?? 0,
      issue_date: columns.issue_date ?? equityToday(),
      interest_rate: columns.interest_rate ?? 0,
      valuation_cap: columns.valuation_cap || null,
      discount_rate: columns.discount_rate ?? 0,
      status: 'outstanding',
    })
  }
  return (
    <CreateDialog
      title={t('convertible.new', 'New Convertible')}
      action={t('convertible.create', 'Record convertible')}
      form={form}
      onCreate={save}
      onClose={onClose}
    >
      <Select label={t('kind', 'Kind')} options={optionsOf(instrumentTypes)} {...field('instrument_type')} />
      <TextField label={t('name', 'Name')} {...field('instrument_name')} />
      <HolderPicker required label={t('convertible.investor', 'Investor')} {...field('investor')} />
      <MoneyField
        required
        label={t('convertible.amount', 'Amount')}
        currency={currency}
        min={0}
        {...field('principal_amount')}
      />
      <MoneyField
        label={t('convertible.cap', 'Valuation cap')}
        currency={currency}
        min={0}
        {...field('valuation_cap')}
      />
      <NumberField
        label={t('convertible.discount', 'Discount')}
        unit="%"
        min={0}
        max={100}
        {...field('discount_rate')}
      />
      <DatePicker label={t('convertible.issued', 'Issued on')} {...field('issue_date')} />
      <DatePicker label={t('convertible.matures', 'Due on')} {...field('maturity_date')} />
      <NumberField
        label={t('convertible.interest', 'Interest a year')}
        unit="%"
        min={0}
        max={100}
        {...field('interest_rate')}
      />
      <div className="grid content-center gap-2">
        <Checkbox
          label={t('class.proRata', 'May buy their part of new shares')}
          value={values.pro_rata_rights}
          onChange={(pro_rata_rights) => form.change({ pro_rata_rights })}
        />
        <Checkbox
          label={t('convertible.mfn', 'Gets better terms that others get')}
          value={values.mfn_clause}
          onChange={(mfn_clause) => form.change({ mfn_clause })}
        />
      </div>
      <Textarea label={t('notes', 'Notes')} rows={2} {...field('notes')} />
    </CreateDialog>
  )
}
