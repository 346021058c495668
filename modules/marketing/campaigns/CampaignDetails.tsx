import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { SideCard } from '~/shared/records/SideCard'
import { MarkedText } from '~/shared/ui/MarkedText'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { QueryView } from '~/shared/ui/QueryView'
import { writeMoment } from '~/shared/ui/times'
import { campaignTitle, leftOutWords, type LeftOut } from './campaigns'
import { draftPeopleQuery, forecastQuery, reachQuery, type Campaign } from './campaignsData'
import { PersonLine } from './PersonLine'
import { ShowAll } from './ShowAll'
import { useAudienceName } from './useAudienceName'

const asText = (text: string | null) => text

type Props = { campaign: Campaign }

/** At the side of a campaign: the number that matters, sender and recipients, and for a draft its forecast. */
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
      <p className="mb-3 text-sm text-muted-foreground">
        <MarkedText
          text={
            isDraft
              ? t('getThis', {
                  defaultValue_one: '<b>{{number}} person</b> gets this email',
                  defaultValue_other: '<b>{{number}} people</b> get this email',
                  count: people ?? 2,
                  number: people === undefined ? '…' : number(people),
                })
              : t('chosenForThis', {
                  defaultValue_one: '<b>{{number}} person</b> was chosen for this email',
                  defaultValue_other: '<b>{{number}} people</b> were chosen for this email',
                  count: people ?? 2,
                  number: people === undefined ? '…' : number(people),
                })
          }
          marks={{ b: <strong className="heading text-2xl text-foreground" /> }}
        />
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
      {isDraft && (
        <div className="-mx-5 mt-5 -mb-5">
          <Forecast campaign={campaign} />
          <QueryView
            query={reach}
            size="panel"
            skeleton={<></>}
            errorTitle={t('recipientsFailed', 'The recipients could not be loaded')}
          >
            {({ total }) => total > 0 && <DraftPeople id={campaign.id} total={total} />}
          </QueryView>
        </div>
      )}
    </>
  )
}

const Figure = ({ value, label }: { value: string; label: string }) => (
  <div>
    <p className="heading text-xl">{value}</p>
    <p className="text-xs text-muted-foreground">{label}</p>
  </div>
)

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
            <Figure value={percent(data.open_rate)} label={t('opened', 'Opened')} />
            <Figure value={percent(data.click_rate)} label={t('clicked', 'Clicked')} />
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

const few = 5
const many = 500

function DraftPeople({ id, total }: { id: string; total: number }) {
  const { t } = useTranslation('marketing')
  const [isWhole, setWhole] = useState(false)
  const query = useQuery(draftPeopleQuery(id, isWhole ? many : few))
  return (
    <SideCard title={t('recipients', 'Recipients')} count={total}>
      <QueryView query={query} size="panel" errorTitle={t('recipientsFailed', 'The recipients could not be loaded')}>
        {(people) => (
          <ul className="mt-2 grid grid-cols-1 gap-3">
            {people.map(({ contact_id, full_name, email, company, left_out }) => (
              <PersonLine
                key={contact_id}
                contactId={contact_id}
                name={full_name || email || '—'}
                detail={company ?? email}
                note={
                  left_out
                    ? t(leftOutWords[left_out as LeftOut].key, leftOutWords[left_out as LeftOut].english)
                    : undefined
                }
                isQuiet={Boolean(left_out)}
              />
            ))}
          </ul>
        )}
      </QueryView>
      {!isWhole && total > few && <ShowAll count={Math.min(total, many)} onClick={() => setWhole(true)} />}
    </SideCard>
  )
}
