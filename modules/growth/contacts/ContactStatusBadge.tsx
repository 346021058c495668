import { StateBadge } from '~/shared/records/states'
import { contactStatus, contactStatuses } from './contacts'

export const ContactStatusBadge = ({ status }: { status: string | null }) => (
  <StateBadge states={contactStatuses} state={contactStatus(status)} stored={status} />
)
