/*
 * Lists the platform's campaigns with their state, date and figures, both as table columns and as
 * list rows that link to a campaign's own page. One query brings the whole list, but its records
 * may come without figures. A count cell then asks for its campaign alone, through a query keyed
 * by the campaign's id. The cells of one row share that key, so three columns need only one
 * request between them.
 */
import { useQuery } from '@tanstack/react-query'
import { Mail } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StateBadge } from '~/shared/records/states'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { campaignStates, type PlatformCampaign } from './platformCampaigns'
import { usePlatformCampaignQueries } from './usePlatformCampaigns'

const addressOf = (id: string) => `/super-admin/announcements/mail/${id}`
/**
 * `stored` goes along because `status` is undefined for a state that `campaignStates` does not
 * list.
 */
const badgeOf = ({ status, stored }: PlatformCampaign) => (
  <StateBadge states={campaignStates} state={status} stored={stored} />
)

/** What the platform wrote to many people, and what became of it. */
export function MailTab() {
  const { t, i18n } = useTranslation('admin')
  const { all } = usePlatformCampaignQueries()
  const write = (number: number) => number.toLocaleString(i18n.language)
  // Builds the column for one figure. The same `count` function reads the listed row for sorting
  // and, through `CountOf`, the best known figures for display.
  const counted = (id: string, label: string, count: (campaign: PlatformCampaign) => number) => ({
    id,
    label,
    width: 100,
    isEnd: true,
    sortBy: count,
    cell: (campaign: PlatformCampaign) => <CountOf campaign={campaign} count={count} />,
  })
  return (
    <QueryView
      query={useQuery(all)}
      errorTitle={t('campaigns.failed', 'Campaigns could not be loaded')}
      empty={
        <EmptyState
          icon={Mail}
          title={t('campaigns.empty', 'No campaigns yet')}
          text={t('campaigns.emptyText', 'Write to the people of all workspaces at once')}
        />
      }
    >
      {(campaigns) => (
        <DataTable
          label={t('campaigns.mail', 'Email')}
          rows={campaigns}
          nameOf={({ name }) => name}
          columns={[
            {
              id: 'name',
              label: t('userManagement.name', 'Name'),
              width: 240,
              grow: 3,
              sortBy: ({ name }) => name,
              cell: ({ id, name }) => <RecordLink name={name} href={addressOf(id)} hasMark={false} />,
            },
            { id: 'status', label: t('common:statusLabel', 'Status'), width: 120, stays: true, cell: badgeOf },
            {
              id: 'created',
              label: t('workspaces.created', 'Created'),
              width: 110,
              sortBy: ({ created_at }) => created_at,
              // A record without a date has null here, and its cell stays empty.
              cell: ({ created_at }) => created_at && <Moment value={created_at} />,
            },
            counted('sent', t('campaigns.sent', 'Sent'), ({ sent_count }) => sent_count),
            counted('opened', t('campaigns.opened', 'Opened'), ({ open_count }) => open_count),
            counted('clicked', t('campaigns.clicked', 'Clicked'), ({ click_count }) => click_count),
          ]}
          listRow={(campaign) => ({
            href: addressOf(campaign.id),
            title: campaign.name,
            detail: t('campaigns.sentOf', '{{sent}} of {{total}} sent', {
              sent: write(campaign.sent_count),
              total: write(campaign.recipient_count),
            }),
            badge: badgeOf(campaign),
          })}
        />
      )}
    </QueryView>
  )
}

type CountProps = { campaign: PlatformCampaign; count: (campaign: PlatformCampaign) => number }

/**
 * A component of its own, so that a cell can hold its own query: hooks may not be called from a
 * plain `cell` function.
 */
function CountOf({ campaign, count }: CountProps) {
  const { i18n } = useTranslation()
  const { one } = usePlatformCampaignQueries()
  // This `enabled` replaces the one that `one` sets. Drafts count as having figures, so they show
  // 0 without a request.
  const asked = useQuery({ ...one(campaign.id), enabled: !campaign.hasFigures })
  const known = campaign.hasFigures ? campaign : asked.data
  // The dash stands while figures are loading or could not be loaded, so that an unknown count is
  // not taken for 0.
  return known ? count(known).toLocaleString(i18n.language) : '—'
}
