import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { MoneyField } from '~/shared/ui/MoneyField'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { useToday } from '~/shared/ui/useToday'
import { findPayees } from '~/modules/people/payroll/payrollData'
import { payRunAddress, runTypes } from '~/modules/people/payroll/payroll'
import { usePayroll } from '~/modules/people/payroll/usePayroll'

/** The company and the currency in which somebody is paid. */
async function readPayment(workspaceId: string, id: string) {
  const found = backendClient.from('employees').select('entity_id, salary_currency').eq('workspace_id', workspaceId)
  return (await found.eq('id', id).single().throwOnError()).data
}

/** A bonus, a correction or a last payment for one person, which is calculated and approved like any other run. */
export function OffCyclePay({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const { create } = usePayroll()
  const lacks = t('single.required', 'Employee name and amount are required')
  const form = useForm(
    { type: 'bonus', employee: null as Option | null, currency: 'EUR', amount: null as number | null, reason: '' },
    ({ employee, amount }) => ({ employee: !employee && lacks, amount: !amount && lacks }),
  )
  const { values, field, change } = form
  const choose = async (employee: Option | null) => {
    change({ employee })
    if (!employee) return
    const { salary_currency } = await readPayment(workspaceId, employee.value)
    if (salary_currency) change({ currency: salary_currency })
  }
  const onCreate = async (id: string) => {
    const { employee, amount, reason, type, currency } = values
    if (!employee) return
    const { entity_id, salary_currency } = await readPayment(workspaceId, employee.value)
    await create.mutateAsync({
      id,
      entity_id,
      currency: salary_currency ?? currency,
      run_type: type,
      employee_id: employee.value,
      pay_frequency: 'off-cycle',
      pay_period_start: today,
      pay_period_end: today,
      payment_date: today,
      total_gross: amount,
      total_net: amount,
      employee_count: 1,
      notes: JSON.stringify({ employeeName: employee.label, reason: reason.trim() }),
    })
    void navigate(payRunAddress(id))
  }
  return (
    <CreateDialog
      title={t('single.title', 'New Payment')}
      action={t('single.create', 'Create payment')}
      form={form}
      onCreate={onCreate}
      onClose={onClose}
    >
      <RecordPicker
        {...field('employee')}
        required
        find={(text, signal) => findPayees(workspaceId, text, signal)}
        label={t('single.employee', 'Employee')}
        onChange={(employee) => void choose(employee)}
      />
      <Select {...field('type')} label={t('single.type', 'Kind')} options={useTextOptions(runTypes)} />
      <MoneyField
        {...field('amount')}
        required
        min={0}
        currency={values.currency}
        label={t('single.amount', 'Amount before tax')}
      />
      <Textarea {...field('reason')} label={t('single.reason', 'Reason')} />
    </CreateDialog>
  )
}
