import { StateBadge } from '~/shared/records/states'
import { contactStatus, contactStatuses } from '~/modules/growth/services/contactList'

export const ContactStatusBadge = ({ status }: { status: string | null }) => (
  <StateBadge states={contactStatuses} state={contactStatus(status)} stored={status} />
)
