import { useQuery } from '@tanstack/react-query'
import { Megaphone, Plus, Sparkles } from 'lucide-react'
import { Navigate, useNavigate, useSearchParams } from 'react-router'
import { adsAddress } from '~/modules/marketing/services/adsAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Moment } from '~/shared/ui/Moment'
import type { Screen } from '~/shared/nav/feature'
import { ListBar } from '~/shared/records/ListBar'
import { readListState } from '~/shared/records/recordList'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Page } from '~/shared/ui/Page'
import { CampaignBadge } from './CampaignBadge'
import { CampaignTabs } from './CampaignTabs'
import { campaignColumns } from './campaignColumns'
import { campaignAddress, campaignList, campaignTitle } from './campaigns'
import { campaignsPageQuery, marketingStatsQuery } from './campaignsData'
import { useAudienceName } from './useAudienceName'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { useNumber } from '~/modules/marketing/services/useNumber'

export function CampaignsScreen() {
  const elsewhere = adsAddress(useSearchParams()[0])
  return elsewhere ? <Navigate to={elsewhere} replace /> : <Campaigns />
}

/** What was written to many customers at once, below whom one can write to at all. */
function Campaigns() {
  const { t } = useTranslation('marketing')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const control = useRecordList(campaignList)
  const page = useQuery(campaignsPageQuery(workspaceId, control.state))
  const { canSend } = useMarketingRights()
  const audienceName = useAudienceName()
  const newCampaign = canSend && (
    <Button variant="primary" icon={Plus} onClick={() => void navigate('/marketing/campaigns/new')}>
      {t('nav:newCampaign', 'New Campaign')}
    </Button>
  )
  return (
    <Page
      title={t('campaigns', 'Campaigns')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {canSend && (
            <Button icon={Sparkles} onClick={() => void navigate('/marketing/brief')}>
              <span className="max-sm:sr-only">{t('planWithAi', 'Plan with AI')}</span>
            </Button>
          )}
          {newCampaign}
        </>
      }
    >
      <CampaignTabs />
      <div className="pt-4">
        <AddressBook workspaceId={workspaceId} />
      </div>
      <ListBar control={control} searchLabel={t('search', 'Search campaigns')} columns={campaignColumns} />
      <RecordTable
        control={control}
        query={page}
        columns={campaignColumns}
        label={t('campaigns', 'Campaigns')}
        nameOf={(campaign) => campaignTitle(campaign.name)}
        listRow={(campaign) => ({
          href: campaignAddress(campaign.id),
          title: campaignTitle(campaign.name),
          end: <Moment value={campaign.sent_at ?? campaign.scheduled_at ?? campaign.created_at} />,
          detail: audienceName(campaign),
          badge: <CampaignBadge status={campaign.status} />,
        })}
        empty={
          <EmptyState
            icon={Megaphone}
            title={t('none', 'No campaigns yet')}
            text={t('use', 'Write one email to many customers, each by name')}
            actions={newCampaign}
          />
        }
        noMatch={t('noMatch', 'No campaigns match')}
        failed={t('failed', 'Campaigns could not be loaded')}
      />
    </Page>
  )
}

function AddressBook({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('marketing')
  const { number } = useNumber()
  const { data, isError } = useQuery(marketingStatsQuery(workspaceId))
  const stats = data?.[0]
  const value = (count: number | undefined) => (isError ? '—' : count === undefined ? undefined : number(count))
  return (
    <FigureStrip
      figures={[
        { label: t('stats.subscribed', 'You can write to'), value: value(stats?.subscribed) },
        { label: t('stats.unsubscribed', 'Unsubscribed'), value: value(stats?.unsubscribed) },
        { label: t('stats.bounced', 'Bounced'), value: value(stats?.bounced) },
        { label: t('stats.addressable', 'With an address'), value: value(stats?.addressable) },
      ]}
    />
  )
}

CampaignsScreen.readFirst = ((queryClient, workspaceId, address) => {
  void queryClient.prefetchQuery(campaignsPageQuery(workspaceId, readListState(campaignList, address)))
}) satisfies Screen['readFirst']
