import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { useStateOptions } from '~/shared/records/states'
import { Checkbox } from '~/shared/ui/Checkbox'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { ContractForm } from './contractForm'
import { paymentStatuses } from './contracts'

/** Everything that stands in the record of a contract. */
export function ContractFields({ form }: { form: ReturnType<typeof useForm<ContractForm>> }) {
  const { t } = useTranslation('contracts')
  const { values, field, change } = form
  const statuses = useStateOptions(paymentStatuses)
  const day = (name: 'contract_start' | 'contract_end') => ({
    ...field(name),
    value: values[name] || null,
    onChange: (next: string | null) => change({ [name]: next ?? '' }),
  })
  return (
    <div className="grid gap-4 sm:grid-cols-2 sm:[&>.wide]:col-span-2">
      <div className="wide">
        <TextField {...field('contract_name')} required label={t('name', 'Name')} />
      </div>
      <DatePicker {...day('contract_start')} label={t('start', 'Start')} />
      <DatePicker {...day('contract_end')} label={t('end', 'End')} placeholder={t('openEnd', 'No end date')} />
      <NumberField
        {...field('term_months')}
        min={0}
        max={1200}
        decimals={0}
        unit={t('monthsUnit', 'months')}
        label={t('term', 'Term')}
      />
      <MoneyField
        {...field('annual_value')}
        min={0}
        label={t('value', 'Annual value')}
        currency={values.currency}
        currencies={currenciesWith(values.currency)}
        onCurrencyChange={(currency) => change({ currency })}
      />
      <TextField {...field('payment_terms')} label={t('paymentTerms', 'Payment terms')} />
      <Select {...field('payment_status')} label={t('paymentStatus', 'Payment')} options={statuses} />
      <TextField {...field('invoicing_entity')} label={t('invoicedBy', 'Invoiced by')} />
      <NumberField
        {...field('renewal_probability')}
        min={0}
        max={100}
        decimals={0}
        unit="%"
        label={t('probability', 'Likely to renew')}
      />
      <div className="wide">
        <Checkbox
          label={t('autoRenew', 'Renews by itself')}
          value={values.auto_renew}
          onChange={(auto_renew) => change({ auto_renew })}
        />
      </div>
      <div className="wide">
        <Textarea {...field('notes')} rows={5} label={t('notes', 'Notes')} />
      </div>
    </div>
  )
}
