import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'
import { writeMoment } from '~/shared/ui/times'
import { isRunning } from '~/modules/marketing/campaigns/campaigns'
import type { Campaign } from '~/modules/marketing/campaigns/campaignsData'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { useCampaignSendProgress } from './useCampaignSendProgress'

/** Below the title, until the last mail has left. */
export function SendProgress({ campaign }: { campaign: Campaign }) {
  const { t, i18n } = useTranslation('marketing')
  const { number } = useNumber()
  const { data: progress } = useCampaignSendProgress(campaign.id)
  if (campaign.status === 'scheduled' && campaign.scheduled_at) {
    const moment = writeMoment(campaign.scheduled_at, i18n.language)
    return <p className="pb-4 text-sm text-muted-foreground">{t('leavesOn', 'Leaves on {{moment}}', { moment })}</p>
  }
  if (!progress) return null
  const { sent, left_out, total, rests_until } = progress
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 pb-4 text-sm text-muted-foreground">
      <Progress label={t('status.sending', 'Sending')} value={total > 0 ? (sent + left_out) / total : 0} />
      <span className="tnum whitespace-nowrap">
        {t('sentOf', '{{sent}} of {{total}} sent', { sent: number(sent), total: number(total) })}
      </span>
      {rests_until && isRunning(campaign.status) && (
        <span>
          {t('restsUntil', 'Today’s emails are used up. It goes on {{moment}}.', {
            moment: writeMoment(rests_until, i18n.language),
          })}
        </span>
      )}
    </div>
  )
}
