/*
 * Gives the subject and sender of a mail in words that can be shown. The fallbacks use `||`, so an
 * empty string is replaced just as null is.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { IntakeMail } from './intakeData'

/** What a mail is called that says nothing of itself. */
export function useIntakeWords() {
  const { t } = useTranslation('crm')
  return {
    subject: ({ subject }: Pick<IntakeMail, 'subject'>) => subject || t('salesIntake.card.noSubject', '(no subject)'),
    sender: ({ from_name, from_address }: Pick<IntakeMail, 'from_name' | 'from_address'>) =>
      from_name || from_address || t('salesIntake.card.unknownSender', 'Unknown sender'),
  }
}
