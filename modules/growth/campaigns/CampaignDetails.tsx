import { useQuery } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'
import { Link } from 'react-router'
import { contactAddress } from '~/modules/growth/services/contact'
import { addressOfMail } from '~/modules/mail/services/addressOfMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { SideCard } from '~/shared/records/SideCard'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { dayOf, shortDay } from '~/shared/ui/days'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { RecordLink } from '~/shared/ui/RecordLink'
import { writeMoment } from '~/shared/ui/times'
import { useNow } from '~/shared/ui/useNow'
import { useToday } from '~/shared/ui/useToday'
import { BenchmarkBadge } from './BenchmarkBadge'
import { campaignTitle, leftOutWords, shareOf, type LeftOut } from './campaigns'
import {
  answersQuery,
  draftPeopleQuery,
  forecastQuery,
  reachQuery,
  recipientsQuery,
  type Campaign,
} from './campaignsData'
import { useAudienceName } from './useAudienceName'
import { useMarketingRights } from '~/modules/growth/services/useMarketingRights'
import { useNumber } from '~/modules/growth/services/useNumber'

const asText = (text: string | null) => text

type Props = { campaign: Campaign }

/** At the side of a campaign: the number that matters, sender and recipients, then the forecast or the result. */
export function CampaignDetails({ campaign }: Props) {
  const { t, i18n } = useTranslation('marketing')
  const { number } = useNumber()
  const audienceName = useAudienceName()
  // The people of a scheduled one are looked up when its day has come.
  const isDraft = !campaign.has_recipients
  const reach = useQuery({ ...reachQuery(campaign.id), enabled: isDraft })
  const people = isDraft ? reach.data?.people : campaign.recipient_count
  return (
    <>
      <p className="mb-3 flex flex-wrap items-baseline gap-2">
        <strong className="heading text-2xl">
          {people === undefined
            ? '…'
            : t('peopleCount', {
                defaultValue_one: '1 person',
                defaultValue_other: '{{number}} people',
                count: people,
                number: number(people),
              })}
        </strong>
        <span className="text-sm text-muted-foreground">
          {isDraft
            ? t('getThis', {
                defaultValue_one: 'gets this mail',
                defaultValue_other: 'get this mail',
                count: people ?? 2,
              })
            : t('chosenForThis', 'chosen for this mail')}
        </span>
      </p>
      <PropertyList>
        <Property
          isKey
          label={t('from', 'From')}
          value={campaign.from_email || t('platformSender', 'An address of the platform')}
          show={asText}
        />
        <Property
          isKey
          label={t('subject', 'Subject')}
          value={campaign.subject && campaignTitle(campaign.subject)}
          show={asText}
        />
        <Property isKey label={t('to', 'To')} value={campaign.audience && audienceName(campaign)} show={asText} />
        {campaign.sent_at && (
          <Property label={t('sentAt', 'Sent')} value={writeMoment(campaign.sent_at, i18n.language)} show={asText} />
        )}
      </PropertyList>
      <div className="-mx-5 mt-5 -mb-5">
        {isDraft ? <Forecast campaign={campaign} /> : <Result campaign={campaign} />}
        {campaign.answer_count > 0 && <Answers id={campaign.id} />}
        {isDraft ? <DraftPeople id={campaign.id} total={reach.data?.total ?? 0} /> : <Recipients campaign={campaign} />}
      </div>
    </>
  )
}

function Figure({ value, label, children }: { value: string; label: string; children?: React.ReactNode }) {
  return (
    <div>
      <p className="heading text-xl">{value}</p>
      <p className="text-xs text-muted-foreground">{label}</p>
      {children}
    </div>
  )
}

function Forecast({ campaign }: Props) {
  const { t } = useTranslation('marketing')
  const { percent } = useNumber()
  const { data, isError } = useQuery(forecastQuery(useWorkspaceId(), campaign.id))
  if (isError) {
    return (
      <SideCard title={t('forecast', 'Forecast')}>
        <p className="mt-1 text-sm text-muted-foreground">
          {t('i18n.failedToPredictPerformance', 'Failed to predict performance')}
        </p>
      </SideCard>
    )
  }
  if (!data) return null
  return (
    <SideCard title={t('forecast', 'Forecast')}>
      {data.open_rate === null || data.click_rate === null ? (
        <p className="mt-1 text-sm text-muted-foreground">
          {t('noForecast', 'Once you have sent a campaign, the next ones have a forecast here.')}
        </p>
      ) : (
        <>
          <div className="mt-2 flex gap-10">
            <Figure value={percent(data.open_rate)} label={t('openIt', 'open it')} />
            <Figure value={percent(data.click_rate)} label={t('clickIt', 'click')} />
          </div>
          <p className="mt-2 text-xs text-muted-foreground">
            {t('forecastFrom', {
              defaultValue_one: 'From your one campaign so far',
              defaultValue_other: 'From your {{count}} campaigns so far',
              count: data.campaigns,
            })}
          </p>
        </>
      )}
    </SideCard>
  )
}

const day = 24 * 3600_000

type BesideProps = { value: number; usual: number | null | undefined; isFresh: boolean }

/** The average of one's own campaigns. A mail of today is still being read, so it is not judged yet. */
function Beside({ value, usual, isFresh }: BesideProps) {
  const { t } = useTranslation('marketing')
  const { percent } = useNumber()
  if (typeof usual !== 'number') return null
  if (!isFresh) return <BenchmarkBadge value={value} benchmark={usual} />
  return <p className="text-xs text-muted-foreground">{t('usual', 'usually {{share}}', { share: percent(usual) })}</p>
}

function Result({ campaign }: Props) {
  const { t } = useTranslation('marketing')
  const { percent, number } = useNumber()
  const { data: usual } = useQuery(forecastQuery(useWorkspaceId(), campaign.id))
  const { sent_count, open_count, click_count, bounce_count, unsubscribe_count, answer_count } = campaign
  const now = useNow()
  const isFresh = !campaign.sent_at || now.getTime() - Date.parse(campaign.sent_at) < day
  const opened = shareOf(open_count, sent_count)
  const clicked = shareOf(click_count, sent_count)
  if (opened === undefined || clicked === undefined) return null
  return (
    <SideCard title={t('result', 'Result')}>
      <div className="mt-2 grid grid-cols-2 gap-4">
        <Figure value={percent(opened)} label={t('openedIt', 'opened it')}>
          <Beside value={opened} usual={usual?.open_rate} isFresh={isFresh} />
        </Figure>
        <Figure value={percent(clicked)} label={t('clickedIt', 'clicked')}>
          <Beside value={clicked} usual={usual?.click_rate} isFresh={isFresh} />
        </Figure>
        <Figure value={number(bounce_count)} label={t('bouncedCount', 'bounced')} />
        <Figure value={number(unsubscribe_count)} label={t('unsubscribedCount', 'unsubscribed')} />
        {answer_count > 0 && (
          <a href="#answers" className="heading col-span-2 text-xl text-primary-text hover:underline">
            {t('answerCount', {
              defaultValue_one: '1 answer',
              defaultValue_other: '{{number}} answers',
              count: answer_count,
              number: number(answer_count),
            })}
          </a>
        )}
      </div>
    </SideCard>
  )
}

const few = 5
const many = 500

function DraftPeople({ id, total }: { id: string; total: number }) {
  const { t } = useTranslation('marketing')
  const [isWhole, setWhole] = useState(false)
  const { data: people = [] } = useQuery(draftPeopleQuery(id, isWhole ? many : few))
  if (total === 0) return null
  return (
    <SideCard title={t('recipients', 'Recipients')} count={total}>
      <ul className="mt-2 grid grid-cols-1 gap-3">
        {people.map(({ contact_id, full_name, email, company, left_out }) => (
          <PersonLine
            key={contact_id}
            contactId={contact_id}
            name={full_name || email || '—'}
            detail={company ?? email}
            note={
              left_out ? t(leftOutWords[left_out as LeftOut].key, leftOutWords[left_out as LeftOut].english) : undefined
            }
            isQuiet={Boolean(left_out)}
          />
        ))}
      </ul>
      {!isWhole && total > few && <ShowAll count={Math.min(total, many)} onClick={() => setWhole(true)} />}
    </SideCard>
  )
}

function Recipients({ campaign }: Props) {
  const { t, i18n } = useTranslation('marketing')
  const today = useToday()
  const [isWhole, setWhole] = useState(false)
  const { data: people = [] } = useQuery(recipientsQuery(campaign.id, isWhole ? many : few))
  const words: Record<string, string> = {
    waiting: t('recipient.waiting', 'Waiting'),
    left_out: t('leftOut.unsubscribed', 'Unsubscribed'),
    bounced: t('leftOut.bounced', 'Bounced'),
    failed: t('recipient.failed', 'Not delivered'),
  }
  return (
    <SideCard title={t('recipients', 'Recipients')} count={campaign.recipient_count}>
      <ul className="mt-2 grid grid-cols-1 gap-3">
        {people.map((one) => (
          <PersonLine
            key={one.id}
            contactId={one.contact_id}
            name={one.full_name || one.email}
            detail={one.unsubscribe_reason ? `“${one.unsubscribe_reason}”` : one.email}
            isQuiet={one.status === 'left_out'}
            note={
              one.unsubscribed_at
                ? t('leftOn', 'Unsubscribed {{day}}', {
                    day: shortDay(dayOf(new Date(one.unsubscribed_at)), i18n.language, today),
                  })
                : one.clicked_at
                  ? t('clicked', 'Clicked')
                  : one.opened_at
                    ? t('opened', 'Opened')
                    : words[one.status]
            }
          />
        ))}
      </ul>
      {!isWhole && campaign.recipient_count > few && (
        <ShowAll count={Math.min(campaign.recipient_count, many)} onClick={() => setWhole(true)} />
      )}
    </SideCard>
  )
}

/** Who wrote back, each with the way to their mail. */
function Answers({ id }: { id: string }) {
  const { t } = useTranslation('marketing')
  const { data: people = [] } = useQuery(answersQuery(id))
  return (
    <div id="answers">
      <SideCard title={t('answers', 'Answers')} count={people.length}>
        <ul className="mt-2 grid grid-cols-1 gap-3">
          {people.map(({ id: key, contact_id, full_name, email, answer }) => (
            <PersonLine
              key={key}
              contactId={contact_id}
              name={full_name || email}
              detail={answer?.body_preview || email}
              isQuiet={false}
              note={
                answer && (
                  <Link to={addressOfMail(answer.mailbox_id, answer.id)} className="text-primary-text hover:underline">
                    {t('openAnswer', 'Open answer')}
                  </Link>
                )
              }
            />
          ))}
        </ul>
      </SideCard>
    </div>
  )
}

function ShowAll({ count, onClick }: { count: number; onClick: () => void }) {
  const { t } = useTranslation('marketing')
  return (
    <div className="mt-2">
      <Button variant="link" size="sm" onClick={onClick}>
        {t('showAll', 'Show all {{count}}', { count })}
      </Button>
    </div>
  )
}

type LineProps = { contactId: string | null; name: string; detail: string; note?: ReactNode; isQuiet: boolean }

function PersonLine({ contactId, name, detail, note, isQuiet }: LineProps) {
  const { canSeeContacts } = useMarketingRights()
  return (
    <li className="flex items-center gap-2.5 text-sm">
      <span className={classes('flex min-w-0 flex-1 items-center gap-2.5', isQuiet && 'text-muted-foreground')}>
        <span className={classes('shrink-0', isQuiet && 'opacity-60')} aria-hidden>
          <Avatar name={name} size={28} />
        </span>
        <span className="min-w-0">
          <span className="block truncate font-medium">
            {contactId && canSeeContacts ? (
              <RecordLink name={name} href={contactAddress(contactId)} hasMark={false} />
            ) : (
              name
            )}
          </span>
          <span className="block truncate text-xs text-muted-foreground">{detail}</span>
        </span>
      </span>
      {note && <span className="shrink-0 text-xs text-muted-foreground">{note}</span>}
    </li>
  )
}
