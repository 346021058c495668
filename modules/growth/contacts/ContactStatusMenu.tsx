import { contactName } from '~/shared/customers/contact'
import { contactStatus, contactStatuses } from '~/modules/growth/services/contactList'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { StateMenu } from '~/shared/records/StateMenu'
import { ContactStatusBadge } from './ContactStatusBadge'
import type { ListedContact } from './contactsData'
import { useContactChanges } from './useContactChanges'

/** In the list: a menu for those who may edit. */
export function ContactStatusMenu({ contact }: { contact: ListedContact }) {
  const { canEdit } = useCrmRights()
  const { update } = useContactChanges()
  const { id, lead_status } = contact
  if (!canEdit) return <ContactStatusBadge status={lead_status} />
  return (
    <StateMenu
      states={contactStatuses}
      state={contactStatus(lead_status)}
      stored={lead_status}
      name={contactName(contact)}
      onChoose={(status) => void update.mutateAsync({ id, lead_status: status }).catch(() => undefined)}
    />
  )
}
