import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs } from '~/tools/testPeople'

const backend = backendItself()

it('keeps a post planned while its network is not connected, and tells its author', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('editor')
  const { client, userId } = people.editor
  const row = { workspace_id, platform: 'linkedin', content: 'New glazes', status: 'scheduled' }
  expect((await client.from('social_posts').insert(row)).error?.message).toBe('Choose when this post is published')
  const scheduled_at = new Date(Date.now() - 1000).toISOString()
  // Only the job says that it is out.
  const typed = { ...row, scheduled_at, published_at: scheduled_at }
  const { data } = await client.from('social_posts').insert(typed).select('id, published_at').single().throwOnError()
  expect(data.published_at).toBeNull()
  const now = async () => {
    await runJobs('social-publish')
    return (await client.from('social_posts').select('status, failure').eq('id', data.id).single().throwOnError()).data
  }
  const planned = { status: 'scheduled', failure: expect.stringContaining('not connected') }
  await expect.poll(now, { timeout: 10_000 }).toMatchObject(planned)
  const told = await backend.from('notifications').select('type').eq('user_id', userId).throwOnError()
  expect(told.data).toEqual([{ type: 'post_not_published' }])
})

it('makes one video for each keyword, network and variant, however often it is asked', async () => {
  const { workspaceId: p_workspace_id, people } = await newTeam('editor', 'auditor')
  const id = crypto.randomUUID()
  const p_campaign = {
    id,
    name: 'Autumn',
    keywords: ['cups', 'Cups', 'plates', 'bowls'],
    target_platforms: ['Meta', 'YouTube'],
  }
  const make = (who: 'editor' | 'auditor', campaign: object = p_campaign) =>
    people[who].client.rpc('create_video_campaign', { p_workspace_id, p_campaign: campaign as typeof p_campaign })
  expect((await make('auditor')).error).not.toBeNull()
  // Without a video there is no campaign either.
  expect((await make('editor', { ...p_campaign, keywords: [] })).error?.message).toBe('Add a keyword first')
  expect((await Promise.all([make('editor'), make('editor')])).map(({ data }) => data)).toEqual([6, 6])
  const { data } = await people.editor.client
    .from('video_render_jobs')
    .select('status')
    .eq('campaign_id', id)
    .throwOnError()
  expect(data).toHaveLength(6)
})
