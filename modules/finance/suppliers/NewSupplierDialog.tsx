import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { CreateDialog } from '~/shared/records/CreateDialog'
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

const emptyTexts = {
  name: '',
  category: '',
  email: '',
  phone: '',
  payment_terms: '',
  tax_id: '',
  primary_contact_name: '',
  primary_contact_email: '',
  primary_contact_phone: '',
  address: '',
  notes: '',
}
const emptyFacts = {
  billing_frequency: null as string | null,
  recurring_amount: null as number | null,
  contract_value: null as number | null,
  contract_start_date: null as string | null,
  contract_end_date: null as string | null,
}
const isMail = (address: string) => address.trim() === '' || isEmail(address)

export function NewSupplierDialog({ onClose, onCreated }: Props) {
  const { t } = useTranslation('bills')
  const { create } = useSupplierChanges()
  const currency = useBaseCurrency()
  const [texts, setTexts] = useState(emptyTexts)
  const [facts, setFacts] = useState(emptyFacts)
  const [isTried, setTried] = useState(false)
  const field = (name: keyof typeof emptyTexts) => ({
    value: texts[name],
    onChange: (value: string) => setTexts((before) => ({ ...before, [name]: value })),
    autoComplete: 'off',
  })
  const phone = (name: 'phone' | 'primary_contact_phone') => ({
    ...field(name),
    type: 'tel',
    onBlur: () => setTexts((before) => ({ ...before, [name]: formatPhoneNumber(before[name]) })),
  })
  const mail = (name: 'email' | 'primary_contact_email') => ({
    ...field(name),
    type: 'email',
    problem: isTried && !isMail(texts[name]) ? t('suppliers.noMail', 'This is no mail address') : undefined,
  })
  const fact = <Name extends keyof typeof emptyFacts>(name: Name) => ({
    value: facts[name],
    onChange: (value: (typeof emptyFacts)[Name]) => setFacts((before) => ({ ...before, [name]: value })),
  })
  const isWhole = texts.name.trim() !== '' && isMail(texts.email) && isMail(texts.primary_contact_email)
  const frequencyOptions = useChoiceOptions(frequencies)
  return (
    <CreateDialog
      title={t('suppliers.newTitle', 'New Supplier')}
      action={t('suppliers.create', 'Create supplier')}
      onCreate={(id) => {
        setTried(true)
        if (!isWhole) return undefined
        const written = Object.fromEntries(Object.entries(texts).map(([name, value]) => [name, value.trim() || null]))
        const { recurring_amount, contract_value } = facts
        return create
          .mutateAsync({
            id,
            ...facts,
            ...written,
            recurring_amount: recurring_amount || null,
            contract_value: contract_value || null,
          })
          .then(onCreated)
      }}
      onAnother={() => {
        setTexts(emptyTexts)
        setFacts(emptyFacts)
        setTried(false)
      }}
      onClose={onClose}
    >
      <SmartImportButton
        entityType="supplier"
        fields={{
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
        }}
        existingFormData={texts}
        onFieldsExtracted={(values) => setTexts((before) => ({ ...before, ...values }))}
      />
      <div className="sm:col-span-2">
        <TextField
          {...field('name')}
          required
          label={t('suppliers.name', 'Name')}
          problem={isTried && !texts.name.trim() ? t('suppliers.nameless', 'Give the supplier a name') : undefined}
        />
      </div>
      <TextField {...field('category')} label={t('suppliers.category', 'Category')} />
      <TextField {...field('tax_id')} label={t('suppliers.taxId', 'Tax number')} />
      <TextField {...mail('email')} label={t('suppliers.email', 'Email')} />
      <TextField {...phone('phone')} label={t('suppliers.phone', 'Phone')} />
      <TextField {...field('primary_contact_name')} label={t('suppliers.contact', 'Contact person')} />
      <TextField {...mail('primary_contact_email')} label={t('suppliers.contactEmail', 'Their email')} />
      <TextField {...phone('primary_contact_phone')} label={t('suppliers.contactPhone', 'Their phone')} />
      <TextField {...field('payment_terms')} label={t('suppliers.terms', 'Payment terms')} />
      <Select
        {...fact('billing_frequency')}
        label={t('suppliers.frequency', 'Bills come')}
        options={frequencyOptions}
      />
      <MoneyField
        {...fact('recurring_amount')}
        label={t('suppliers.recurring', 'Each time about')}
        currency={currency}
        min={0}
      />
      <DatePicker {...fact('contract_start_date')} label={t('suppliers.contractStart', 'Contract from')} />
      <DatePicker {...fact('contract_end_date')} label={t('suppliers.contractEnd', 'Contract ends')} />
      <MoneyField
        {...fact('contract_value')}
        label={t('suppliers.contractValue', 'Contract value')}
        currency={currency}
        min={0}
      />
      <TextField {...field('address')} label={t('suppliers.address', 'Address')} />
      <div className="sm:col-span-2">
        <Textarea {...field('notes')} label={t('notes', 'Notes')} rows={2} />
      </div>
    </CreateDialog>
  )
}
