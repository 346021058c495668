import { expect, it } from 'vitest'
import type { Json } from '~/packages/db/database.types'
import { callFunction, newTeam, runJobs } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newTeam<'owner'>>>['people']['owner']

const film = new Blob(['take one'], { type: 'video/mp4' })

async function newFilmedPost({ client, userId }: Person) {
  const id = crypto.randomUUID()
  const path = `${userId}/${id}/video.mp4`
  await client.from('glinto_content_suggestions').insert({ id, headline: 'Kiln' }).throwOnError()
  expect((await client.storage.from('content-media').upload(path, film)).error).toBeNull()
  await client.from('glinto_content_suggestions').update({ cloud_video_url: path }).eq('id', id).throwOnError()
  return { id, path }
}

it('opens the film of a post to those who were sent it, as long as the post is there', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const stranger = (await newTeam('owner')).people.owner
  const [sent, unsent] = [await newFilmedPost(owner), await newFilmedPost(owner)]
  const isSeen = async ({ client }: Person, path: string) =>
    (await client.storage.from('content-media').download(path)).error === null
  expect(await isSeen(editor, sent.path)).toBe(false)

  await callFunction(owner.client, 'glinto-distribute-to-team', { suggestionId: sent.id, workspace_id })
  const seen = [isSeen(editor, sent.path), isSeen(editor, unsent.path), isSeen(stranger, sent.path)]
  expect(await Promise.all(seen)).toEqual([true, false, false])
  const sentPost = async () =>
    (await editor.client.from('glinto_distributions').select('video_url').eq('suggestion_id', sent.id).single()).data
  expect(await sentPost()).toEqual({ video_url: sent.path })

  await owner.client.from('glinto_content_suggestions').delete().eq('id', sent.id).throwOnError()
  await runJobs('remove-files')
  expect(await sentPost()).toEqual({ video_url: null })
  expect([await isSeen(owner, sent.path), await isSeen(owner, unsent.path)]).toEqual([false, true])
})

it('keeps from colleagues what was bleeped, until the film itself has the bleep', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const { id, path } = await newFilmedPost(owner)
  const plainVideo = path.replace('video.', 'plain.')
  expect((await owner.client.storage.from('content-media').upload(plainVideo, film)).error).toBeNull()
  const caption = (caption_data: Json) =>
    owner.client.from('glinto_content_suggestions').update({ caption_data }).eq('id', id).throwOnError()
  const send = () => callFunction(owner.client, 'glinto-distribute-to-team', { suggestionId: id, workspace_id })
  const isSeen = async (name: string) =>
    (await editor.client.storage.from('content-media').download(name)).error === null

  await caption({ censoredWordIndices: [3] })
  expect(await send()).toEqual({ refused: 409 })
  await caption({ censoredWordIndices: [3], plainVideo, isBurnt: true })
  expect(await send()).toEqual({ recipientCount: 1 })
  expect([await isSeen(path), await isSeen(plainVideo)]).toEqual([true, false])
  await caption({ censoredWordIndices: [3, 4], plainVideo, isBurnt: false })
  expect(await isSeen(path)).toBe(false)
})

it('opens no film of somebody else by naming it in a post of one’s own', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const { path } = await newFilmedPost(editor)
  const { id } = await newFilmedPost(owner)
  await owner.client.from('glinto_content_suggestions').update({ cloud_video_url: path }).eq('id', id).throwOnError()
  await callFunction(owner.client, 'glinto-distribute-to-team', { suggestionId: id, workspace_id })
  expect((await viewer.client.storage.from('content-media').download(path)).error).not.toBeNull()
})
