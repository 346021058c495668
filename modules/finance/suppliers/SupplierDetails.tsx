import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { companyAddress } from '~/shared/customers/company'
import { isEmail } from '~/packages/core/people/isEmail'
import { Person } from '~/shared/people/Person'
import { useVatProperty } from '~/shared/companies/useAskAboutVat'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { PhoneProperty } from '~/shared/records/PhoneProperty'
import { ChoiceProperty, DayProperty, LongTextProperty, MoneyProperty, TextProperty } from '~/shared/records/properties'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { callLink } from '~/shared/ui/contactLinks'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { RecordLink } from '~/shared/ui/RecordLink'
import { safeLink } from '~/shared/ui/safeLink'
import { ChoiceBadge, Stars, useChoiceOptions } from './SupplierCells'
import { frequencies, prequalifications, riskLevels } from './suppliers'
import type { Supplier } from './suppliersData'

type Props = { supplier: Supplier; save?: (changes: Partial<Supplier>) => Promise<unknown> }

/** What is known of a supplier. Each line is changed in its place. */
export function SupplierDetails({ supplier, save }: Props) {
  const { t } = useTranslation('bills')
  const currency = useBaseCurrency()
  const people = useWorkspacePeople()
  const [risks, checks, rhythms] = [
    useChoiceOptions(riskLevels),
    useChoiceOptions(prequalifications),
    useChoiceOptions(frequencies),
  ]
  const field = <Name extends keyof Supplier>(name: Name) => ({
    value: supplier[name],
    save: save && ((value: Supplier[Name]) => save({ [name]: value })),
  })
  const vat = useVatProperty(supplier.tax_id, field('tax_id').save)
  const money = (name: 'contract_value' | 'recurring_amount') => ({
    keepsCurrency: true,
    value: { value: supplier[name], currency },
    save: save && (({ value }: { value: number | null }) => save({ [name]: value })),
  })
  const mail = {
    type: 'email',
    hrefOf: (address: string) => `mailto:${address}`,
    check: (address: string | null) =>
      address && !isEmail(address) ? t('suppliers.noMail', 'This is not an email address') : undefined,
  }
  return (
    <PropertyList>
      <Property
        label={t('suppliers.rating', 'Rating')}
        value={supplier.rating}
        isKey
        show={(rating) => <Stars rating={rating} />}
      />
      <TextProperty
        label={t('suppliers.name', 'Name')}
        value={supplier.name}
        save={save && ((name) => save({ name: name ?? supplier.name }))}
        check={(name) => (name ? undefined : t('suppliers.nameless', 'Give the supplier a name'))}
      />
      <TextProperty label={t('suppliers.category', 'Category')} {...field('category')} />
      {supplier.company_id && (
        <Property
          label={t('suppliers.company', 'Company')}
          value={supplier.company_id}
          isLink
          show={(id) => <RecordLink name={supplier.name} href={companyAddress(id)} shape="square" />}
        />
      )}
      <ChoiceProperty
        label={t('suppliers.check', 'Prequalification')}
        {...field('prequalification_status')}
        options={checks}
        show={(value) => value && <ChoiceBadge choices={prequalifications} value={value} />}
      />
      <ChoiceProperty
        label={t('suppliers.risk', 'Risk')}
        {...field('risk_level')}
        options={risks}
        show={(value) => value && <ChoiceBadge choices={riskLevels} value={value} />}
      />
      <TextProperty label={t('suppliers.email', 'Email')} {...field('email')} {...mail} />
      <PhoneProperty label={t('suppliers.phone', 'Phone')} {...field('phone')} hrefOf={callLink} />
      <TextProperty
        label={t('suppliers.website', 'Website')}
        {...field('website')}
        hrefOf={(text) => safeLink(text) ?? undefined}
      />
      <TextProperty label={t('suppliers.address', 'Address')} {...field('address')} />
      <TextProperty {...vat} label={t('suppliers.taxId', 'Tax number')} />
      <TextProperty label={t('suppliers.contact', 'Contact person')} {...field('primary_contact_name')} />
      <TextProperty label={t('suppliers.contactEmail', 'Their email')} {...field('primary_contact_email')} {...mail} />
      <PhoneProperty
        label={t('suppliers.contactPhone', 'Their phone')}
        {...field('primary_contact_phone')}
        hrefOf={callLink}
      />
      <TextProperty label={t('suppliers.terms', 'Payment terms')} {...field('payment_terms')} />
      <ChoiceProperty
        label={t('suppliers.frequency', 'Bills come')}
        {...field('billing_frequency')}
        options={rhythms}
        show={(value) => value && <ChoiceBadge choices={frequencies} value={value} />}
      />
      <MoneyProperty label={t('suppliers.recurring', 'Each time about')} {...money('recurring_amount')} />
      <DayProperty label={t('suppliers.contractStart', 'Contract from')} {...field('contract_start_date')} />
      <DayProperty label={t('suppliers.contractEnd', 'Contract ends')} {...field('contract_end_date')} />
      <MoneyProperty label={t('suppliers.contractValue', 'Contract value')} {...money('contract_value')} />
      <Property
        label={t('suppliers.owners', 'Owners')}
        value={supplier.owner_user_ids ?? []}
        onSave={save && ((ids) => saveOutcome(save({ owner_user_ids: ids.length > 0 ? ids : null })))}
        show={(ids) =>
          ids.length > 0 && (
            <span className="flex flex-wrap gap-2">
              {ids.map((id) => (
                <Person key={id} id={id} />
              ))}
            </span>
          )
        }
        edit={(owners) => <PersonPicker {...owners} multiple people={people} />}
      />
      <LongTextProperty draftOf={supplier.id} label={t('notes', 'Notes')} {...field('notes')} />
    </PropertyList>
  )
}
