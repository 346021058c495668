/*
 * Takes a campaign of the platform through its life against a running backend, by calling the
 * velmora-mail function as an operator and as a stranger. The first campaign is sent at once, and
 * one of its two readers then leaves by the link in the mail. The second is scheduled, so it shows
 * who is left over, how a pause holds, and that a job finishes a half queued launch. The steps
 * build on each other and can't be reordered.
 */
import { afterAll, expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam, runJobs, sentTo } from '~/tools/testPeople'

/**
 * Ids are noted as soon as a campaign exists, so the cleanup also finds those of a run that failed
 * halfway.
 */
const made: string[] = []
afterAll(async () => {
  await backendItself().from('platform_campaigns').delete().in('id', made)
})

it('writes to each person once, however often it is launched, and to nobody who has left', async () => {
  const [operator, stranger, team] = await Promise.all([newPerson('Robin'), newPerson(), newTeam('owner', 'viewer')])
  await backendItself().from('platform_users').insert({ user_id: operator.userId, role: 'marketing' }).throwOnError()
  const ask = (action: string, more: object, client = operator.client) =>
    callFunction(client, 'velmora-mail', {
      action,
      operator: { model: 'platform', zorvex_workspace_id: null, brand: 'glimmora' },
      ...more,
    })
  const written = {
    name: 'News',
    subject: 'Hello {{first_name}}',
    html_content: '<p>New glazes</p>',
    target_workspace_ids: [team.workspaceId],
  }
  expect(await ask('create-campaign', written, stranger.client)).toEqual({ refused: 403 })
  const { campaign } = await ask('create-campaign', written)
  made.push(campaign.id)
  const { id: campaignId } = campaign

  // One address is real and one is no address at all. The bad one fails alone and doesn't keep the
  // other from being sent.
  const tested = await ask('send-test', { campaignId, testContacts: [{ email: stranger.email }, { email: 'nobody' }] })
  expect(tested.results.map(({ status }: { status: string }) => status)).toEqual(['sent', 'failed'])

  // Two launches at once: one queues both people of the team, the other finds nobody left. Either
  // may win, hence the sorting to 0 and 2.
  const both = await Promise.all([ask('launch', { campaignId }), ask('launch', { campaignId })])
  expect(both.map(({ queued }) => queued).toSorted()).toEqual([0, 2])
  await runJobs('send-platform-campaign')
  await ask('launch', { campaignId })
  await runJobs('send-platform-campaign')
  const { owner, viewer } = team.people
  const mailsTo = async (email: string) => (await sentTo(email)).filter(({ html }) => html?.includes('New glazes'))
  // The jobs of another test may have taken these along, and still be writing.
  await expect
    .poll(async () => [(await mailsTo(viewer.email)).length, (await mailsTo(owner.email)).length])
    .toEqual([1, 1])
  const [first] = await mailsTo(viewer.email)

  const token = /\/p\/preferences\/([\w~-]+)/.exec(first?.html ?? '')?.[1]
  const leave = `${process.env.TEST_BACKEND}/functions/v1/email-preference-center?token=${token}`
  expect((await fetch(leave, { method: 'POST' })).status).toBe(200)
  const again = await ask('create-campaign', { ...written, name: 'More news' })
  made.push(again.campaign.id)
  const scheduledAt = new Date(Date.now() + 3600_000).toISOString()
  const launch = (more = {}) => ask('launch', { campaignId: again.campaign.id, scheduledAt, ...more })
  // Of the two people only one is queued, as the other has just left.
  expect(await launch()).toMatchObject({ queued: 1, remaining: 0 })
  // Whoever pauses it does not mean the passes that a page still sends.
  await ask('pause', { campaignId: again.campaign.id })
  // An offset above 0 marks a further pass, which leaves the paused campaign alone. The launch
  // without one is a new start and schedules it again.
  expect([await launch({ offset: 1 }), await launch()]).toMatchObject([{ status: 'paused' }, { status: 'scheduled' }])

  // Where the page was closed before everybody was queued, the server goes on with that.
  const halfway = { is_queued: false, queued_count: 0 }
  // Puts the campaign back to where nobody is queued yet, while its job still waits for the
  // scheduled time.
  await backendItself().from('platform_campaign_recipients').delete().eq('campaign_id', again.campaign.id)
  await backendItself().from('platform_campaigns').update(halfway).eq('id', again.campaign.id).throwOnError()
  await runJobs('send-platform-campaign', new Date(scheduledAt))
  const later = await ask('get-campaign', { campaignId: again.campaign.id })
  expect(later.campaign).toMatchObject({ status: 'scheduled', is_queued: true, queued_count: 1 })

  const { stats } = await ask('campaign-stats', { campaignId })
  expect(stats).toMatchObject({ status: 'sent', sent_count: 2, unsubscribe_count: 1 })
})
