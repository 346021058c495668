import { useCrmRights } from '~/shared/customers/useCrmRights'
import { StateMenu } from '~/shared/records/StateMenu'
import { companyStatus, companyStatuses } from './companies'
import type { ListedCompany } from './companiesData'
import { CompanyStatusBadge } from './CompanyStatusBadge'
import { useCompanyChanges } from './useCompanyChanges'

/** In the list: a menu for those who may edit. */
export function CompanyStatusMenu({ company: { id, name, status } }: { company: ListedCompany }) {
  const { canEdit } = useCrmRights()
  const { update } = useCompanyChanges()
  if (!canEdit) return <CompanyStatusBadge status={status} />
  return (
    <StateMenu
      states={companyStatuses}
      state={companyStatus(status)}
      stored={status}
      name={name}
      onChoose={(next) => void update(id, { status: next }).catch(() => undefined)}
    />
  )
}
