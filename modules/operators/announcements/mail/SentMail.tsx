import { MailFrame } from '~/modules/mail/services/MailFrame'
import { useLetter } from '~/packages/core/languages/useLetter'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { drawCampaignMail } from '~/packages/core/marketing/campaignMail'
import { languageOf } from '~/packages/core/marketing/designedMail'

/** A mail that has left, in a frame of its own. */
export function SentMail({ html }: { html: string }) {
  const { t } = useTranslation('admin')
  // Written anew once the texts of its language are here.
  useLetter(languageOf(html))
  const page = drawCampaignMail(html, null, { postalAddress: 'Zorvex', preferences: '#' })
  return <MailFrame title={t('campaigns.message', 'Message')} document={page} />
}
