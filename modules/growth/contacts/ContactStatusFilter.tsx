import { StatePills } from '~/shared/records/states'
import {
  allContacts,
  contactStatuses,
  type ContactStatus,
  type ContactStatusCounts,
} from '~/modules/growth/services/contactList'

type Props = {
  value: 'all' | ContactStatus
  onChange: (value: 'all' | ContactStatus) => void
  counts: Partial<ContactStatusCounts> | undefined
}

export const ContactStatusFilter = (props: Props) => (
  <StatePills {...props} states={contactStatuses} all={allContacts} />
)
