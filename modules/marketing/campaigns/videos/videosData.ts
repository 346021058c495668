import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Json } from '~/packages/db/database.types'

export const videoCampaignsQuery = (workspaceId: string) =>
  backendQuery(['video-campaigns', workspaceId], () =>
    backendClient
      .from('video_campaigns')
      .select('id, name, description, total_jobs')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .limit(200),
  )

export const renderJobsQuery = (workspaceId: string, campaignId: string | null) =>
  backendQuery(['video-render-jobs', workspaceId, campaignId], () => {
    const found = backendClient.from('video_render_jobs').select('*').eq('workspace_id', workspaceId)
    const own = campaignId ? found.eq('campaign_id', campaignId) : found
    return own.order('created_at', { ascending: false }).order('id').limit(1000)
  })
export type RenderJob = AnswerOf<typeof renderJobsQuery>[number]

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
