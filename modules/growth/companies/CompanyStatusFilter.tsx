import { StatePills } from '~/shared/records/states'
import { allCompanies, companyStatuses, type CompanyStatus, type CompanyStatusCounts } from './companies'

type Props = {
  value: 'all' | CompanyStatus
  onChange: (value: 'all' | CompanyStatus) => void
  counts: Partial<CompanyStatusCounts> | undefined
}

export const CompanyStatusFilter = (props: Props) => (
  <StatePills {...props} states={companyStatuses} all={allCompanies} />
)
