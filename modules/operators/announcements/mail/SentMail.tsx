import { MailFrame } from '~/modules/mail/services/MailFrame'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { drawCampaignMail } from '~/packages/core/marketing/campaignMail'

/** A mail that has left, in a frame of its own. */
export function SentMail({ html }: { html: string }) {
  const { t } = useTranslation('admin')
  const page = drawCampaignMail(html, null, { postalAddress: 'Zorvex', preferences: '#' })
  return <MailFrame title={t('campaigns.message', 'Message')} document={page} />
}
