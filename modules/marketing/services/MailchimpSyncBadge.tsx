import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tooltip } from '~/shared/ui/Tooltip'
import { writeMoment } from '~/shared/ui/times'

type Props = { mailchimpCampaignId: string | null | undefined; mailchimpSyncedAt?: string | null }

/** Marks a campaign that was handed to Mailchimp, with when and as which. */
export function MailchimpSyncBadge({ mailchimpCampaignId, mailchimpSyncedAt }: Props) {
  const { t, i18n } = useTranslation('crm')
  if (!mailchimpCampaignId) return null
  const synced = t('i18n.syncedToMailchimp', 'Synced to Mailchimp')
  const time = mailchimpSyncedAt && writeMoment(mailchimpSyncedAt, i18n.language)
  const words = [synced, time, `ID: ${mailchimpCampaignId}`].filter(Boolean).join(' · ')
  return (
    <Tooltip text={words}>
      <button type="button" aria-label={words} className="h-4.5 rounded-xs border px-1 text-2xs font-medium">
        MC
      </button>
    </Tooltip>
  )
}
