import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { RecordLink } from '~/shared/ui/RecordLink'
import { companyAddress } from './company'

type Props = {
  company: { id: string; name: string; logo_url: string | null } | null
  contact: { full_name: string | null } | null
}

/** In a list: the company that a paper is for, or the person where there is none. */
export function CustomerLink({ company, contact }: Props) {
  const { canAccess } = useModuleAccess()
  if (!company || !canAccess('crm')) return company?.name ?? contact?.full_name
  return <RecordLink name={company.name} href={companyAddress(company.id)} url={company.logo_url} shape="square" />
}
