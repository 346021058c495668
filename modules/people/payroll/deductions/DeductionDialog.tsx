/*
 * Adds or edits a standing deduction from an employee's pay. The form starts from the given
 * deduction or from defaults, and its check asks for an employee and for an amount or a
 * percentage. On saving, the mutation reshapes the values into a row of employee_deductions and
 * upserts it under the id that RecordForm supplies. Afterwards the queries on deductions and on
 * pay runs are refreshed.
 */
import { useMutation } from '@tanstack/react-query'
import { EmployeePicker } from '~/shared/people/EmployeePicker'
import { RecordForm } from '~/modules/people/services/RecordForm'
import { useSalaryCurrency } from '~/modules/people/services/useSalaryCurrency'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { deductionFrequencies, deductionKinds } from './deductions'
import type { StandingDeduction } from './PayDeductionsScreen'

export function DeductionDialog({ deduction, onClose }: { deduction?: StandingDeduction; onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const today = useToday()
  const caller = useCaller()
  const refresh = useTableRefresh()
  const currencyOf = useSalaryCurrency()
  // The picker works with an option of value and label, so the stored employee is turned into one.
  // A new deduction starts active, after tax, taken on every paycheck and from today; its number
  // fields start as null, meaning not set.
  const form = useForm(
    () => ({
      employee: deduction?.employee
        ? ({ value: deduction.employee.id, label: deduction.employee.legal_name } as Option)
        : null,
      name: deduction?.name ?? '',
      deduction_type: deduction?.deduction_type ?? 'other',
      amount: deduction?.amount ?? null,
      percentage: deduction?.percentage ?? null,
      frequency: deduction?.frequency ?? 'per_paycheck',
      max_annual_amount: deduction?.max_annual_amount ?? null,
      total_amount: deduction?.total_amount ?? null,
      employer_match_percentage: deduction?.employer_match_percentage ?? null,
      effective_date: (deduction?.effective_date ?? today) as string | null,
      is_pretax: deduction?.is_pretax ?? false,
      is_active: deduction?.is_active ?? true,
    }),
    ({ employee, amount, percentage, total_amount }) => ({
      employee: !employee && t('deduction.noEmployee', 'Choose an employee'),
      amount: !amount && !percentage && t('deduction.noAmount', 'Enter an amount or a percentage'),
      total_amount: total_amount === 0 && t('deduction.noTotal', 'Enter an amount, or leave it empty'),
    }),
  )
  // The two checkboxes need values directly, as they are given value and onChange by hand and not
  // the whole result of field().
  const { field, values } = form
  const save = useMutation({
    mutationFn: async (id: string) => {
      // These three differ between form and table. The remaining fields carry the names of their
      // columns and pass through unchanged, so a field added to the form is written as a column of
      // the same name.
      const { employee, name, effective_date, ...rest } = values
      // A blank name is stored as the fixed word 'Deduction', whatever the language of the user,
      // and a cleared date becomes today. Amount and percentage go out side by side: 5 percent
      // without an amount is sent as amount null and percentage 5.
      const row = {
        ...rest,
        id,
        workspace_id: caller().workspaceId,
        employee_id: employee?.value ?? '',
        name: name.trim() || 'Deduction',
        effective_date: effective_date ?? today,
      }
      // The upsert covers both adding and editing, since the id decides whether a row is inserted
      // or overwritten. An error from the database rejects the mutation, and then neither the
      // toast nor the refresh below takes place.
      requireChanged((await backendClient.from('employee_deductions').upsert(row).select('id').throwOnError()).data)
    },
    // Only a new deduction gets a toast. The wait for the refresh keeps the mutation pending until
    // it is done.
    onSuccess: async () => {
      if (!deduction) showToast({ title: t('deduction.added', 'Deduction added') })
      await refresh('employee_deductions', 'pay_runs')
    },
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  // For display only. The row has no currency, so the amounts are stored as bare numbers.
  const currency = currencyOf(deduction?.employee)
  // The check behind this form treats 0 in two ways. In amount and percentage it counts as not
  // filled in, so 0 in both is refused. In the total it is refused outright, while an empty total
  // is accepted and means that none is set. The option hooks inside the JSX run on every render
  // and must stay outside conditions.
  return (
    <RecordForm
      title={t('deduction.new', 'New Deduction')}
      action={t('deduction.add', 'Add deduction')}
      form={form}
      edited={deduction}
      onSave={(id) => save.mutateAsync(id)}
      onClose={onClose}
    >
      <EmployeePicker {...field('employee')} required label={t('single.employee', 'Employee')} />
      <TextField
        {...field('name')}
        label={t('deduction.name', 'Name')}
        help={t('deduction.nameHelp', 'As it stands on the payslip')}
      />
      <MoneyField {...field('amount')} isBare currency={currency} min={0} label={t('deduction.amount', 'Amount')} />
      <NumberField
        {...field('percentage')}
        unit="%"
        min={0}
        max={100}
        decimals={2}
        label={t('deduction.percentage', 'Share of the pay')}
      />
      <Select
        {...field('deduction_type')}
        label={t('single.type', 'Kind')}
        options={useTextOptions<string>(deductionKinds)}
      />
      <Select
        {...field('frequency')}
        label={t('deduction.frequency', 'Taken')}
        options={useTextOptions<string>(deductionFrequencies)}
      />
      <MoneyField
        {...field('total_amount')}
        isBare
        currency={currency}
        min={0}
        label={t('deduction.total', 'Total')}
        help={t('deduction.totalHelp', 'For a loan: it ends once this is paid back')}
      />
      <MoneyField
        {...field('max_annual_amount')}
        isBare
        currency={currency}
        min={0}
        label={t('deduction.most', 'Yearly maximum')}
      />
      <NumberField
        {...field('employer_match_percentage')}
        unit="%"
        min={0}
        max={100}
        decimals={2}
        label={t('deduction.match', 'The company adds')}
      />
      <DatePicker {...field('effective_date')} label={t('deduction.from', 'From')} />
      <div className="grid content-end gap-2 pb-1">
        <Checkbox
          label={t('deduction.isPretax', 'Taken before tax')}
          value={values.is_pretax}
          onChange={field('is_pretax').onChange}
        />
        <Checkbox
          label={t('deduction.isActive', 'Active')}
          value={values.is_active}
          onChange={field('is_active').onChange}
        />
      </div>
    </RecordForm>
  )
}
