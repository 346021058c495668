import { useQuery } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { usePlaceOfWork } from '~/modules/people/services/usePlaceOfWork'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { primaryCompany } from '~/shared/companies/companies'
import { WayTo } from '~/shared/nav/WayTo'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Select } from '~/shared/ui/Select'
import { useToday } from '~/shared/ui/useToday'
import { nextPeriodStart, payCycles, payRunAddress, periodEnd } from '~/modules/people/payroll/payroll'
import { payRunsQuery } from '~/modules/people/payroll/payrollData'
import { usePayroll } from '~/modules/people/payroll/usePayroll'

/** Null where somebody has emptied the field. */
type Day = string | null | undefined

const nothingChosen = {
  company: '',
  currency: '',
  frequency: 'monthly',
  start: undefined as Day,
  end: undefined as Day,
  payment: undefined as Day,
}

/** Begins a run for a period. What nobody has chosen follows from the rest: the days from the last run or the day of payment, the currency from the company. */
export function NewPayRun({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const navigate = useNavigate()
  const { entities, isLoading } = useWorkspaceEntities()
  const placeOf = usePlaceOfWork()
  const { create } = usePayroll()
  const today = useToday()
  const { data: runs = [] } = useQuery(payRunsQuery(useWorkspaceId()))
  const planOf = ({ company, currency, frequency, start, end, payment }: typeof nothingChosen) => {
    const entity = entities.find(({ id }) => id === company) ?? primaryCompany(entities)
    const first = start === undefined ? nextPeriodStart(runs, entity?.id ?? '', frequency, payment ?? today) : start
    const last = end === undefined ? first && periodEnd(first, frequency) : end
    return {
      company: entity?.id ?? '',
      currency: currency || entity?.currency || placeOf(entity).currency,
      start: first,
      end: last,
      payment: payment === undefined ? last : payment,
    }
  }
  const form = useForm(nothingChosen, (chosen) => {
    const { company, start, end, payment } = planOf(chosen)
    return {
      company: !company && t('fillRequiredFields', 'Fill in all required fields'),
      start: !start && t('noDay', 'Choose a day'),
      end: end
        ? start !== null && end < start && t('invalidPeriod', 'The period ends before it begins')
        : t('noDay', 'Choose a day'),
      payment: !payment && t('noDay', 'Choose a day'),
    }
  })
  const { values, field } = form
  const plan = planOf(values)
  const onCreate = async (id: string) => {
    await create.mutateAsync({
      id,
      entity_id: plan.company,
      currency: plan.currency,
      run_type: 'regular',
      pay_frequency: values.frequency,
      pay_period_start: plan.start,
      pay_period_end: plan.end,
      payment_date: plan.payment,
    })
    void navigate(payRunAddress(id))
  }
  return (
    <CreateDialog
      title={t('newPayRun', 'New Pay Run')}
      action={t('createPayRun', 'Create pay run')}
      form={form}
      onCreate={onCreate}
      onClose={onClose}
    >
      {!isLoading && entities.length === 0 && (
        <p className="col-span-full text-sm">
          <WayTo href="/ops/entity" otherwise={t('companyByAdmin', 'An administrator has to add your company first')}>
            {t('companyFirst', 'Add your company first')}
          </WayTo>
        </p>
      )}
      <Select
        {...field('company')}
        value={plan.company}
        label={t('entity', 'Entity')}
        options={entities.map(({ id, entity_name }) => ({ value: id, label: entity_name }))}
      />
      <Select
        {...field('currency')}
        value={plan.currency}
        label={t('currency', 'Currency')}
        options={currenciesWith(plan.currency).map((value) => ({ value, label: value }))}
      />
      <Select
        {...field('frequency')}
        label={t('payFrequency', 'People are paid')}
        options={useTextOptions(payCycles)}
      />
      <DatePicker {...field('payment')} value={plan.payment} required label={t('paymentDate', 'Payment date')} />
      <DatePicker {...field('start')} value={plan.start} required label={t('payPeriodStart', 'First day')} />
      <DatePicker {...field('end')} value={plan.end} required label={t('payPeriodEnd', 'Last day')} />
    </CreateDialog>
  )
}
