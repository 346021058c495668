/*
 * Collects the data of a contractor's invoice and stores it through useRecordContractorInvoice.
 * The form starts with the primary company as payer and the currency of its place of work. While
 * somebody types, the amount left to pay is worked out for the help text alone; the stored net
 * amount is computed in the mutation. Amount and withheld tax share one currency.
 */
import { usePlaceOfWork } from '~/modules/people/services/usePlaceOfWork'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toCoins } from '~/packages/core/coins'
import { primaryCompany } from '~/shared/companies/companies'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeExactly } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { useRecordContractorInvoice } from './useContractorInvoices'

export function RecordInvoice({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('payroll')
  const record = useRecordContractorInvoice()
  const today = useToday()
  const { entities } = useWorkspaceEntities()
  const placeOf = usePlaceOfWork()
  const lacks = t('contractor.required', 'Contractor name and amount are required')
  // The check refuses an amount that is empty or 0, and a withheld tax above the amount. With an
  // amount of 100, a tax of 120 fails, while 100 passes and leaves 0 to be paid. An empty tax
  // counts as 0.
  const form = useForm(
    {
      name: '',
      email: '',
      company: '',
      number: '',
      amount: null as number | null,
      entity: primaryCompany(entities)?.id ?? '',
      currency: placeOf(primaryCompany(entities)).currency,
      withheld: 0 as number | null,
      due: null as string | null,
      description: '',
    },
    ({ name, amount, withheld }) => ({
      name: !name.trim() && lacks,
      amount: !amount && lacks,
      withheld: (withheld ?? 0) > (amount ?? 0) && t('contractor.tooMuch', 'This is more than the amount'),
    }),
  )
  const { field, values, change } = form
  // Empty fields count as 0 here, so the help text has a figure from the start: 1000 with 150
  // withheld shows 850.
  const net = toCoins((values.amount ?? 0) - (values.withheld ?? 0), values.currency)
  // Goes to the amount field only. The withheld field gets the currency without a way to change
  // it, so the two cannot drift apart.
  const money = {
    min: 0,
    currency: values.currency,
    currencies: currenciesWith(values.currency),
    onCurrencyChange: (currency: string) => change({ currency }),
  }
  // Optional texts left blank are stored as null, not as ''. A missing invoice number is replaced
  // by one made from the current time in milliseconds, so another attempt gets another number. The
  // issue date has no field and is the present day.
  const onCreate = (id: string) =>
    record.mutateAsync({
      id,
      entity_id: values.entity || null,
      contractor_name: values.name.trim(),
      contractor_email: values.email.trim() || null,
      company: values.company.trim() || null,
      invoice_number: values.number.trim() || `INV-${Date.now()}`,
      description: values.description.trim() || null,
      amount: values.amount ?? 0,
      currency: values.currency,
      tax_withholding: values.withheld ?? 0,
      issue_date: today,
      due_date: values.due,
    })
  // The choice of payer appears when there are several companies. With one, the value set at the
  // start is sent as it is.
  return (
    <CreateDialog
      title={t('contractor.new', 'Record Invoice')}
      action={t('contractor.record', 'Record invoice')}
      form={form}
      onCreate={onCreate}
      onClose={onClose}
    >
      <TextField {...field('name')} required label={t('contractor.name', 'Contractor')} />
      <TextField {...field('email')} type="email" label={t('register.email', 'Email')} />
      <TextField {...field('company')} label={t('contractor.company', 'Their company')} />
      <TextField {...field('number')} label={t('contractor.number', 'Invoice number')} />
      <MoneyField {...money} {...field('amount')} required label={t('deduction.amount', 'Amount')} />
      <MoneyField
        {...field('withheld')}
        min={0}
        currency={values.currency}
        label={t('contractor.tax', 'Tax withheld')}
        help={t('contractor.net', 'To be paid: {{amount}}', {
          amount: writeExactly(net, values.currency, i18n.language),
        })}
      />
      {entities.length > 1 && (
        <Select
          {...field('entity')}
          label={t('contractor.payer', 'Paid by')}
          options={entities.map(({ id, entity_name }) => ({ value: id, label: entity_name }))}
        />
      )}
      <DatePicker {...field('due')} label={t('contractor.due', 'Due')} />
      <Textarea {...field('description')} label={t('contractor.description', 'Description')} />
    </CreateDialog>
  )
}
