import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { HolderPicker, useHolderId } from '~/modules/legal/equity/HolderPicker'
import { useRegister, useShareFormat } from '~/modules/legal/equity/useEquity'
import { useRoundChanges } from '~/modules/legal/equity/useEquityRecords'
import { useNameOptions } from '~/modules/legal/equity/useNameOptions'
import { postMoney, roundStates, roundTypes } from './financing'

const empty = {
  round_name: '',
  round_type: 'seed',
  status: 'planned',
  target_raise: null as number | null,
  amount_raised: null as number | null,
  pre_money_valuation: null as number | null,
  price_per_share: null as number | null,
  share_class_id: null as string | null,
  lead: null as Option | null,
  open_date: null as string | null,
  close_date: null as string | null,
  notes: '',
}

export function RoundDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId, currency, classes } = useRegister()
  const { money } = useShareFormat()
  const { optionsOf } = useNameOptions()
  const { create } = useRoundChanges()
  const holderId = useHolderId('investor')
  const form = useForm(empty, ({ round_name, open_date, close_date }) => ({
    round_name: !round_name.trim() && t('round.nameless', 'Give the round a name'),
    close_date: open_date && close_date && close_date < open_date && t('round.early', 'It closes before it opens'),
  }))
  const { values, field } = form
  const worth = postMoney(values.pre_money_valuation, values.amount_raised)
  const save = async (id: string) => {
    const { lead, ...columns } = values
    await create.mutateAsync({
      ...writtenValues(columns),
      id,
      entity_id: entityId,
      round_name: columns.round_name.trim(),
      round_type: columns.round_type,
      status: columns.status,
      target_raise: columns.target_raise || null,
      amount_raised: columns.amount_raised ?? 0,
      pre_money_valuation: columns.pre_money_valuation || null,
      price_per_share: columns.price_per_share || null,
      lead_investor_id: lead && (await holderId(lead)),
    })
  }
  return (
    <CreateDialog
      title={t('round.new', 'New Round')}
      action={t('round.create', 'Record round')}
      form={form}
      onCreate={save}
      onClose={onClose}
    >
      <TextField required label={t('name', 'Name')} {...field('round_name')} />
      <Select label={t('kind', 'Kind')} options={optionsOf(roundTypes)} {...field('round_type')} />
      <Select
        label={t('status', 'Status')}
        options={Object.entries(roundStates).map(([value, { label, tone }]) => ({
          value,
          label: t(label.key, label.english),
          tone,
        }))}
        {...field('status')}
      />
      <MoneyField label={t('round.target', 'Target')} currency={currency} min={0} {...field('target_raise')} />
      <MoneyField
        label={t('round.preMoney', 'Pre-money')}
        currency={currency}
        min={0}
        {...field('pre_money_valuation')}
      />
      <MoneyField
        label={t('round.raised', 'Raised')}
        currency={currency}
        min={0}
        help={worth ? t('round.worthAfter', '{{amount}} post-money', { amount: money(worth, currency) }) : undefined}
        {...field('amount_raised')}
      />
      <NumberField
        label={t('pricePerShare', 'Price per share')}
        unit={currency}
        min={0}
        decimals={6}
        {...field('price_per_share')}
      />
      <Select
        label={t('class.title', 'Class')}
        options={(classes.data ?? []).map(({ id, class_name }) => ({ value: id, label: class_name }))}
        {...field('share_class_id')}
      />
      <HolderPicker label={t('round.lead', 'Lead investor')} {...field('lead')} />
      <span className="max-sm:hidden" />
      <DatePicker label={t('round.opens', 'Opens')} {...field('open_date')} />
      <DatePicker label={t('round.closes', 'Closes')} {...field('close_date')} />
      <Textarea label={t('notes', 'Notes')} rows={2} {...field('notes')} />
    </CreateDialog>
  )
}
