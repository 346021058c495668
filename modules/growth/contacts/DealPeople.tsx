import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDeal } from '~/shared/customers/useDeal'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { ContactRow } from './ContactRow'
import { companyContactsQuery } from './contactsData'

/** On the page of a deal: whom it is made with, and the others at that company. */
export function DealPeople({ recordId }: PartProps) {
  const { t } = useTranslation('crm')
  const { data: deal } = useDeal(recordId)
  const { data: colleagues = [] } = useQuery(companyContactsQuery(useWorkspaceId(), deal?.company_id ?? ''))
  const others = colleagues.filter(({ id }) => id !== deal?.contact?.id)
  const people = deal?.contact ? [deal.contact, ...others] : others
  if (people.length === 0) return null
  return (
    <SideCard title={t('people', 'People')}>
      {people.slice(0, 5).map((contact) => (
        <ContactRow key={contact.id} contact={contact} dealId={recordId} />
      ))}
    </SideCard>
  )
}
