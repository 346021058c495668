import { useQuery } from '@tanstack/react-query'
import { BookUser } from 'lucide-react'
import { Link } from 'react-router'
import { contactsAddress } from '~/modules/mail/services/contactsAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { PartProps } from '~/shared/nav/feature'

/** On the page of a customer: the way to them in the address book, for whoever has them there. */
export function InAddressBook({ recordId }: PartProps) {
  const { t } = useTranslation('comms')
  const { data: contacts } = useQuery(
    backendQuery(['mail-contacts', 'customer', recordId], () => {
      const own = backendClient.from('mail_contacts').select('id').eq('crm_contact_id', recordId)
      return own.order('created_at').limit(1)
    }),
  )
  const contact = contacts?.[0]
  if (!contact) return null
  return (
    <p className="border-t px-5 py-4 text-sm">
      <Link
        to={`${contactsAddress}?contact=${contact.id}`}
        className="touch-target relative inline-flex items-center gap-2 text-primary-text hover:underline"
      >
        <BookUser size={16} aria-hidden />
        {t('contacts.crm.inAddressBook', 'In your address book')}
      </Link>
    </p>
  )
}
