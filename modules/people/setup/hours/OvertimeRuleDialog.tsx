import { useState } from 'react'
import { overtimeOfWeek, type WorkedDay } from '~/packages/core/time/overtime'
import { useRows } from '~/modules/people/services/useRows'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { unitLetters, writeUnit } from '~/packages/core/languages/writeUnit'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { writeMoney } from '~/shared/ui/money'
import { NumberField } from '~/shared/ui/NumberField'
import { TextField } from '~/shared/ui/TextField'
import type { OvertimeRule } from './OvertimeRules'

const newRule = {
  name: '',
  country_code: 'US',
  daily_threshold_hours: 8 as number | null,
  weekly_threshold_hours: 40 as number | null,
  daily_overtime_rate: 1.5 as number | null,
  weekly_overtime_rate: 1.5 as number | null,
  daily_double_time_hours: null as number | null,
  daily_double_time_rate: 2 as number | null,
  weekend_rate: 1.5 as number | null,
  holiday_rate: 2 as number | null,
  is_exempt_by_default: false,
  max_weekly_hours: null as number | null,
  rest_period_hours: 11 as number | null,
  is_active: true,
}
type Values = typeof newRule
type NumberName = { [Name in keyof Values]: Values[Name] extends number | null ? Name : never }[keyof Values]

function valuesOf(rule: OvertimeRule): Values {
  const { id: _1, workspace_id: _2, created_at: _3, updated_at: _4, created_by: _5, ...values } = rule
  return values
}

type Props = { rule: OvertimeRule | undefined; onClose: () => void }

/** When overtime begins and what it is worth, with an example that follows. */
export function OvertimeRuleDialog({ rule, onClose }: Props) {
  const { t, i18n } = useTranslation('hrSetup')
  const [id] = useState(() => rule?.id ?? crypto.randomUUID())
  const { save } = useRows('overtime_rules')
  const { currentWorkspace } = useCurrentWorkspace()
  const form = useForm(
    () => (rule ? valuesOf(rule) : { ...newRule, country_code: countryOfWorkspace(currentWorkspace) ?? 'US' }),
    ({ name }) => ({ name: !name.trim() && t('nameless', 'Enter a name') }),
  )
  const { values, field } = form
  const number = (name: NumberName, label: string, unit?: string) => (
    <NumberField {...field(name)} min={0} max={168} decimals={2} unit={unit} label={label} />
  )
  const hours = unitLetters('hour', i18n.language)
  const store = () => {
    if (!form.check()) return
    const row = {
      ...values,
      id,
      name: values.name.trim(),
      daily_overtime_rate: values.daily_overtime_rate ?? 1,
      weekly_overtime_rate: values.weekly_overtime_rate ?? 1,
      daily_double_time_rate: values.daily_double_time_rate ?? 1,
      weekend_rate: values.weekend_rate ?? 1,
      holiday_rate: values.holiday_rate ?? 1,
      rest_period_hours: values.rest_period_hours ?? 0,
    }
    save.mutate({ row }, { onSuccess: onClose })
  }
  return (
    <Dialog
      size="lg"
      title={rule ? t('hours.edit', 'Edit rule') : t('hours.new', 'New rule')}
      onClose={onClose}
      action={{
        label: rule ? t('common:saveChanges', 'Save changes') : t('hours.create', 'Create rule'),
        loading: save.isPending,
        onClick: store,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...field('name')} required label={t('name', 'Name')} />
        <Combobox
          label={t('hours.country', 'Country')}
          options={countryOptions(i18n.language)}
          value={values.country_code}
          onChange={(code) => code && form.change({ country_code: code })}
        />
        {number('daily_threshold_hours', t('hours.daily', 'Daily overtime after'), hours)}
        {number('daily_overtime_rate', t('hours.dailyRate', 'Paid at'), '×')}
        {number('weekly_threshold_hours', t('hours.weekly', 'Weekly overtime after'), hours)}
        {number('weekly_overtime_rate', t('hours.weeklyRate', 'Paid at'), '×')}
        {number('daily_double_time_hours', t('hours.double', 'Higher rate after, in hours a day'), hours)}
        {number('daily_double_time_rate', t('hours.doubleRate', 'Paid at'), '×')}
        {number('weekend_rate', t('hours.weekend', 'Hours on weekends'), '×')}
        {number('holiday_rate', t('hours.holiday', 'Hours on holidays'), '×')}
        {number('max_weekly_hours', t('hours.most', 'Weekly maximum'), hours)}
        {number('rest_period_hours', t('hours.rest', 'Rest between two days'), hours)}
        <Checkbox
          {...field('is_exempt_by_default')}
          label={t('hours.exempt', 'Everybody may work overtime')}
          help={t('hours.exemptText', 'If this is off, only those whose record says so')}
        />
        <Checkbox {...field('is_active')} label={t('hours.active', 'In force')} />
      </div>
      <Example rule={values} />
    </Dialog>
  )
}

const week: WorkedDay[] = [
  { hours: 10 },
  { hours: 10 },
  { hours: 10 },
  { hours: 13 },
  { hours: 4, kind: 'holiday' },
  { hours: 5, kind: 'weekend' },
]
const rate = 25

function Example({ rule }: { rule: Values }) {
  const { t, i18n } = useTranslation('hrSetup')
  const { regular, overtime, worth } = overtimeOfWeek(week, {
    ...rule,
    daily_overtime_rate: rule.daily_overtime_rate ?? 1,
    weekly_overtime_rate: rule.weekly_overtime_rate ?? 1,
    daily_double_time_rate: rule.daily_double_time_rate ?? 1,
    weekend_rate: rule.weekend_rate ?? 1,
    holiday_rate: rule.holiday_rate ?? 1,
  })
  const currency = useWorkspaceCurrency()
  const money = (value: number) => writeMoney(value, currency, i18n.language)
  const pay = worth * rate
  const figures = [
    {
      label: t('hours.regular', 'Regular'),
      value: `${writeUnit(regular, 'hour', i18n.language)} = ${money(regular * rate)}`,
    },
    { label: t('hours.overtime', 'Overtime'), value: `${writeUnit(overtime, 'hour', i18n.language)} = ${money(pay)}` },
    { label: t('hours.total', 'Total'), value: money(regular * rate + pay) },
    { label: t('hours.premium', 'OT Premium'), value: money(pay - overtime * rate) },
  ]
  return (
    <section aria-label={t('hours.example', 'Example')} className="mt-6 rounded-lg bg-muted px-4 py-3">
      <p className="text-xs text-muted-foreground">
        {t(
          'hours.exampleText',
          'Three days of 10 hours, one of 13, 4 hours on a holiday and 5 on a Saturday, at {{pay}} an hour',
          { pay: money(rate) },
        )}
      </p>
      <dl className="mt-2 grid grid-cols-2 gap-3 sm:grid-cols-4">
        {figures.map(({ label, value }) => (
          <div key={label}>
            <dt className="text-xs text-muted-foreground">{label}</dt>
            <dd className="tnum text-sm font-semibold">{value}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}
