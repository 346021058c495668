import { useTranslation } from '~/packages/core/languages/useTranslation'
import { contactName, type Contact } from '~/shared/customers/contact'
import { contactQueries } from '~/shared/customers/contactQueries'
import { pickedCompanyId } from '~/shared/customers/pickedCompany'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import type { Option } from '~/shared/ui/options'
import { eraseContacts } from './contactsData'

/** A company that is not there yet is made along. */
type NewContact = Partial<Contact> & { company: Option | null }

/** Making, changing and deleting contacts. */
export function useContactChanges() {
  const { t } = useTranslation('crm')
  return useRecordChanges<Contact, NewContact>({
    kind: 'contact',
    table: 'hub_contacts',
    lists: contactQueries,
    nameOf: contactName,
    erase: eraseContacts,
    begin: async ({ company, ...contact }, caller) => {
      const company_id = await pickedCompanyId(company, caller)
      return { first_name: '', lead_status: 'new', tags: [], ...contact, company_id }
    },
    words: {
      notCreated: t('contacts.notCreated', 'The contact could not be created'),
      deleted: (count) =>
        t('contacts.deleted', {
          defaultValue_one: 'Contact deleted',
          defaultValue_other: '{{count}} contacts deleted',
          count,
        }),
    },
  })
}
