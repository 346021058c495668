import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { contactName, type Contact } from '~/shared/customers/contact'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { contactTiesQuery } from './contactsData'
import { useContactChanges } from './useContactChanges'

type Props = {
  contacts: Pick<Contact, 'id' | 'first_name' | 'last_name' | 'email' | 'phone'>[]
  onClose: () => void
  onDeleted?: () => void
}

/** Asks before contacts are deleted for good, and says what goes with them and what stays. */
export function DeleteContacts({ contacts, onClose, onDeleted }: Props) {
  const { t, i18n } = useTranslation('crm')
  const { remove } = useContactChanges()
  const ids = contacts.map((contact) => contact.id)
  const emails = contacts.flatMap(({ email }) => (email ? [email] : []))
  const { data: ties } = useQuery(contactTiesQuery(ids, emails))
  const count = contacts.length
  const first = contacts[0]
  const sentences = [
    t('contacts.final', 'This cannot be undone.'),
    ties?.activities &&
      t('contacts.activitiesGo', {
        count: ties.activities,
        defaultValue_one: '1 call, email or note is deleted too.',
        defaultValue_other: '{{count}} calls, emails and notes are deleted too.',
      }),
    ties?.tasks && t('contacts.tasksGo', 'Tasks about nobody else are deleted, too.'),
    ties?.deals &&
      t('contacts.dealsStay', {
        count: ties.deals,
        defaultValue_one: '1 deal stays, without this contact.',
        defaultValue_other: '{{count}} deals stay, without this contact.',
      }),
    t('contacts.bookingsForget', 'Earlier bookings stay without a name.'),
    t('contacts.papersStay', 'Upcoming bookings, invoices and signed documents stay as they are.'),
    ties?.talks && t('contacts.talksStay', 'Recorded talks stay in the meeting notes.'),
    ties?.companies.length &&
      t('contacts.companiesStay', 'Still there as a company: {{names}}.', {
        names: new Intl.ListFormat(i18n.language).format(ties.companies),
      }),
  ]
  return (
    <ConfirmDialog
      title={
        count === 1 && first
          ? t('contacts.deleteOne', 'Delete {{name}}?', { name: contactName(first) })
          : t('contacts.deleteMany', 'Delete {{count}} contacts?', { count })
      }
      text={sentences.filter(Boolean).join(' ')}
      action={t('common:delete', 'Delete')}
      onConfirm={() => {
        remove.mutate(ids)
        onClose()
        onDeleted?.()
      }}
      onClose={onClose}
    />
  )
}
