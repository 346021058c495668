import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { TextField } from '~/shared/ui/TextField'
import { useRegister } from '~/modules/legal/equity/useEquity'
import { useComplianceChanges } from '~/modules/legal/equity/useEquityRecords'
import { checks, usualHolding, type CheckType } from './compliance'
import { useCheckFields } from './useCheckFields'

const emptyCheck = {
  name: '',
  exempt_limit: null as number | null,
  amount_used: null as number | null,
  iso_first_exercisable_value: null as number | null,
  holding_start: null as string | null,
  required_holding_months: usualHolding as number | null,
}

export function CheckDialog({ type, onClose }: { type: CheckType; onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId, currency } = useRegister()
  const { create } = useComplianceChanges()
  const labels = useCheckFields()
  const form = useForm(emptyCheck, (values) => ({
    name: !values.name.trim() && t('compliance.noName', 'Enter a person or a year'),
    exempt_limit: type === 'rule_701' && !values.exempt_limit && t('compliance.noLimit', 'Enter the limit'),
    iso_first_exercisable_value:
      type === 'iso_100k' &&
      values.iso_first_exercisable_value === null &&
      t('compliance.noValue', 'Enter the value of the options'),
    holding_start: type === 'rule_144' && !values.holding_start && t('compliance.noStart', 'Choose the first day'),
  }))
  const { values, field } = form
  const { name, exempt_limit, amount_used, iso_first_exercisable_value, holding_start, required_holding_months } =
    writtenValues(values)
  const inputs = {
    rule_701: { exempt_limit, amount_used: amount_used ?? 0 },
    iso_100k: { iso_first_exercisable_value },
    rule_144: { holding_start, required_holding_months },
  }
  return (
    <CreateDialog
      title={t(checks[type].title.key, checks[type].title.english)}
      action={t('compliance.add', 'Add record')}
      form={form}
      onCreate={(id) =>
        create.mutateAsync({ ...inputs[type], id, entity_id: entityId, check_type: type, name: name ?? '' })
      }
      onClose={onClose}
    >
      <div className="sm:col-span-2">
        <TextField required label={labels.name} placeholder={labels.example} {...field('name')} />
      </div>
      {type === 'rule_701' && (
        <>
          <MoneyField required label={labels.limit} currency={currency} min={0} {...field('exempt_limit')} />
          <MoneyField label={labels.used} currency={currency} min={0} {...field('amount_used')} />
        </>
      )}
      {type === 'iso_100k' && (
        <MoneyField
          required
          label={labels.value}
          currency={currency}
          min={0}
          {...field('iso_first_exercisable_value')}
        />
      )}
      {type === 'rule_144' && (
        <>
          <DatePicker required label={labels.start} {...field('holding_start')} />
          <NumberField label={labels.months} min={0} max={120} decimals={0} {...field('required_holding_months')} />
        </>
      )}
    </CreateDialog>
  )
}
