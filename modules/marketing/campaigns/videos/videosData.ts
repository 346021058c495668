import { infiniteQueryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database, Json } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

export const videoCampaignsQuery = (workspaceId: string) =>
  backendQuery(['video-campaigns', workspaceId], () =>
    backendClient
      .from('video_campaigns')
      .select('id, name, description, total_jobs')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .limit(200),
  )

export type RenderJob = Database['public']['Tables']['video_render_jobs']['Row']

const pageSize = 50

const jobsOf = (workspaceId: string, campaignId: string | null) => {
  const found = backendClient
    .from('video_render_jobs')
    .select('*', { count: 'exact' })
    .eq('workspace_id', workspaceId)
    .order('created_at', { ascending: false })
    .order('id')
  return campaignId ? found.eq('campaign_id', campaignId) : found
}

/** The videos in one state, page by page, and how many there are in all. */
export const renderJobsQuery = (workspaceId: string, campaignId: string | null, status: string) =>
  infiniteQueryOptions({
    queryKey: ['video-render-jobs', workspaceId, campaignId, status],
    enabled: workspaceId !== '',
    initialPageParam: 0,
    queryFn: async ({ pageParam: from, signal }) => {
      const page = jobsOf(workspaceId, campaignId)
        .eq('status', status)
        .range(from, from + pageSize - 1)
      const { data, count } = await page.abortSignal(signal).throwOnError()
      return { jobs: data, count: count ?? 0 }
    },
    select: ({ pages }) => ({ jobs: pages.flatMap(({ jobs }) => jobs), count: pages.at(-1)?.count ?? 0 }),
    getNextPageParam: ({ count }, pages) => (pages.length * pageSize < count ? pages.length * pageSize : undefined),
    refetchInterval: 15_000,
  })

/** All that can be watched. */
export const fetchMadeVideos = (workspaceId: string, campaignId: string | null): Promise<RenderJob[]> =>
  fetchAllRows(() => jobsOf(workspaceId, campaignId).not('output_url', 'is', null))

/** Films that can stand behind the videos. */
export const compositionsQuery = (workspaceId: string) =>
  backendQuery(['video-compositions', workspaceId], () =>
    backendClient
      .from('video_projects')
      .select('id, name')
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .order('updated_at', { ascending: false })
      .limit(100),
  )

/** What a chosen film holds. */
export const compositionQuery = (id: string) =>
  backendQuery(['video-compositions', 'one', id], () =>
    backendClient.from('video_projects').select('project_data').eq('id', id),
  )

/** Stores a campaign with all its videos in one step, and once for each id. */
export async function createVideoCampaign(workspaceId: string, campaign: Json): Promise<void> {
  const sent = { p_workspace_id: workspaceId, p_campaign: campaign }
  await backendClient.rpc('create_video_campaign', sent).throwOnError()
}

export async function clearFailedJobs(workspaceId: string, campaignId: string | null): Promise<void> {
  const failed = backendClient.from('video_render_jobs').delete().eq('workspace_id', workspaceId).eq('status', 'failed')
  await (campaignId ? failed.eq('campaign_id', campaignId) : failed).throwOnError()
}
