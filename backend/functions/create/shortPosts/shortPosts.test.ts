import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'
import { shortened } from './patterns'

type Person = Awaited<ReturnType<typeof newPerson>>

const dayIn = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
const inDays = (days: number, clock: string) => new Date(`${dayIn(days)}T${clock}:00Z`)

const remindersOf = async ({ client }: Person) => {
  const { data } = await client
    .from('notifications')
    .select('title, message, link')
    .eq('type', 'reminder_short_post')
    .order('created_at')
    .throwOnError()
  return data
}
const ideasOf = async ({ client, userId }: Person) => {
  const { data } = await client
    .from('glinto_content_suggestions')
    .select('id, headline, status, is_proposal')
    .eq('user_id', userId)
    .in('status', ['pending', 'viewed'])
    .order('id')
    .throwOnError()
  return data
}

it('reminds of a moved post on its new day only, and never of a deleted one', async () => {
  const person = (await newTeam('owner')).people.owner
  const posts = person.client.from('glinto_content_suggestions')
  const plan = (headline: string) =>
    posts
      .insert({
        headline,
        scheduled_date: dayIn(2),
        record_by_date: dayIn(2),
        notify_post_reminder: true,
        notify_record_reminder: true,
      })
      .select('id')
      .single()
      .throwOnError()
  const { data: kiln } = await plan('Kiln')
  const { data: lost } = await plan('Lost')
  await posts
    .update({ scheduled_date: dayIn(4), record_by_date: dayIn(4) })
    .eq('id', kiln.id)
    .throwOnError()
  await posts.delete().eq('id', lost.id).throwOnError()

  await runJobs('remind-of-short-post', inDays(3, '23:59'))
  expect(await remindersOf(person)).toEqual([])
  await runJobs('remind-of-short-post', inDays(4, '09:01'))
  expect(await remindersOf(person)).toEqual([
    {
      title: '🎬 Time to record!',
      message: 'Don\'t forget to record: "Kiln"',
      link: `/create/glinto?tab=calendar&day=${dayIn(4)}`,
    },
  ])
  await posts.update({ status: 'shared' }).eq('id', kiln.id).throwOnError()
  await runJobs('remind-of-short-post', inDays(9, '12:00'))
  expect(await remindersOf(person)).toHaveLength(1)
})

it('reminds whoever belongs to no workspace, too', async () => {
  const { client } = await newPerson('alone')
  const post = { headline: 'Kiln', scheduled_date: dayIn(2), notify_post_reminder: true }
  await client.from('glinto_content_suggestions').insert(post).throwOnError()
  const { data } = await client.from('glinto_notifications').select('notification_type').throwOnError()
  expect(data).toEqual([{ notification_type: 'post_reminder' }])
})

it('has four ideas a day, brings another for a skipped one, and renews only what nobody has touched', async () => {
  const { people } = await newTeam('owner')
  const { owner } = people
  const ask = () => callFunction(owner.client, 'glinto-generate-background-content', { day: dayIn(0) })
  await owner.client.from('glinto_creator_profiles').insert({ city: 'Oslo' }).throwOnError()
  // Two tabs at once.
  await Promise.all([ask(), ask()])
  const ideas = await ideasOf(owner)
  expect(ideas).toHaveLength(4)
  expect(ideas.map(({ headline }) => headline)).toContain('A place in Oslo that we like')
  expect(await ask()).toEqual({ is_fresh: true })

  const [first, second] = ideas
  const skip = { suggestionId: first!.id, status: 'skipped', skipReason: 'no_time' }
  await callFunction(owner.client, 'glinto-update-suggestion-status', skip)
  const after = await ideasOf(owner)
  expect(after).toHaveLength(4)
  expect(after.map(({ id }) => id)).not.toContain(first!.id)

  const table = owner.client.from('glinto_content_suggestions')
  // Other words are no plan, and the idea stays one of the day.
  const worked = await table.update({ caption: 'Mine now' }).eq('id', second!.id).select().single().throwOnError()
  expect(worked.data).toMatchObject({ scheduled_date: null, is_proposal: false })
  await table.insert({ headline: 'My own', scheduled_date: dayIn(1), source_type: 'user' }).throwOnError()
  await owner.client.rpc('renew_glinto_proposals').throwOnError()
  const kept = (await ideasOf(owner)).map(({ headline }) => headline)
  expect(kept.toSorted()).toEqual([second!.headline, 'My own'].toSorted())
  await ask()
  expect(await ideasOf(owner)).toHaveLength(5)
})

it('writes one script for several attempts, and counts its points once', async () => {
  const { people } = await newTeam('owner')
  const { client } = people.owner
  const request = {
    eventTitle: 'Opening the kiln at dawn',
    eventType: 'trending',
    scheduledDate: dayIn(1),
    request_id: crypto.randomUUID(),
  }
  const write = () => callFunction(client, 'glinto-generate-event-script', request)
  const [one, two] = await Promise.all([write(), write()])
  const three = await write()
  expect(one.suggestion.script_content).toContain('Opening the kiln at dawn')
  expect([two.suggestion.id, three.suggestion.id]).toEqual([one.suggestion.id, one.suggestion.id])
  const { data: streak } = await client.from('glinto_user_streaks').select('total_xp, current_streak').single()
  expect(streak).toEqual({ total_xp: 5, current_streak: 1 })

  const share = () =>
    client.rpc('track_glinto_activity', { p_type: 'post_shared', p_suggestion_id: one.suggestion.id }).throwOnError()
  expect((await share()).data).toEqual([{ xp_earned: 25, badge_id: 'first_video' }])
  expect((await share()).data).toEqual([{ xp_earned: 0, badge_id: null }])
})

it('lets administrators hand a post to the team, and each colleague say once that they shared it', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const newPost = async ({ client }: Person) => {
    const row = { headline: 'Five glazes', caption: 'Which one?', hashtags: ['#kiln'], scheduled_date: dayIn(3) }
    return (await client.from('glinto_content_suggestions').insert(row).select('id').single().throwOnError()).data.id
  }
  const picture = `/storage/v1/object/public/document-images/${workspaceId}/mug.png`
  const send = async (person: Person, suggestionId: string, address = picture) =>
    callFunction(person.client, 'glinto-distribute-to-team', {
      suggestionId,
      workspace_id: workspaceId,
      picture: address,
    })
  const post = await newPost(owner)
  expect(await send(editor, await newPost(editor))).toEqual({ refused: 403 })
  expect(await send(editor, post)).toEqual({ refused: 404 })
  expect(await send(owner, post, 'https://elsewhere.example/mug.png')).toEqual({ refused: 400 })
  expect(await send(owner, post, `https://elsewhere.example${picture}`)).toEqual({ recipientCount: 1 })

  const { data: news } = await editor.client.from('notifications').select('link').eq('type', 'short_post_sent').single()
  const id = news?.link?.split('/').at(-1) ?? ''
  const share = ({ client }: Person) => client.rpc('share_glinto_distribution', { p_id: id })
  expect((await share(editor)).data).toMatchObject([{ xp_earned: 25 }])
  expect((await share(editor)).data).toMatchObject([{ xp_earned: 0 }])
  expect((await share(owner)).error?.message).toBe('This post was not sent to you')
  const { data: sent } = await owner.client
    .from('glinto_distributions')
    .select('shared_by, media_url')
    .eq('id', id)
    .single()
  expect(sent).toEqual({ shared_by: [editor.userId], media_url: picture })
  // It counts on the day on which it was passed on, whenever it was sent.
  await backendItself().from('glinto_distributions').update({ created_at: '2024-01-01' }).eq('id', id).throwOnError()
  const { data: activity } = await owner.client.rpc('glinto_team_activity', { p_workspace_id: workspaceId })
  expect(activity?.find(({ user_id }) => user_id === editor.userId)?.passed_on).toBe(1)
})

it('leads the entry of a post in the content planner along, but for what somebody has changed there', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client } = people.owner
  const row = { headline: 'Five glazes', scheduled_date: dayIn(3) }
  const { data: post } = await client
    .from('glinto_content_suggestions')
    .insert(row)
    .select('id')
    .single()
    .throwOnError()
  const put = () => callFunction(client, 'glinto-publish-to-marketing', { suggestionId: post.id, workspace_id })
  const change = (changes: object) =>
    client.from('glinto_content_suggestions').update(changes).eq('id', post.id).throwOnError()
  const plan = people.editor.client.from('content_calendar_items')
  const entries = async () => (await plan.select('title, due_date, status').throwOnError()).data
  await put()
  await put()
  expect(await entries()).toEqual([{ title: 'Five glazes', due_date: dayIn(3), status: 'in_progress' }])
  await change({ scheduled_date: dayIn(5), headline: 'Six glazes' })
  expect(await entries()).toMatchObject([{ title: 'Six glazes', due_date: dayIn(5) }])
  await plan
    .update({ due_date: dayIn(9) })
    .eq('workspace_id', workspace_id)
    .throwOnError()
  await change({ scheduled_date: dayIn(6), status: 'shared' })
  await put()
  expect(await entries()).toEqual([{ title: 'Six glazes', due_date: dayIn(9), status: 'done' }])
  await client.from('glinto_content_suggestions').delete().eq('id', post.id).throwOnError()
  expect(await entries()).toEqual([])
})

it('shortens a script to its first and last thought', () => {
  const script = '[Smile]\nHello there. I am Aiko.\n\nMiddle.\n\n[Wave]\nBye! See you.'
  expect(shortened(script)).toBe('[Smile]\nHello there.\n\n[Wave]\nBye!')
})
