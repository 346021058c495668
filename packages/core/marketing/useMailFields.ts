import { useTranslation } from '~/packages/core/languages/useTranslation'

type MailField = { field: string; label: string }

/** What people can put into a mail: words of its reader, and of the colleague who sends it. A subject has no room for links. */
export function useMailFields(isSubject = false): { ofReader: MailField[]; ofSender: MailField[] } {
  const { t } = useTranslation('marketing')
  return {
    ofReader: [
      { field: 'contact.first_name', label: t('fields.firstName', 'First name') },
      { field: 'contact.full_name', label: t('fields.fullName', 'Full name') },
      { field: 'contact.email', label: t('fields.email', 'Email') },
    ],
    ofSender: [
      { field: 'sender.name', label: t('fields.fullName', 'Full name') },
      { field: 'sender.job_title', label: t('fields.jobTitle', 'Job title') },
      ...(isSubject
        ? []
        : [
            { field: 'sender.phone_link', label: t('fields.phone', 'Phone') },
            { field: 'sender.meeting_link_button', label: t('fields.meetingButton', 'Button to book a meeting') },
            { field: 'sender.linkedin_button', label: 'LinkedIn' },
            { field: 'sender.rich_signature', label: t('fields.signature', 'Signature') },
          ]),
    ],
  }
}
