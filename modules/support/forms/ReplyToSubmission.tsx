/*
 * Offers a button that opens a mail to the sender of a form submission, filled in with address,
 * name, contact and subject.
 */
import { useQuery } from '@tanstack/react-query'
import { Reply } from 'lucide-react'
import { writeMail } from '~/shared/mail/writeMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartProps } from '~/shared/nav/feature'
import { Button } from '~/shared/ui/Button'
import { submissionQuery } from './submissionsData'

/** Beside what somebody sent by a form: the way to answer them. */
export function ReplyToSubmission({ recordId, isLarge }: PartProps & { isLarge?: boolean }) {
  const { t } = useTranslation('forms')
  const { data: sent } = useQuery(submissionQuery(recordId))
  // Nothing is shown while the submission loads, or when it came without an email address.
  if (!sent?.sender_email) return null
  const { sender_email: to, sender_name, contact, form } = sent
  // A form named Enquiry gives "Re: Enquiry"; without a form the subject is left open.
  const subject = form ? `Re: ${form.name}` : undefined
  return (
    <Button
      size={isLarge ? 'md' : 'sm'}
      icon={Reply}
      onClick={() => writeMail({ to, subject, name: sender_name ?? undefined, contactId: contact?.id })}
    >
      {t('reply', 'Reply')}
    </Button>
  )
}
