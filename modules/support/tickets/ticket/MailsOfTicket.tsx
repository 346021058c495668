import { addressOfMail } from '~/shared/mail/addressOfMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Property } from '~/shared/ui/Property'
import { TextLink } from '~/shared/ui/TextLink'
import type { TicketDetail } from './ticketDetail'

/** Back to the conversations that go on in a ticket, for whoever reads their mailbox. */
export function MailsOfTicket({ mails }: { mails: TicketDetail['mails'] }) {
  const { t } = useTranslation('support')
  const found = mails.flatMap(({ message }) => message ?? [])
  const readable = [...new Map(found.map((message) => [message.thread_id ?? message.id, message])).values()]
  if (readable.length === 0) return null
  return (
    <Property
      label={t('mail.mails', 'In Mail')}
      value={readable}
      show={(all) => (
        <span className="grid pointer-coarse:gap-5">
          {all.map(({ id, mailbox_id, subject }) => (
            <TextLink isCut key={id} to={addressOfMail(mailbox_id, id)}>
              {subject || t('inbox.noSubject', 'No subject')}
            </TextLink>
          ))}
        </span>
      )}
    />
  )
}
