import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { Clapperboard, Download, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { CampaignTabs } from '~/modules/marketing/campaigns/CampaignTabs'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showFailure } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import type { Tone } from '~/shared/ui/tones'
import { RenderJobColumn } from './RenderJobColumn'
import { useClearFailedRenderJobs, useRetriggerRender } from './useRenderJobs'
import { VideoDialog } from './VideoDialog'
import { videoUrlsTsv } from './videos'
import { fetchMadeVideos, renderJobsQuery, videoCampaignsQuery, type RenderJob } from './videosData'

/** The videos of all campaigns, or of one, by how far they are. */
export function VideosScreen() {
  const { t } = useTranslation('videoAds')
  const workspaceId = useWorkspaceId()
  const [params, setParams] = useSearchParams()
  const campaignId = params.get('campaign')
  const campaigns = useQuery(videoCampaignsQuery(workspaceId))
  const { data: finished } = useInfiniteQuery(renderJobsQuery(workspaceId, campaignId, 'finished'))
  const { data: failed } = useInfiniteQuery(renderJobsQuery(workspaceId, campaignId, 'failed'))
  const { canSend } = useMarketingRights()
  const retrigger = useRetriggerRender()
  const clear = useClearFailedRenderJobs()
  const again = (job: RenderJob) => retrigger.mutateAsync(job).catch(() => undefined)
  const [isOpen, setOpen] = useState(false)
  const columns: [status: string, label: string, tone: Tone][] = [
    ['queued', t('queued', 'Waiting'), 'neutral'],
    ['rendering', t('rendering', 'Rendering'), 'blue'],
    ['finished', t('finished', 'Finished'), 'green'],
    ['failed', t('failed', 'Failed'), 'red'],
  ]
  const exportVideoUrlsTsv = async () => {
    const file = new Blob([videoUrlsTsv(await fetchMadeVideos(workspaceId, campaignId))], {
      type: 'text/tab-separated-values',
    })
    await saveBlobToDevice(file, 'video-urls.tsv')
    showToast({ title: t('i18n.exportedVideoUrls', 'Exported video URLs') })
  }
  const newVideos = canSend && (
    <Button variant="primary" icon={Plus} onClick={() => setOpen(true)}>
      {t('new', 'New Videos')}
    </Button>
  )
  return (
    <Page
      title={t('marketing:campaigns', 'Campaigns')}
      scrolls={false}
      actions={
        <>
          {newVideos}
          <MoreMenu
            entries={[
              {
                label: t('download', 'Download the links'),
                icon: Download,
                disabled: !finished?.count,
                onSelect: () =>
                  void exportVideoUrlsTsv().catch((error: unknown) =>
                    showFailure(error, t('loadFailed', 'The videos could not be loaded')),
                  ),
              },
              canSend && {
                label: t('clear', 'Clear failed videos'),
                icon: Trash2,
                danger: true,
                disabled: !failed?.count,
                onSelect: () => clear.mutate(campaignId),
              },
            ]}
          />
        </>
      }
    >
      <CampaignTabs />
      <QueryView query={campaigns} errorTitle={t('loadFailed', 'The videos could not be loaded')}>
        {(all) =>
          all.length === 0 ? (
            <EmptyState
              icon={Clapperboard}
              title={t('none', 'No videos yet')}
              text={t('use', 'Make many short videos from one video, each for its keyword and network')}
              actions={newVideos}
            />
          ) : (
            <div className="min-h-0 flex-1 overflow-auto px-4 py-4 md:px-6">
              <div className="mb-4 flex flex-wrap items-center gap-x-4 gap-y-2">
                <div className="w-72 max-w-full">
                  <Select
                    hideLabel
                    label={t('campaign', 'Campaign')}
                    options={[
                      { value: '', label: t('allCampaigns', 'All campaigns') },
                      ...all.map(({ id, name, total_jobs }) => ({ value: id, label: name, note: total_jobs })),
                    ]}
                    value={campaignId ?? ''}
                    onChange={(id) => setParams(id ? { campaign: id } : {}, { replace: true })}
                  />
                </div>
                <p className="text-sm text-muted-foreground">{all.find(({ id }) => id === campaignId)?.description}</p>
              </div>
              <div className="flex gap-4">
                {columns.map(([status, label, tone]) => (
                  <RenderJobColumn
                    key={status}
                    label={label}
                    tone={tone}
                    {...{ workspaceId, campaignId, status }}
                    onAgain={canSend ? again : undefined}
                  />
                ))}
              </div>
            </div>
          )
        }
      </QueryView>
      {isOpen && <VideoDialog onClose={() => setOpen(false)} />}
    </Page>
  )
}
