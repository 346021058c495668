/*
 * Launches a campaign, at once or at a chosen time, once the user has confirmed it. The form
 * stores the campaign first, then asks, and then either launches that stored version or only
 * reports it as stored. While the launch is pending, the form gives way to the queueing progress,
 * which takes its count from the same `actions` object. That object has to come from the caller,
 * since its state belongs to one call of the hook.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { FormSection } from '~/shared/ui/FormSection'
import { TimeField } from '~/shared/ui/TimeField'
import { writeMoment } from '~/shared/ui/times'
import { nextDayAt } from '~/modules/operators/announcements/announcementForm'
import type { PlatformCampaign } from './platformCampaigns'
import { Queueing } from './SentCampaign'
import type { usePlatformCampaignActions } from './usePlatformCampaigns'

type Props = {
  campaign: PlatformCampaign
  actions: ReturnType<typeof usePlatformCampaignActions>
  store: () => Promise<PlatformCampaign | undefined>
  onLaunched: (campaign: PlatformCampaign) => void
}

/** Starts a campaign now or at a time. */
export function LaunchSection({ campaign, actions: { launch, queued = 0 }, store, onLaunched }: Props) {
  const { t } = useTranslation('admin')
  if (launch.isPending)
    return (
      <FormSection columns={1} title={t('campaigns.launch', 'Launch')}>
        <Queueing campaign={campaign} queued={queued} />
      </FormSection>
    )
  // A rejected launch is swallowed here, so `onLaunched` follows a failed launch as well as a good
  // one: the campaign is stored either way.
  const begin = (saved: PlatformCampaign, scheduledAt?: string) =>
    launch
      .mutateAsync({ campaign: saved, scheduledAt })
      .catch(() => undefined)
      .then(() => onLaunched(saved))
  return <LaunchForm store={store} onLaunch={begin} onStored={onLaunched} />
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
  // Without a zone the text is read as local time, and `toISOString` turns it into UTC. A day with
  // no time means 09:00 local, which is 07:00Z where clocks are two hours ahead of UTC. No day
  // gives undefined, which means at once.
  const scheduledAt = day ? new Date(`${day}T${time ?? '09:00'}`).toISOString() : undefined
  const begin = async () => {
    const campaign = await store()
    if (!campaign) return
    const isMeant = await askToConfirm({
      title: t('campaigns.launchAsk', 'Send “{{subject}}” to many people?', { subject: campaign.subject }),
      text: scheduledAt
        ? t('campaigns.leavesAt', 'It goes out {{moment}}', { moment: writeMoment(scheduledAt, i18n.language) })
        : t('campaigns.leavesNow', 'It goes out as soon as all recipients are queued. You can pause it.'),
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
          // A time alone would leave `scheduledAt` undefined and so send at once; the first time
          // picked therefore brings a day with it. A day already chosen stays.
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
