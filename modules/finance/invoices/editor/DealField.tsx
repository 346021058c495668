import { useQuery } from '@tanstack/react-query'
import { dealQuery } from '~/shared/customers/useDeal'
import { relatedDealsQuery } from '~/shared/customers/relatedDealsQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Select } from '~/shared/ui/Select'
import type { DocumentForm } from './documentForm'

/** The open deals with the customer, and the one to which the document belongs. */
export function useCustomerDeals({ company, contact, dealId }: DocumentForm) {
  const workspaceId = useWorkspaceId()
  const [column, id] = company
    ? (['company_id', company.value] as const)
    : (['contact_id', contact?.value ?? ''] as const)
  const { data: deals } = useQuery({ ...relatedDealsQuery(workspaceId, column, id), enabled: id !== '' })
  const offered = deals?.filter((deal) => !deal.is_closed || deal.id === dealId) ?? []
  // The latest ones are read: an older one may be the one of the document.
  const isOlder = deals !== undefined && dealId !== null && !offered.some((deal) => deal.id === dealId)
  const { data: older } = useQuery({
    ...dealQuery(workspaceId, dealId ?? ''),
    enabled: isOlder,
    placeholderData: undefined,
  })
  return isOlder && older ? [older, ...offered] : offered
}

type Props = {
  deals: ReturnType<typeof useCustomerDeals>
  value: string | null
  onChange: (dealId: string | null) => void
}

/** Of which deal the document is a part: who wins it does not bill the same again. */
export function DealField({ deals, value, onChange }: Props) {
  const { t } = useTranslation('sales')
  return (
    <Select
      label={t('nav:deal', 'Deal')}
      value={value ?? ''}
      onChange={(id) => onChange(id || null)}
      options={[
        { value: '', label: t('invoices.noDeal', 'None') },
        ...deals.map(({ id, name }) => ({ value: id, label: name })),
      ]}
    />
  )
}
