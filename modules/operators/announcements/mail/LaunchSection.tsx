import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { FormSection } from '~/shared/ui/FormSection'
import { Progress } from '~/shared/ui/Progress'
import { TimeField } from '~/shared/ui/TimeField'
import { writeMoment } from '~/shared/ui/times'
import { nextDayAt } from '~/modules/operators/announcements/announcementForm'
import { canContinue, type PlatformCampaign } from './platformCampaigns'
import { usePlatformCampaignActions } from './usePlatformCampaigns'

type Props = {
  campaign: PlatformCampaign
  store: () => Promise<PlatformCampaign | undefined>
  onLaunched: (campaign: PlatformCampaign) => void
}

/** Starts a campaign now or at a time, shows how far it is, and what became of it. */
export function LaunchSection({ campaign, store, onLaunched }: Props) {
  const { t, i18n } = useTranslation('admin')
  const actions = usePlatformCampaignActions()
  const { queued = campaign.queued_count, launch, pause } = actions
  const { status, recipient_count: total, scheduled_at } = campaign
  const write = (number: number) => number.toLocaleString(i18n.language)
  const isQueueing = launch.isPending || (canContinue(campaign) && !campaign.is_queued)
  if (status === 'draft' && !launch.isPending) {
    const begin = (saved: PlatformCampaign, scheduledAt?: string) =>
      launch
        .mutateAsync({ campaign: saved, scheduledAt })
        .catch(() => undefined)
        .then(() => onLaunched(saved))
    return <LaunchForm store={store} onLaunch={begin} onStored={onLaunched} />
  }
  return (
    <FormSection columns={1} title={t('campaigns.launch', 'Launch')}>
      {scheduled_at && status === 'scheduled' && (
        <p className="text-sm">
          {t('campaigns.leavesAt', 'Leaves {{moment}}', { moment: writeMoment(scheduled_at, i18n.language) })}
        </p>
      )}
      {isQueueing && (
        <div className="grid gap-2">
          <p className="tnum text-sm">
            {total > 0
              ? t('campaigns.queuedOf', '{{queued}} of {{total}} queued', {
                  queued: write(queued),
                  total: write(total),
                })
              : t('campaigns.queuedSoFar', '{{queued}} queued', { queued: write(queued) })}
          </p>
          <Progress
            label={t('campaigns.queueing', 'People are being queued')}
            value={total ? queued / total : undefined}
          />
        </div>
      )}
      <div className="flex gap-2">
        {canContinue(campaign) && (
          <Button variant="primary" loading={launch.isPending} onClick={() => launch.mutate({ campaign })}>
            {t('campaigns.continue', 'Continue')}
          </Button>
        )}
        {['queued', 'scheduled', 'sending'].includes(status ?? '') && (
          <Button loading={pause.isPending} onClick={() => pause.mutate(campaign.id)}>
            {t('campaigns.pause', 'Pause')}
          </Button>
        )}
      </div>
      <div className="-mx-4 md:-mx-6">
        <FigureStrip
          figures={[
            { label: t('campaigns.sent', 'Sent'), value: write(campaign.sent_count) },
            { label: t('campaigns.opened', 'Opened'), value: write(campaign.open_count) },
            { label: t('campaigns.clicked', 'Clicked'), value: write(campaign.click_count) },
            { label: t('campaigns.returned', 'Returned'), value: write(campaign.bounce_count) },
            { label: t('campaigns.unsubscribed', 'Unsubscribed'), value: write(campaign.unsubscribe_count) },
          ]}
        />
      </div>
    </FormSection>
  )
}

type FormProps = {
  store: Props['store']
  onLaunch: (campaign: PlatformCampaign, scheduledAt?: string) => Promise<unknown>
  /** It is not to leave yet, but has its own place by now. */
  onStored: (campaign: PlatformCampaign) => void
}

function LaunchForm({ store, onLaunch, onStored }: FormProps) {
  const { t, i18n } = useTranslation('admin')
  const [day, setDay] = useState<string | null>(null)
  const [time, setTime] = useState<string | null>(null)
  const scheduledAt = day ? new Date(`${day}T${time ?? '09:00'}`).toISOString() : undefined
  const begin = async () => {
    const campaign = await store()
    if (!campaign) return
    const isMeant = await askToConfirm({
      title: t('campaigns.launchAsk', 'Send “{{subject}}” to many people?', { subject: campaign.subject }),
      text: scheduledAt
        ? t('campaigns.leavesAt', 'Leaves {{moment}}', { moment: writeMoment(scheduledAt, i18n.language) })
        : t('campaigns.leavesNow', 'It leaves as soon as everybody is queued. You can pause it.'),
      action: t('campaigns.launch', 'Launch'),
      danger: false,
    })
    if (isMeant) await onLaunch(campaign, scheduledAt)
    else onStored(campaign)
  }
  return (
    <FormSection title={t('campaigns.launch', 'Launch')}>
      <DatePicker
        label={t('campaigns.day', 'Day')}
        placeholder={t('announcements.atOnce', 'At once')}
        value={day}
        onChange={setDay}
      />
      <TimeField
        label={t('campaigns.time', 'Time')}
        value={time}
        onChange={(next) => {
          setTime(next)
          if (next && !day) setDay(nextDayAt(next))
        }}
      />
      <div>
        <Button variant="primary" onClick={begin} loading={false}>
          {t('campaigns.launch', 'Launch')}
        </Button>
      </div>
    </FormSection>
  )
}
