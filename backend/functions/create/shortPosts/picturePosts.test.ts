import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newPerson>>

const picture = new Blob(['a picture'], { type: 'image/png' })

async function storePicture({ client }: Person, workspaceId: string): Promise<string> {
  const name = `${workspaceId}/${crypto.randomUUID()}/slide-1.png`
  expect((await client.storage.from('carousel-images').upload(name, picture)).error).toBeNull()
  return name
}

const addPost = async ({ client }: Person, workspace_id: string, about: object = {}) => {
  const row = { headline: 'Five glazes', content_type: 'carousel', workspace_id, ...about }
  const { data } = await client.from('glinto_content_suggestions').insert(row).select('id').single().throwOnError()
  return data.id
}
const isThere = async (name: string) =>
  (await backendItself().storage.from('carousel-images').download(name)).error === null

it('takes the pictures of a post along when it is deleted, but none of somebody else that it names', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const [own, foreign, dropped] = await Promise.all([
    storePicture(owner, workspaceId),
    storePicture(editor, workspaceId),
    storePicture(owner, workspaceId),
  ])
  const slides = [own, foreign, dropped].map((name) => ({ picture: name }))
  const id = await addPost(owner, workspaceId, { picture_data: { slides } })
  const posts = () => owner.client.from('glinto_content_suggestions')
  await posts()
    .update({ picture_data: { slides: slides.slice(0, 2) } })
    .eq('id', id)
    .throwOnError()
  await runJobs('remove-files')
  expect(await isThere(dropped)).toBe(true)
  await runJobs('remove-files', new Date(Date.now() + 2 * 86_400_000), workspaceId)
  expect(await Promise.all([own, foreign, dropped].map(isThere))).toEqual([true, true, false])

  await posts().delete().eq('id', id).throwOnError()
  await runJobs('remove-files')
  expect(await Promise.all([own, foreign].map(isThere))).toEqual([false, true])
})

const newsOf = async ({ client }: Person) => {
  const news = client.from('notifications').select('type').like('type', '%short_post%')
  return (await news.order('created_at').throwOnError()).data.map(({ type }) => type)
}

it('tells of a new growth plan once, and only whoever asks', async () => {
  const [person, other] = await Promise.all([newPerson(), newPerson()])
  const ask = () =>
    callFunction(person.client, 'glinto-trigger-notification', { trigger: 'weekly_summary', userId: other.userId })
  expect(await ask()).toEqual({ success: false })
  for (const { client } of [person, other])
    await client.from('glinto_creator_profiles').insert({ onboarded_at: new Date().toISOString() }).throwOnError()
  expect([await ask(), await ask()]).toEqual([{ success: true }, { success: false }])
  expect([await newsOf(person), await newsOf(other)]).toEqual([['short_post_plan'], []])
})

it('tells nobody of what they have switched off', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  await editor.client.from('glinto_notification_preferences').insert({ short_post_sent: false }).throwOnError()
  const id = await addPost(owner, workspaceId)
  await callFunction(owner.client, 'glinto-distribute-to-team', { suggestionId: id, workspace_id: workspaceId })
  expect([await newsOf(editor), await newsOf(viewer)]).toEqual([[], ['short_post_sent']])

  await viewer.client.from('glinto_notification_preferences').insert({ post_reminder: false }).throwOnError()
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10)
  const planned = {
    scheduled_date: tomorrow,
    record_by_date: tomorrow,
    notify_post_reminder: true,
    notify_record_reminder: true,
  }
  await addPost(viewer, workspaceId, planned)
  await runJobs('remind-of-short-post', new Date(Date.now() + 3 * 86_400_000))
  expect(await newsOf(viewer)).toEqual(['short_post_sent', 'reminder_short_post'])
})

it('shows administrators what their team made this month, and nobody else', async () => {
  const { workspaceId, people } = await newTeam('admin', 'editor')
  const { admin, editor } = people
  const id = await addPost(editor, workspaceId)
  await editor.client.rpc('track_glinto_activity', { p_type: 'carousel_created', p_suggestion_id: id }).throwOnError()
  await callFunction(editor.client, 'glinto-update-suggestion-status', { suggestionId: id, status: 'shared' })
  const read = ({ client }: Person) => client.rpc('glinto_team_activity', { p_workspace_id: workspaceId })
  const { data } = await read(admin)
  expect(data?.find(({ user_id }) => user_id === editor.userId)).toMatchObject({ films: 0, pictures: 1, shared: 1 })
  expect((await read(editor)).error?.code).toBe('42501')
})

it('writes a plain caption and judges a take without AI, and says so', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const rules = { workspace_id: workspaceId, always_tags: ['#haldenceramics'], banned_tags: ['#cheap'] }
  await client.from('brand_hashtag_sets').insert(rules).throwOnError()
  const asked = { type: 'caption', headline: 'Blue', quoteText: 'Blue is never the same #cheap' }
  const { data } = await client.functions.invoke('glinto-generate-static-content', {
    body: asked,
    headers: { 'x-omnar-tenant-id': workspaceId },
  })
  expect(data).toMatchObject({ is_plain: true, hashtags: ['#haldenceramics'] })
  expect(data.caption).not.toContain('#cheap')

  const take = { transcript: 'Um, um. Blue. Glaze.', exerciseType: 'product', exerciseTitle: 'Explain', duration: 60 }
  const { feedback } = await callFunction(client, 'glinto-analyze-practice', take)
  expect(feedback.is_plain).toBe(true)
  expect(feedback.improvements).toHaveLength(2)
})

it('lets only those who run the platform change how the coach works, within limits', async () => {
  const [person, operator] = await Promise.all([newPerson(), newPerson()])
  const staff = { user_id: operator.userId, role: 'operations', is_active: true }
  await backendItself().from('platform_users').insert(staff).throwOnError()
  const change = ({ client }: Person, body: object) => callFunction(client, 'glinto-admin-settings', body)
  expect(await change(person, { key: 'ideas_per_day', value: 4 })).toEqual({ refused: 403 })
  expect(await change(operator, { key: 'ideas_per_day', value: 40 })).toEqual({ refused: 400 })
  expect(await change(operator, { key: 'price', value: 1 })).toEqual({ refused: 400 })
  expect(await change(operator, { key: 'ideas_per_day', value: 4 })).toEqual({ success: true })
  expect(await callFunction(operator.client, 'glinto-admin-check', {})).toMatchObject({
    isAdmin: true,
    isSuperAdmin: false,
  })
  expect((await callFunction(operator.client, 'glinto-admin-analytics', {})).weeks).toHaveLength(8)

  const roles = () => person.client.from('glinto_user_roles')
  expect((await roles().insert({ role: 'tester' })).error?.code).toBe('42501')
  await operator.client.rpc('name_glinto_tester', { p_email: person.email.toUpperCase() }).throwOnError()
  expect((await roles().select('role').throwOnError()).data).toEqual([{ role: 'tester' }])
})
