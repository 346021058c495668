import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { companyOption } from '~/shared/customers/pickedCompany'
import { useCompany } from '~/shared/customers/useCompany'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { ContactRow } from './ContactRow'
import { companyContactsQuery } from './contactsData'
import { NewContactDialog } from './NewContactDialog'

/** Who works at a company, on its page. */
export function CompanyPeople({ recordId: companyId }: PartProps) {
  const { t } = useTranslation('crm')
  const { canEdit } = useCrmRights()
  const { company } = useCompany(companyId)
  const { data: contacts = [] } = useQuery(companyContactsQuery(useWorkspaceId(), companyId))
  const [isAdding, setAdding] = useState(false)
  if (contacts.length === 0 && !canEdit) return null
  return (
    <SideCard
      title={t('people', 'People')}
      add={canEdit ? { label: t('addPerson', 'Add person'), onClick: () => setAdding(true) } : undefined}
    >
      {contacts.map((contact) => (
        <ContactRow key={contact.id} contact={contact} />
      ))}
      {isAdding && <NewContactDialog company={companyOption(company)} onClose={() => setAdding(false)} />}
    </SideCard>
  )
}
