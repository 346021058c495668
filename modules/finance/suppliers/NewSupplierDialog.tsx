import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { SmartImportButton } from '~/shared/reading/SmartImportButton'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useChoiceOptions } from './SupplierCells'
import { frequencies } from './suppliers'
import { formatPhoneNumber } from '~/modules/finance/services/formatPhoneNumber'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useSupplierChanges } from './useSupplierChanges'

type Props = { onClose: () => void; onCreated?: () => void }

const empty = {
  name: '',
  category: '',
  tax_id: '',
  email: '',
  phone: '',
  primary_contact_name: '',
  primary_contact_email: '',
  primary_contact_phone: '',
  payment_terms: '',
  address: '',
  notes: '',
  billing_frequency: null as string | null,
  recurring_amount: null as number | null,
  contract_value: null as number | null,
  contract_start_date: null as string | null,
  contract_end_date: null as string | null,
}

export function NewSupplierDialog({ onClose, onCreated }: Props) {
  const { t } = useTranslation('bills')
  const { create } = useSupplierChanges()
  const money = { currency: useBaseCurrency(), min: 0 }
  const rhythms = useChoiceOptions(frequencies)
  const noMail = (text: string) => text.trim() && !isEmail(text) && t('suppliers.noMail', 'This is no mail address')
  const form = useForm(empty, ({ name, email, primary_contact_email }) => ({
    name: !name.trim() && t('suppliers.nameless', 'Give the supplier a name'),
    email: noMail(email),
    primary_contact_email: noMail(primary_contact_email),
  }))
  const { values, field } = form
  const labels = {
    name: t('suppliers.name', 'Name'),
    category: t('suppliers.category', 'Category'),
    tax_id: t('suppliers.taxId', 'Tax number'),
    email: t('suppliers.email', 'Email'),
    phone: t('suppliers.phone', 'Phone'),
    primary_contact_name: t('suppliers.contact', 'Contact person'),
    primary_contact_email: t('suppliers.contactEmail', 'Their email'),
    primary_contact_phone: t('suppliers.contactPhone', 'Their phone'),
    payment_terms: t('suppliers.terms', 'Payment terms'),
    address: t('suppliers.address', 'Address'),
  }
  const text = (name: keyof typeof labels) => ({ ...field(name), label: labels[name] })
  const phone = (name: 'phone' | 'primary_contact_phone') => ({
    ...text(name),
    type: 'tel',
    onBlur: () => form.change({ [name]: formatPhoneNumber(values[name]) }),
  })
  return (
    <CreateDialog
      title={t('suppliers.newTitle', 'New Supplier')}
      action={t('suppliers.create', 'Create supplier')}
      form={form}
      onCreate={(id) => create.mutateAsync({ ...writtenValues(values), id, name: values.name.trim() }).then(onCreated)}
      onClose={onClose}
    >
      <SmartImportButton
        entityType="supplier"
        fields={labels}
        existingFormData={values}
        onFieldsExtracted={form.change}
      />
      <div className="sm:col-span-2">
        <TextField {...text('name')} required />
      </div>
      <TextField {...text('category')} />
      <TextField {...text('tax_id')} />
      <TextField {...text('email')} type="email" />
      <TextField {...phone('phone')} />
      <TextField {...text('primary_contact_name')} />
      <TextField {...text('primary_contact_email')} type="email" />
      <TextField {...phone('primary_contact_phone')} />
      <TextField {...text('payment_terms')} />
      <Select {...field('billing_frequency')} label={t('suppliers.frequency', 'Bills come')} options={rhythms} />
      <MoneyField {...field('recurring_amount')} {...money} label={t('suppliers.recurring', 'Each time about')} />
      <DatePicker {...field('contract_start_date')} label={t('suppliers.contractStart', 'Contract from')} />
      <DatePicker {...field('contract_end_date')} label={t('suppliers.contractEnd', 'Contract ends')} />
      <MoneyField {...field('contract_value')} {...money} label={t('suppliers.contractValue', 'Contract value')} />
      <TextField {...text('address')} />
      <Textarea {...field('notes')} label={t('notes', 'Notes')} rows={2} />
    </CreateDialog>
  )
}
