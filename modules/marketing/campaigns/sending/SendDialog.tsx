/*
 * Shows who a campaign will reach and what is still wrong with it, then starts it now or at a
 * chosen time. The count of recipients is asked for on opening, while the leftovers are found in
 * the HTML of the campaign. Together they decide whether there is a button to send and whether it
 * can be pressed. Time and speed stay in this dialog until the start hands them over, and a
 * successful start closes it.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronRight } from 'lucide-react'
import { useMemo, useState } from 'react'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { zoneName } from '~/packages/core/calendar/zoneName'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { TimeField } from '~/shared/ui/TimeField'
import { useNow } from '~/shared/ui/useNow'
import { useToday } from '~/shared/ui/useToday'
import { campaignTitle, instantOf } from '~/modules/marketing/campaigns/campaigns'
import { reachQuery, type Campaign, type Reach } from '~/modules/marketing/campaigns/campaignsData'
import { UnknownFields } from '~/modules/marketing/campaigns/composer/UnknownFields'
import { useAudienceName } from '~/modules/marketing/campaigns/useAudienceName'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { samplesIn } from '~/shared/builder/samplesLeft'
import { LeftOutRows } from './LeftOutRows'
import { SamplesLeft } from './SamplesLeft'
import { SpeedFields, type Speed } from './SpeedFields'
import { useStart } from './useStart'

type Props = { campaign: Campaign; onClose: () => void }

/** The last look before a mail goes to many: how many, who does not get it and why, and when. */
export function SendDialog({ campaign, onClose }: Props) {
  const { t, i18n } = useTranslation('marketing')
  // Treated as stale at once, so a count from an earlier visit is asked for again on opening and
  // not simply trusted.
  const reach = useQuery({ ...reachQuery(campaign.id), staleTime: 0 })
  const { start, isStarting } = useStart(campaign)
  const [when, setWhen] = useState<'now' | 'later'>('now')
  const [day, setDay] = useState<string | null>(null)
  const [time, setTime] = useState<string | null>(null)
  const [isTried, setTried] = useState(false)
  // Whether the part with the speed fields is unfolded. It has no say in what is sent.
  const [isFast, setFast] = useState(false)
  // Begins with the settings of the campaign and is sent with each start, so a person who never
  // unfolds the fields sends those settings unchanged.
  const [speed, setSpeed] = useState<Speed>(() => {
    const { batch_size, send_rate_per_sec, personalization_enabled, ai_translate } = campaign
    return { batch_size, send_rate_per_sec, personalization_enabled, ai_translate }
  })
  // Stays undefined for "now", even if a day and time were picked before. Switching back to
  // "later" finds them again, as they are kept apart.
  const at = when === 'later' ? instantOf(day, time) : undefined
  const { data: hasProvider } = useQuery(aiProviderQuery)
  const now = useNow()
  const today = useToday()
  // Worked out on each render, so a time that was still ahead when chosen can become past while
  // the dialog is open. No time at all is not past.
  const isPast = at !== undefined && new Date(at) < now
  // Is 0 while counting and after a failed count, which keeps the button to send away until a
  // number is known.
  const people = reach.data?.people ?? 0
  const left = useMemo(() => samplesIn(campaign.html_content ?? ''), [campaign.html_content])
  // One sample link is enough to block sending. Leftovers of other kinds are listed but do not
  // block.
  const isLost = left.some(({ kind }) => kind === 'link')
  // A subject made of blanks counts as missing.
  const lacks = !campaign.subject?.trim() || !campaign.html_content

  // From the first press on, the empty day and time fields show their problems. Before that they
  // stay quiet, except that a past time is told at once.
  async function send() {
    setTried(true)
    // Stops when the moment is incomplete or has passed. For "now" neither matters.
    if (when === 'later' && (!at || isPast)) return
    // With "now" scheduled_at is undefined. The dialog closes only if start answers with something
    // truthy, otherwise it stays open with its choices.
    if (await start({ ...speed, scheduled_at: at })) onClose()
  }
  // Written in the language of the interface and the time zone of the browser, the zone that is
  // named below the time field.
  const moment =
    at &&
    new Date(at).toLocaleString(i18n.language, {
      weekday: 'short',
      month: 'short',
      day: 'numeric',
      hour: 'numeric',
      minute: '2-digit',
    })
  // Says what a press will do: the moment if there is one, "Schedule" while "later" lacks its day
  // or time, and otherwise the number of people.
  const label = moment
    ? t('sendOn', 'Send on {{moment}}', { moment })
    : when === 'later'
      ? t('schedule', 'Schedule')
      : t('sendTo', {
          defaultValue_one: 'Send to 1 person',
          defaultValue_other: 'Send to {{count}} people',
          count: people,
        })

  // Without people, subject or content there is no button to send at all. With a sample link left
  // it is there but disabled, and a line below the findings tells why. The choice of time is
  // hidden in these cases as well.
  return (
    <Dialog
      title={t('sendTitle', 'Send “{{name}}”', { name: campaignTitle(campaign.name) })}
      onClose={onClose}
      action={
        people > 0 && !lacks ? { label, onClick: () => void send(), loading: isStarting, disabled: isLost } : undefined
      }
      footer={
        people > 0 && (
          <button
            type="button"
            aria-expanded={isFast}
            onClick={() => setFast(!isFast)}
            className="flex h-8 items-center gap-1.5 rounded-sm text-sm text-muted-foreground hover:text-foreground"
          >
            <ChevronRight size={14} aria-hidden className={classes('transition-transform', isFast && 'fold-open')} />
            {hasProvider ? t('speedAndLanguage', 'Speed and language') : t('speed', 'Speed and names')}
          </button>
        )
      }
    >
      {/* No button is pressed by mistake. */}
      <div data-first-focus tabIndex={-1} className="outline-none">
        <QueryView query={reach} size="panel" errorTitle={t('reachFailed', 'The recipients could not be counted')}>
          {(found) => <Counted campaign={campaign} reach={found} lacks={lacks} />}
        </QueryView>
        <SamplesLeft campaign={campaign} left={left} />
        {isLost && (
          <p className="mt-1 text-sm">
            {t('samples.closed', 'You can send it once its links lead to your own pages.')}
          </p>
        )}
        <UnknownFields subject={campaign.subject ?? ''} html={campaign.html_content ?? ''} />
        {people > 0 && !lacks && !isLost && (
          <div className="mt-4 grid gap-3 border-t pt-4">
            <RadioGroup
              label={t('when', 'When')}
              options={[
                { value: 'now', label: t('now', 'Now') },
                { value: 'later', label: t('later', 'Later') },
              ]}
              value={when}
              onChange={setWhen}
            />
            {when === 'later' && (
              <div className="grid grid-cols-2 gap-3 ps-6">
                <DatePicker
                  label={t('day', 'Day')}
                  min={today}
                  value={day}
                  onChange={setDay}
                  problem={isTried && !day ? t('dayMissing', 'Choose a day') : undefined}
                />
                <TimeField
                  label={t('time', 'Time')}
                  value={time}
                  onChange={setTime}
                  help={zoneName(browserZone())}
                  problem={
                    isTried && !time
                      ? t('timeMissing', 'Choose a time')
                      : isPast
                        ? t('timePast', 'This time has passed')
                        : undefined
                  }
                />
              </div>
            )}
            {isFast && <SpeedFields value={speed} onChange={setSpeed} />}
          </div>
        )}
      </div>
    </Dialog>
  )
}

/**
 * Tells one of three things in this order: the mail is unfinished, nobody was chosen, or how many
 * will get it.
 */
function Counted({ campaign, reach, lacks }: { campaign: Campaign; reach: Reach; lacks: boolean }) {
  const { t } = useTranslation('marketing')
  const { number } = useNumber()
  const audienceName = useAudienceName()
  if (lacks) return <p className="text-sm">{t('mailMissing', 'Write a subject and a message first.')}</p>
  // The total counts all who were chosen, before anyone is left out. At 0 the advice depends on
  // the audience: a list or segment is named as empty, and otherwise people must be chosen first.
  if (reach.total === 0) {
    return (
      <p className="text-sm">
        {campaign.audience === 'list' || campaign.audience === 'segment'
          ? t('nobodyInside', 'Nobody is in {{name}} yet. Add people there first, or choose others.', {
              name: audienceName(campaign),
            })
          : t('nobodyChosen', 'Choose who gets this email first.')}
      </p>
    )
  }
  // With 95 of 120 it says "95 people" and adds the 120 beside it. If all are reached, the total
  // would repeat the number and is left out. If none is, the heading says so and the reasons
  // follow in the rows below.
  return (
    <>
      <p className="flex flex-wrap items-baseline gap-x-2">
        <strong className="heading text-2xl">
          {reach.people === 0
            ? t('nobody', 'Nobody can get this email')
            : t('peopleCount', {
                defaultValue_one: '1 person',
                defaultValue_other: '{{number}} people',
                count: reach.people,
                number: number(reach.people),
              })}
        </strong>
        {reach.people < reach.total && reach.people > 0 && (
          <span className="text-sm text-muted-foreground">
            {campaign.audience === 'list' || campaign.audience === 'segment'
              ? t('ofIn', '{{total}} are in {{name}}', { total: number(reach.total), name: audienceName(campaign) })
              : t('of', '{{total}} in all', { total: number(reach.total) })}
          </span>
        )}
      </p>
      {reach.unanswered > 0 && (
        <p className="mt-1 text-sm text-muted-foreground">
          {t('unanswered', {
            defaultValue_one: '1 of them never answered whether they want email.',
            defaultValue_other: '{{number}} of them never answered whether they want email.',
            count: reach.unanswered,
            number: number(reach.unanswered),
          })}
        </p>
      )}
      <LeftOutRows reach={reach} />
    </>
  )
}
