import { usePrefetchQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { findCompanies } from '~/shared/customers/findCompanies'
import { keptCustomersQuery } from '~/shared/customers/keptCustomers'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { ContactPicker } from '~/shared/customers/ContactPicker'
import { addressOf } from '~/shared/companies/companies'
import { chosenCompany, useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import type { DocumentForm } from './documentForm'
import { QuickCustomer } from './QuickCustomer'
import type { RecipientKind } from '~/modules/finance/services/recipientData'
import { RecipientBillingDetails } from './RecipientBillingDetails'

type Props = {
  form: DocumentForm
  problem: string | undefined
  onCompany: (company: Option | null) => void
  onContact: (contact: Option | null) => void
}

/** Who gets the document. Whoever is not there yet is made on the spot. */
export function CustomerFields({ form, problem, onCompany, onContact }: Props) {
  const { t } = useTranslation('sales')
  const workspaceId = useWorkspaceId()
  const { entities } = useSelectedEntity()
  const { canEdit: mayAdd } = useCrmRights()
  usePrefetchQuery(keptCustomersQuery(workspaceId))
  const [isNew, setNew] = useState<{ kind: RecipientKind; name: string }>()
  const { company, contact, entityId } = form
  const seller = chosenCompany(entities, entityId)
  return (
    <>
      <div className="sm:col-span-3">
        <RecordPicker
          required
          label={t('customer', 'Customer')}
          find={(text, signal) => findCompanies(workspaceId, text, signal)}
          onCreate={mayAdd ? (name) => setNew({ kind: 'company', name }) : undefined}
          value={company}
          onChange={onCompany}
          problem={problem}
        />
      </div>
      <div className="sm:col-span-3">
        <ContactPicker
          label={t('contact', 'Contact')}
          onCreate={mayAdd ? (name) => setNew({ kind: 'contact', name }) : undefined}
          value={contact}
          onChange={onContact}
          companyId={company?.value}
          onCompany={onCompany}
        />
      </div>
      {(contact ?? company) && (
        <div className="-mt-1 grid gap-3 sm:col-span-6">
          {contact && (
            <RecipientBillingDetails key={contact.value} kind="contact" id={contact.value} isPair={Boolean(company)} />
          )}
          {company && (
            <RecipientBillingDetails key={company.value} kind="company" id={company.value} isPair={Boolean(contact)} />
          )}
        </div>
      )}
      {isNew && (
        <QuickCustomer
          {...isNew}
          companyId={company?.value ?? null}
          country={seller ? addressOf(seller).country : ''}
          onCreated={(customer) => {
            if (isNew.kind === 'company') onCompany(customer)
            else onContact(customer)
            setNew(undefined)
          }}
          onClose={() => setNew(undefined)}
        />
      )}
    </>
  )
}
