import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { invalidateCompanyQueries } from '~/shared/customers/invalidateCompanyQueries'
import { invalidateContactQueries } from '~/shared/customers/invalidateContactQueries'
import { countryCode, countryOptions } from '~/packages/core/countries'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useAskAboutVat } from '~/shared/companies/useAskAboutVat'
import { AddressOrder } from '~/shared/people/AddressOrder'
import { PhoneField } from '~/shared/people/PhoneField'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import type { Option } from '~/shared/ui/options'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { insertCustomer, type RecipientKind } from '~/modules/finance/services/recipientData'

type Props = {
  kind: RecipientKind
  /** What was typed into the field. */
  name: string
  companyId: string | null
  country: string
  onCreated: (customer: Option) => void
  onClose: () => void
}

/** Makes a customer without leaving the invoice. */
export function QuickCustomer({ kind, name, companyId, country, onCreated, onClose }: Props) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const isCompany = kind === 'company'
  const [first = '', ...others] = isCompany ? [name] : name.trim().split(/\s+/)
  const [id] = useState(() => crypto.randomUUID())
  const askAboutVat = useAskAboutVat()
  const [form, setForm] = useState({
    name: first,
    last_name: others.join(' '),
    email: '',
    phone: '',
    website: '',
    tax_id: '',
    street: '',
    postcode: '',
    city: '',
    state: '',
    country,
  })
  const create = useMutation({
    mutationFn: () => {
      if (!workspaceId || !userId) throw new Error(t('sales.missingContext', 'Missing workspace or user context'))
      return insertCustomer({ kind, id, workspaceId, userId, companyId, form })
    },
    onSuccess: (outcome) => {
      if (isCompany) invalidateCompanyQueries(queryClient)
      else invalidateContactQueries(queryClient, workspaceId)
      const label = isCompany ? form.name.trim() : `${form.name} ${form.last_name}`.trim()
      onCreated({ value: id, label, face: isCompany ? { shape: 'square' } : {} })
      // The bar of the page counts what waits for a connection.
      if (outcome === 'queued') return
      showToast({
        title: isCompany ? t('sales.companyCreated', 'Company created') : t('sales.contactCreated', 'Contact created'),
      })
    },
    meta: {
      failureTitle: isCompany
        ? t('sales.companyCreateFailed', 'Failed to create company')
        : t('sales.contactCreateFailed', 'Failed to create contact'),
    },
  })
  const field = (part: keyof typeof form) => ({
    autoComplete: 'off',
    value: form[part],
    onChange: (value: string) => setForm((before) => ({ ...before, [part]: value })),
  })
  return (
    <Dialog
      title={isCompany ? t('sales.newCompany', 'New Company') : t('sales.newContact', 'New Contact')}
      action={{
        label: isCompany ? t('sales.createCompany', 'Create company') : t('sales.createContact', 'Create contact'),
        onClick: async () => form.name.trim() && (await askAboutVat(form.tax_id)) && create.mutate(),
        loading: create.isPending,
        disabled: !form.name.trim(),
      }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        {isCompany ? (
          <div className="sm:col-span-2">
            <TextField required label={t('name', 'Name')} {...field('name')} />
          </div>
        ) : (
          <>
            <TextField required label={t('sales.firstName', 'First name')} {...field('name')} />
            <TextField label={t('sales.lastName', 'Last name')} {...field('last_name')} />
          </>
        )}
        <TextField type="email" label={t('sales.email', 'Email')} {...field('email')} />
        <PhoneField countryCode={form.country} label={t('sales.phone', 'Phone')} {...field('phone')} />
        {isCompany && (
          <>
            <TextField inputMode="url" label={t('sales.website', 'Website')} {...field('website')} />
            <TextField label={t('sales.vatNumber', 'VAT number')} {...field('tax_id')} />
          </>
        )}
        <AddressFields field={field} />
      </div>
    </Dialog>
  )
}

type AddressPart = 'street' | 'postcode' | 'city' | 'state' | 'country'
type AddressProps = { field: (part: AddressPart) => { value: string; onChange: (value: string) => void } }

export function AddressFields({ field }: AddressProps) {
  const { t, i18n } = useTranslation('finance')
  const country = field('country')
  return (
    <>
      <AddressOrder
        country={countryCode(country.value)}
        street={
          <div className="sm:col-span-2">
            <TextField label={t('sales.street', 'Street')} {...field('street')} />
          </div>
        }
        postcode={<TextField label={t('sales.postcode', 'Postcode')} {...field('postcode')} />}
        city={<TextField label={t('sales.city', 'City')} {...field('city')} />}
        state={<TextField label={t('sales.state', 'State')} {...field('state')} />}
      />
      <Combobox
        label={t('sales.country', 'Country')}
        options={countryOptions(i18n.language)}
        value={countryCode(country.value) ?? null}
        onChange={(code) => country.onChange(code ?? '')}
      />
    </>
  )
}
