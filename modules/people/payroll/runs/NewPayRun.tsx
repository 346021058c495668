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

/** Begins a run for a period. The end and the day of payment follow its start until somebody changes them. */
export function NewPayRun({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const navigate = useNavigate()
  const { entities, isLoading } = useWorkspaceEntities()
  const placeOf = usePlaceOfWork()
  const { create } = usePayroll()
  const today = useToday()
  const { data: runs = [] } = useQuery(payRunsQuery(useWorkspaceId()))
  const form = useForm(
    () => {
      const start = nextPeriodStart(runs, primaryCompany(entities)?.id ?? '', 'monthly', today)
      const end = periodEnd(start, 'monthly')
      return {
        company: primaryCompany(entities)?.id ?? '',
        currency: placeOf(primaryCompany(entities)).currency,
        frequency: 'monthly',
        start: start as string | null,
        end: end as string | null,
        payment: end as string | null,
      }
    },
    ({ start, end, payment, company }) => ({
      company: !company && t('fillRequiredFields', 'Fill in all required fields'),
      start: !start && t('noDay', 'Choose a day'),
      end: end
        ? start !== null && end < start && t('invalidPeriod', 'The period ends before it begins')
        : t('noDay', 'Choose a day'),
      payment: !payment && t('noDay', 'Choose a day'),
    }),
  )
  const { values, field, change } = form
  const follow = (start: string | null, frequency: string) => {
    const end = start ? periodEnd(start, frequency) : values.end
    // A day that somebody has chosen stays.
    change({ start, frequency, end, payment: values.payment === values.end ? end : values.payment })
  }
  const followLast = (company: string, frequency: string) =>
    follow(nextPeriodStart(runs, company, frequency, today), frequency)
  const onCreate = async (id: string) => {
    await create.mutateAsync({
      id,
      entity_id: values.company,
      currency: values.currency,
      run_type: 'regular',
      pay_frequency: values.frequency,
      pay_period_start: values.start,
      pay_period_end: values.end,
      payment_date: values.payment,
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
        label={t('entity', 'Entity')}
        options={entities.map(({ id, entity_name }) => ({ value: id, label: entity_name }))}
        onChange={(company) => {
          change({ company, currency: entities.find(({ id }) => id === company)?.currency ?? values.currency })
          followLast(company, values.frequency)
        }}
      />
      <Select
        {...field('currency')}
        label={t('currency', 'Currency')}
        options={currenciesWith(values.currency).map((value) => ({ value, label: value }))}
      />
      <Select
        {...field('frequency')}
        label={t('payFrequency', 'People are paid')}
        options={useTextOptions(payCycles)}
        onChange={(frequency) => followLast(values.company, frequency)}
      />
      <DatePicker {...field('payment')} required label={t('paymentDate', 'Payment date')} />
      <DatePicker
        {...field('start')}
        required
        label={t('payPeriodStart', 'First day')}
        onChange={(start) => follow(start, values.frequency)}
      />
      <DatePicker {...field('end')} required label={t('payPeriodEnd', 'Last day')} />
    </CreateDialog>
  )
}
