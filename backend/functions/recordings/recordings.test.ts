import { beforeAll, expect, it } from 'vitest'
import { callFunction, newTeam, newVisitor, runJobs } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'editor')
})

async function newFilm(visibility: 'workspace' | 'private' = 'workspace') {
  const id = crypto.randomUUID()
  const { client, userId } = team.people.owner
  const storage_path = `${userId}/social_recordings/${id}/film.webm`
  await client.storage.from('recordings').upload(storage_path, new Blob(['film'], { type: 'video/webm' }))
  const row = { id, workspace_id: team.workspaceId, title: 'Glazing', storage_path, visibility }
  await client.from('social_recordings').insert(row).throwOnError()
  const { secret } = await callFunction(client, 'link-address', { kind: 'film', id })
  return { id, link: String(secret) }
}

const guest = 'browser-of-ingrid'
const visit = (link: string, body: object) => callFunction(newVisitor(), 'film-visitor', { link, ...body })
const said = { action: 'comment', guest, name: 'Ingrid', text: 'Is it this thick?', timestamp_seconds: 83 }
const news = async (person: 'owner' | 'editor') => {
  const read = team.people[person].client.from('notifications').select('type, title, link').order('created_at')
  return (await read.throwOnError()).data
}

it('lets people outside watch a film and comment on a moment of it, and tells its owner once', async () => {
  const { id, link } = await newFilm()
  const film = await visit(link, { action: 'open' })
  expect(film).toMatchObject({ title: 'Glazing', comments: [] })
  expect(await (await fetch(film.src)).text()).toBe('film')
  await visit(link, { action: 'play' })

  const comment = { id: crypto.randomUUID(), ...said }
  for (let tries = 0; tries < 2; tries++)
    expect(await visit(link, comment)).toMatchObject({ comment: { user_id: null } })
  expect(await visit(link, { action: 'react', id: comment.id, guest, emoji: '👍' })).toEqual({
    reactions: { '👍': [guest] },
  })
  expect(await news('owner')).toEqual([
    { type: 'film_comment', title: 'Ingrid commented on Glazing', link: `/create/social/r/${id}?t=83` },
  ])
  const read = team.people.editor.client.from('social_recordings').select('view_count').eq('id', id)
  expect((await read.throwOnError()).data).toEqual([{ view_count: 1 }])

  const off = team.people.owner.client.from('social_recordings').update({ is_active: false }).eq('id', id)
  expect((await off.select('status').single().throwOnError()).data).toEqual({ status: null })
  expect(await visit(link, { action: 'open' })).toEqual({ refused: 404 })
})

it('lets colleagues speak in their own name alone, and names them where they may watch', async () => {
  const { owner, editor } = team.people
  const { id } = await newFilm()
  const comment = {
    id: crypto.randomUUID(),
    workspace_id: team.workspaceId,
    recording_id: id,
    text: 'Look, @editor',
    user_id: editor.userId,
    author_name: 'Somebody else',
    mentioned_user_ids: [editor.userId],
  }
  const added = await owner.client
    .from('social_recording_comments')
    .insert(comment)
    .select('user_id, author_name')
    .single()
  expect(added.data).toEqual({ user_id: owner.userId, author_name: 'owner' })
  for (const told of [1, 0]) {
    expect(await callFunction(owner.client, 'notify-recording-comment', { comment_id: comment.id })).toEqual({ told })
  }
  expect(await news('editor')).toMatchObject([{ type: 'mention', link: `/create/social/r/${id}` }])

  const closed = await newFilm('private')
  expect((await editor.client.from('social_recordings').select('id').eq('id', closed.id)).data).toEqual([])
  const other = { ...comment, id: crypto.randomUUID(), recording_id: closed.id }
  await owner.client.from('social_recording_comments').insert(other).throwOnError()
  expect(await callFunction(owner.client, 'notify-recording-comment', { comment_id: other.id })).toEqual({ told: 0 })
})

it('says what is missing where nobody can write down what is said', async () => {
  const { id } = await newFilm()
  const { owner, editor } = team.people
  const write = (client: typeof owner.client) => client.rpc('write_down_film', { p_recording_id: id })
  expect((await write(editor.client)).error?.code).toBe('42501')
  await write(owner.client).throwOnError()
  await runJobs('write-down-film')
  const read = owner.client.from('social_recordings').select('status, problem').eq('id', id)
  expect((await read.throwOnError()).data).toEqual([{ status: 'shared', problem: 'not connected' }])
})

it('tells once that a colleague has watched, and what a link leads to only those who may watch', async () => {
  const { owner, editor } = team.people
  const { id, link } = await newFilm()
  const closed = await newFilm('private')
  for (let plays = 0; plays < 2; plays++)
    await editor.client.rpc('count_film_play', { p_recording_id: id }).throwOnError() // oxlint-disable-line no-await-in-loop
  const asked = { p_workspace_id: team.workspaceId, p_kinds: ['recording'] }
  const { data: activity } = await owner.client.rpc('chat_activity', asked).throwOnError()
  expect(activity).toMatchObject([{ channel_id: id, user_id: editor.userId, content: 'Glazing' }])
  const before = { ...asked, p_before: activity[0]!.created_at }
  expect((await owner.client.rpc('chat_activity', before).throwOnError()).data).toEqual([])

  const preview = async (wish: object) => (await editor.client.rpc('preview_film', wish).throwOnError()).data
  expect(await preview({ p_id: id })).toMatchObject([{ title: 'Glazing', author: 'owner', view_count: 2 }])
  expect(await preview({ p_link: link })).toHaveLength(1)
  expect(await preview({ p_id: closed.id })).toEqual([])
  // Its link was given away on purpose.
  expect(await preview({ p_link: closed.link })).toHaveLength(1)
  const stranger = await newTeam('owner')
  expect((await stranger.people.owner.client.rpc('preview_film', { p_id: id }).throwOnError()).data).toEqual([])
})

it('leaves what somebody had to themselves to administrators once they have left, and to nobody before', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const id = crypto.randomUUID()
  const storage_path = `${editor.userId}/social_recordings/${id}/film.webm`
  const files = (person: typeof owner) => person.client.storage.from('recordings')
  await files(editor).upload(storage_path, new Blob(['film'], { type: 'video/webm' }))
  const film = { id, workspace_id, title: 'Glazing', storage_path, visibility: 'private' }
  await editor.client.from('social_recordings').insert(film).throwOnError()
  await editor.client
    .from('collections')
    .insert({ workspace_id, name: 'For later', visibility: 'private' })
    .throwOnError()

  const seenBy = async (person: typeof owner) => {
    const collections = person.client.from('collections').select('name').eq('workspace_id', workspace_id)
    const preview = await person.client.rpc('preview_film', { p_id: id }).throwOnError()
    const { data: file } = await files(person).download(storage_path)
    return [preview.data.length, (await collections.throwOnError()).data.length, (await file?.text()) ?? '']
  }
  expect(await seenBy(owner)).toEqual([0, 0, ''])
  const leave = owner.client.from('memberships').update({ left_at: new Date().toISOString() })
  await leave.eq('user_id', editor.userId).select().single().throwOnError()
  expect(await seenBy(owner)).toEqual([1, 1, 'film'])
  expect(await seenBy(viewer)).toEqual([0, 0, ''])
  const gone = owner.client.from('social_recordings').delete().eq('id', id).select('title')
  expect((await gone.throwOnError()).data).toEqual([{ title: 'Glazing' }])
})
