import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { OnThePhone } from '~/modules/phones/services/calls/OnThePhone'
import { contactName } from '~/shared/customers/contact'
import { NewActivity } from '~/modules/growth/services/NewActivity'
import { ReachContact } from '~/modules/growth/services/ReachContact'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { Avatar } from '~/shared/ui/Avatar'
import { ContactDetails } from './ContactDetails'
import { ContactEmails } from './ContactEmails'
import { contactList } from '~/modules/growth/services/contactList'
import { contactQuery, contactsPageQuery } from './contactsData'
import { DeleteContacts } from './DeleteContacts'
import { useContactChanges } from './useContactChanges'

export function ContactScreen() {
  const { t } = useTranslation('crm')
  const { id = '' } = useParams()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const rights = useCrmRights()
  const { update } = useContactChanges()
  const [isDeleting, setDeleting] = useState(false)
  return (
    <RecordView
      query={useQuery(contactQuery(workspaceId, id))}
      failed={t('contacts.oneFailed', 'This contact could not be loaded')}
      missing={t('contacts.missing', 'This contact no longer exists, or you do not have access')}
      list={contactList}
    >
      {(contact) => (
        <RecordPage
          kind="contact"
          id={contact.id}
          title={contactName(contact)}
          mark={<Avatar name={contactName(contact)} url={contact.avatar_url} size={36} />}
          badge={<OnThePhone contactId={contact.id} />}
          list={contactList}
          readPage={(state) => queryClient.fetchQuery(contactsPageQuery(workspaceId, state))}
          actions={<ReachContact contact={contact} isMain />}
          menu={
            rights.canEdit
              ? [
                  {
                    label: t('common:delete', 'Delete'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () => (rights.canDeleteContacts ? setDeleting(true) : rights.explainContactDeletion()),
                  },
                ]
              : undefined
          }
          details={
            <>
              <ContactDetails
                key={contact.id}
                contact={contact}
                save={rights.canEdit ? (changes) => update.mutateAsync({ id: contact.id, ...changes }) : undefined}
              />
              <ContactEmails contactId={contact.id} />
            </>
          }
        >
          <NewActivity key={contact.id} contactId={contact.id} companyId={contact.company_id} />
          <RecordTimeline kind="contact" recordId={contact.id} />
          {isDeleting && (
            <DeleteContacts
              contacts={[contact]}
              onClose={() => setDeleting(false)}
              onDeleted={() => void navigate(contactList.href)}
            />
          )}
        </RecordPage>
      )}
    </RecordView>
  )
}
