/*
 * Takes planned social posts and video campaigns through a running backend, from a person's own
 * client to the finished state. The tests write rows or call functions as a member of a team,
 * start the named jobs with runJobs, and read the rows again under expect.poll until they settle.
 * Each test makes its own team, so reads without a filter can be compared with whole lists. What
 * reached a network is asked of the server at OUTSIDE_ADDRESS, by a random mark in the text of the
 * post.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const backend = backendItself()

it('keeps a post planned while its network is not connected, and tells its author', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('editor')
  const { client, userId } = people.editor
  const row = { workspace_id, platform: 'linkedin', content: 'New glazes', status: 'scheduled' }
  // The row has no scheduled_at yet, and with the status scheduled it is refused.
  expect((await client.from('social_posts').insert(row)).error?.message).toBe('Choose when this post is published')
  // One second in the past, so that the post is due at the first run of the job.
  const scheduled_at = new Date(Date.now() - 1000).toISOString()
  // Only the job says that it is out.
  const typed = { ...row, scheduled_at, published_at: scheduled_at }
  // The insert succeeds although it names published_at. The value is dropped, not refused, which
  // is why the row is read back here.
  const { data } = await client.from('social_posts').insert(typed).select('id, published_at').single().throwOnError()
  expect(data.published_at).toBeNull()
  // Each round of the poll starts the job again before it reads, so the checks below also hold
  // after repeated runs.
  const now = async () => {
    await runJobs('social-publish')
    return (await client.from('social_posts').select('status, failure').eq('id', data.id).single().throwOnError()).data
  }
  // The status stays scheduled and the reason stands in failure beside it, so the post is still
  // planned.
  const planned = { status: 'scheduled', failure: expect.stringContaining('not connected') }
  await expect.poll(now, { timeout: 10_000 }).toMatchObject(planned)
  const told = await backend.from('notifications').select('type').eq('user_id', userId).throwOnError()
  // An exact list: one notification, however many rounds the poll has taken.
  expect(told.data).toEqual([{ type: 'post_not_published' }])
})

/** Connects a network for a workspace, as its owner does in the browser. */
async function connect(client: Parameters<typeof callFunction>[0], service: string, workspaceId: string) {
  // The same string goes into both calls, the one that begins and the one that exchanges the code.
  const browser = 'a secret of this browser'
  const begin = { action: 'get-auth-url', workspaceId, browser, owner: 'workspace' }
  const { authUrl } = await callFunction(client, `${service}-oauth`, begin)
  // With redirect set to manual, fetch stops at the answer of the network, and the code and state
  // can be read from its location header. The address must already have a query, since more of it
  // is added with an ampersand.
  const agreed = await fetch(`${authUrl}&account=kari@outside.example&answer=yes`, { redirect: 'manual' })
  const { searchParams } = new URL(agreed.headers.get('location')!)
  const back = { code: searchParams.get('code'), state: searchParams.get('state'), browser }
  expect(await callFunction(client, `${service}-oauth`, { action: 'exchange-code', ...back })).toHaveProperty(
    'connection',
  )
}

it('publishes each planned post once, with its picture, link and tags', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { client } = people.owner
  await connect(client, 'linkedin', workspace_id)
  await connect(client, 'facebook', workspace_id)
  // The viewer belongs to the same workspace, so it is the role that is refused here.
  expect(await callFunction(people.viewer.client, 'social-accounts', { workspace_id })).toEqual({ refused: 403 })
  // Two connections give three accounts: one post arrives at LinkedIn below and two at the
  // Facebook host.
  expect(await callFunction(client, 'social-accounts', { workspace_id })).toEqual({ total: 3 })
  const { data: accounts } = await client.from('social_accounts').select('id, platform').throwOnError()

  // The path begins with the id of the workspace, and the owner uploads with an ordinary client,
  // not with the backend's.
  const path = `${workspace_id}/posts/cup.png`
  const picture = new Blob([Buffer.from('iVBORw0KGgo=', 'base64')], { type: 'image/png' })
  expect((await client.storage.from('document-images').upload(path, picture)).error).toBeNull()
  // New in each run, so that the lookup by mark further down finds the posts of this run and no
  // others.
  const mark = crypto.randomUUID()
  const post = {
    workspace_id,
    content: `New cups (${mark}) #glaze`,
    media_urls: [`/storage/v1/object/public/document-images/${path}`],
    // By the clock of the database, whatever that of a browser says.
    scheduled_at: 'now',
    status: 'scheduled',
  }
  // One row for each account, three in all, which differ in platform and account_id alone.
  const rows = accounts.map(({ id, platform }) => ({ ...post, platform: platform!, account_id: id }))
  await client.from('social_posts').insert(rows).throwOnError()
  // Reads all posts the owner can see, without a filter by id. The comparison with three entries
  // therefore has to come before further posts are added.
  const states = async () => {
    await runJobs('social-publish')
    const { data } = await client.from('social_posts').select('status, failure').throwOnError()
    return data
  }
  const isOut = { status: 'published', failure: null }
  // The three entries are equal, so the order of the rows does not matter.
  await expect.poll(states, { timeout: 15_000 }).toEqual([isOut, isOut, isOut])
  // However often the job is asked again.
  await states()
  const published = async (host: string) =>
    (await fetch(`${process.env.OUTSIDE_ADDRESS}/${host}/?published=${mark}`)).json()
  // An array in toMatchObject must also agree in length, so this means exactly one post. The round
  // brackets arrive with a backslash before them, while the hash of the tag stays as it was typed.
  expect(await published('api.linkedin.com')).toMatchObject([
    { commentary: String.raw`New cups \(${mark}\) #glaze`, content: { media: { id: 'urn:li:image:plate' } } },
  ])
  // The length is checked by itself because arrayContaining below would let a third, repeated post
  // pass.
  expect(await published('graph.facebook.com')).toHaveLength(2)
  // Both leave side by side, in any order.
  expect(await published('graph.facebook.com')).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ place: 'feed', attached_media: [{ media_fbid: expect.stringContaining('photos') }] }),
      expect.objectContaining({ place: 'media', image_url: expect.stringMatching(/^http.*cup\.png$/) }),
    ]),
  )

  // What the network may have published all the same is not called refused, and never tried again by itself.
  const unanswered = { ...rows.find(({ platform }) => platform === 'linkedin')!, content: `unanswered ${mark}` }
  const { data: lost } = await client.from('social_posts').insert(unanswered).select('id').single().throwOnError()
  // The job runs with a clock one hour ahead, so a new attempt that was merely put off would come
  // due here. The comma makes the read wait for the job.
  const stateOfLost = async () => (
    await runJobs('social-publish', new Date(Date.now() + 3_600_000)),
    (await client.from('social_posts').select('status, failure').eq('id', lost.id).single().throwOnError()).data
  )
  const uncertain = { status: 'failed', failure: expect.stringContaining('not certain') }
  await expect.poll(stateOfLost, { timeout: 15_000 }).toEqual(uncertain)
  // Moved to another day, it goes out then.
  const moved = client.from('social_posts').update({ scheduled_at: '2100-01-01T09:00:00Z' }).eq('id', lost.id)
  // The update names scheduled_at alone, yet the status and the failure are reset with it.
  expect((await moved.select('status, failure').throwOnError()).data).toEqual([{ status: 'scheduled', failure: null }])

  // A profile that the network no longer lists takes no planned post with it.
  const gone = ['Left', 'Planned'].map((name) => ({
    id: crypto.randomUUID(),
    workspace_id,
    name,
    platform: 'linkedin',
    external_id: name,
  }))
  // Two accounts that the network does not know. They are written by the backend, as no connection
  // would bring them.
  await backend.from('social_accounts').insert(gone).throwOnError()
  // Only the second account gets a post. The far date keeps the job from taking it up.
  const later = { ...post, platform: 'linkedin', account_id: gone[1]!.id, scheduled_at: '2100-01-01T09:00:00Z' }
  await client.from('social_posts').insert(later).throwOnError()
  await callFunction(client, 'social-accounts', { workspace_id })
  // After the refresh, Left is gone altogether, while Planned stays as not connected because a
  // post hangs on it.
  const old = client
    .from('social_accounts')
    .select('name, posts:social_posts(status, failure)')
    .eq('is_connected', false)
  expect((await old.throwOnError()).data).toEqual([
    { name: 'Planned', posts: [{ status: 'scheduled', failure: 'Planned is not connected' }] },
  ])
  // The three connected accounts and Planned make four.
  expect((await client.from('social_accounts').select('id').throwOnError()).data).toHaveLength(4)
})

it('makes one video for each keyword, network and variant, however often it is asked', async () => {
  // The two names begin with p_ because they are passed on as the arguments of the rpc under the
  // same names.
  const { workspaceId: p_workspace_id, people } = await newTeam('editor', 'auditor')
  const id = crypto.randomUUID()
  const p_campaign = {
    id,
    name: 'Autumn',
    keywords: ['cups', 'Cups', 'plates', 'broken'],
    target_platforms: ['Meta', 'YouTube'],
  }
  // Both roles send the same campaign id unless told otherwise, so a repeated call concerns the
  // same campaign.
  const make = (who: 'editor' | 'auditor', campaign: object = p_campaign) =>
    people[who].client.rpc('create_video_campaign', { p_workspace_id, p_campaign: campaign as typeof p_campaign })
  expect((await make('auditor')).error).not.toBeNull()
  // Without a video there is no campaign either.
  expect((await make('editor', { ...p_campaign, keywords: [] })).error?.message).toBe('Add a keyword first')
  // Cups and cups count as one keyword: three keywords on two networks make six videos. Both calls
  // at once answer six, and the list of jobs below holds six rows, not twelve.
  expect((await Promise.all([make('editor'), make('editor')])).map(({ data }) => data)).toEqual([6, 6])
  const states = async () => {
    await runJobs('render-video-ad')
    // The second job gets a clock one minute ahead of the real one.
    await runJobs('follow-video-ad', new Date(Date.now() + 60_000))
    const read = people.editor.client.from('video_render_jobs').select('id, status').eq('campaign_id', id)
    return (await read.order('status').throwOnError()).data
  }
  const finished = Array.from({ length: 4 }, () => ({ status: 'finished' }))
  const failed = { status: 'failed' }
  // Sorted by status, the two videos for the keyword broken, one for each network, come before the
  // four finished ones.
  await expect.poll(states, { timeout: 15_000 }).toMatchObject([failed, failed, ...finished])
  // Thanks to that order the first row is a failed one, which can be asked for again.
  const [one] = await states()
  const again = (who: 'editor' | 'auditor') =>
    callFunction(people[who].client, 'remotion-video-render', { job_id: one?.id })
  // The auditor is told that there is no such job, not that it is forbidden.
  expect(await again('auditor')).toEqual({ refused: 404 })
  // Two clicks pay for one video.
  const answers = await Promise.all([again('editor'), again('editor')])
  // With two answers in all, this line and the next leave one refusal and one new render.
  expect(answers).toContainEqual({ refused: 409 })
  expect(answers).toContainEqual({ render_id: expect.any(String) })
})
