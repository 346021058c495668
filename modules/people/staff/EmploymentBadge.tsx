import { StateBadge } from '~/shared/records/states'
import { employmentStatus, employmentStatuses } from './staff'

export const EmploymentBadge = ({ status }: { status: string | null }) => (
  <StateBadge states={employmentStatuses} state={employmentStatus(status)} stored={status} />
)
