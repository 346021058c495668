import { Mail, Phone } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { callLink, mailLink } from '~/shared/ui/contactLinks'
import { IconLink } from '~/shared/ui/IconLink'
import { contactName, type Contact } from './contact'

type Props = {
  contact: Pick<Contact, 'first_name' | 'last_name' | 'email' | 'phone' | 'mobile'>
  size?: 'sm' | 'md'
}

/** Writes to a contact or calls them with one tap. */
export function ReachContact({ contact, size }: Props) {
  const { t } = useTranslation('crm')
  const name = contactName(contact)
  const phone = contact.phone || contact.mobile
  return (
    <>
      {contact.email && (
        <IconLink
          icon={Mail}
          size={size}
          label={t('mailTo', 'Write to {{name}}', { name })}
          href={mailLink(contact.email)}
        />
      )}
      {phone && (
        <IconLink icon={Phone} size={size} label={t('call', 'Call {{name}}', { name })} href={callLink(phone)} />
      )}
    </>
  )
}
