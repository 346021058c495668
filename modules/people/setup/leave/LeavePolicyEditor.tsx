import { useState } from 'react'
import { leaveTypes, type LeaveType } from '~/modules/people/services/leaveTypes'
import { useSetupRows } from '~/modules/people/setup/useSetupRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useAccrualOptions } from './useAccrualOptions'
import { policyFormOf, type LeavePolicy, type PolicyForm } from './policies'

type Props = { policy: LeavePolicy | undefined; taken: string[]; onClose: () => void }

/** The rules of one kind of leave. */
export function LeavePolicyEditor({ policy, taken, onClose }: Props) {
  const { t } = useTranslation('hrSetup')
  const [id] = useState(() => policy?.id ?? crypto.randomUUID())
  const { save } = useSetupRows('leave_policies')
  const types = useTextOptions(leaveTypes).filter(({ value }) => value === policy?.leave_type || !taken.includes(value))
  const accruals = useAccrualOptions()
  const form = useForm(
    () => ({ ...policyFormOf(policy), leave_type: policy?.leave_type ?? types[0]?.value ?? 'annual' }),
    ({ name, leave_type }) => ({
      name: !name.trim() && t('nameless', 'Enter a name'),
      leave_type:
        policy?.leave_type !== leave_type &&
        taken.includes(leave_type) &&
        t('policy.taken', 'This kind of leave already has its rules'),
    }),
  )
  const { values, field } = form
  const days = t('days', 'days')
  const count = (name: NumberName, label: string, unit?: string, decimals = 0) => (
    <NumberField {...field(name)} min={0} max={366} decimals={decimals} unit={unit} label={label} />
  )
  /** Of which there are halves. */
  const daysOff = (name: NumberName, label: string) => count(name, label, days, 1)
  const tick = (name: SwitchName, label: string) => <Checkbox {...field(name)} label={label} />
  return (
    <Dialog
      title={policy ? t('policy.edit', 'Edit policy') : t('policy.new', 'New Policy')}
      onClose={onClose}
      action={{
        label: policy ? t('common:saveChanges', 'Save changes') : t('policy.create', 'Create policy'),
        loading: save.isPending,
        onClick: () =>
          form.check() &&
          save.mutate(
            [
              {
                id,
                ...values,
                name: values.name.trim(),
                bonus_days_per_five_years: values.bonus_days_per_five_years ?? 0,
              },
            ],
            { onSuccess: onClose },
          ),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...field('name')} required label={t('name', 'Name')} />
        <Select
          {...field('leave_type')}
          value={values.leave_type as LeaveType}
          label={t('policy.kind', 'Kind of leave')}
          options={types}
        />
        {daysOff('default_days', t('policy.default', 'Days a year'))}
        <Select {...field('accrual_type')} label={t('policy.accrual', 'Earned')} options={accruals} />
        {daysOff('carry_over_max', t('policy.carryOver', 'Carried over at most'))}
        {count('carry_over_expiry_months', t('policy.expiry', 'Expires after'), t('months', 'months'))}
        {count('advance_notice_days', t('policy.notice', 'Ask ahead by'), days)}
        {values.leave_type === 'annual' &&
          daysOff('bonus_days_per_five_years', t('policy.bonus', 'Extra days for every five years'))}
        <div className="grid gap-2.5 sm:col-span-2 sm:grid-cols-2">
          {tick('prorate_first_year', t('policy.prorate', 'Fewer days in the first year for those who start late'))}
          {tick('is_paid', t('policy.paid', 'Paid'))}
          {tick('requires_approval', t('policy.approval', 'Needs approval'))}
          {tick('requires_medical_cert', t('policy.needsCertificate', 'Needs a medical certificate'))}
        </div>
        {values.requires_medical_cert &&
          count('medical_cert_after_days', t('policy.certificateAfter', 'Certificate after'), days)}
      </div>
    </Dialog>
  )
}

type NumberName = {
  [Name in keyof PolicyForm]: PolicyForm[Name] extends number | null ? Name : never
}[keyof PolicyForm]
type SwitchName = { [Name in keyof PolicyForm]: PolicyForm[Name] extends boolean ? Name : never }[keyof PolicyForm]
