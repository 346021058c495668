import { StateBadge } from '~/shared/records/states'
import { companyStatus, companyStatuses } from './companies'

export const CompanyStatusBadge = ({ status }: { status: string | null }) => (
  <StateBadge states={companyStatuses} state={companyStatus(status)} stored={status} />
)
