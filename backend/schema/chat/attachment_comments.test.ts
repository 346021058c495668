/*
 * Exercises comments on chat attachments, and the removal of uploaded files, through the clients
 * of three people in one workspace. Both tests follow a file the same way: it is uploaded to the
 * assets bucket, named by its storage key in a message, and looked for again after the message or
 * channel is deleted and the remove-files job has run. The workspace is made once and shared, so
 * each test brings its own channels.
 */
import { expect, it } from 'vitest'
import { newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
const { owner, editor, viewer } = people
type Person = typeof owner

it('keeps what is said about a picture to those who read its message, and lets it go with the picture', async () => {
  // The viewer is a member and the owner is not, which makes the owner the outsider in the checks
  // below.
  const asked = { p_workspace_id: workspace_id, p_name: 'glazes', p_type: 'private', p_member_ids: [viewer.userId] }
  const { data: channel_id } = await editor.client.rpc('create_chat_channel', asked).throwOnError()
  const storage_key = `${editor.userId}/chat/${crypto.randomUUID()}.png`
  await editor.client.storage.from('assets').upload(storage_key, 'Blue')
  const attachments = [{ id: 'blue', name: 'Blue.png', type: 'image/png', size: 4, storage_key }]
  // The count of 9 is made up by the sender. After one real comment the state must read { blue: 1
  // }, so a count sent along has no weight.
  const row = {
    workspace_id,
    channel_id,
    user_id: editor.userId,
    content: '',
    attachments,
    comment_counts: { blue: 9 },
  }
  const { data: message } = await editor.client.from('chat_messages').insert(row).select().single().throwOnError()

  const comment = ({ client }: Person, attachment_id = 'blue') => {
    const said = { workspace_id, message_id: message.id, attachment_id, content: `@[Owner](${owner.userId}) darker` }
    return client.from('attachment_comments').insert(said).select('id').single()
  }
  const { data: own } = await comment(viewer).throwOnError()
  // 42501 is the Postgres code for insufficient privilege. The owner cannot read the message, and
  // red is no attachment of it.
  expect((await comment(owner)).error?.code).toBe('42501')
  expect((await comment(viewer, 'red')).error?.code).toBe('42501')

  // Where the message is hidden the query gives an empty list, so the second value is undefined
  // and not an error.
  const state = async ({ client }: Person) => [
    (await client.from('attachment_comments').select('id').throwOnError()).data.length,
    (await client.from('chat_messages').select('comment_counts').eq('id', message.id)).data?.[0]?.comment_counts,
  ]
  expect([await state(editor), await state(owner)]).toEqual([
    [1, { blue: 1 }],
    [0, undefined],
  ])
  const { data: told } = await viewer.client.functions.invoke('notify-comment-mentions', {
    body: {
      workspace_id,
      entity_type: 'channel',
      entity_id: channel_id,
      entity_label: 'file',
      comment_id: own.id,
      comment_html: 'darker',
      mentioned_user_ids: [owner.userId, editor.userId],
    },
  })
  // Of the two people named only the editor can read the channel. The owner is handed back under
  // closed.
  expect(told).toEqual({ told: 1, closed: [owner.userId] })

  const remove = ({ client }: Person) => client.from('attachment_comments').delete().eq('id', own.id).select()
  // Writing the message gives no right over comments on it: the editor's delete matches no row,
  // which shows as an empty list.
  expect((await remove(editor)).data).toEqual([])
  await editor.client.from('chat_messages').update({ is_deleted: true }).eq('id', message.id).throwOnError()
  expect(await state(viewer)).toEqual([0, null])
  await runJobs('remove-files')
  expect((await editor.client.storage.from('assets').download(storage_key)).error).not.toBeNull()
})

it('removes the files of a deleted channel, but none that was passed on', async () => {
  const asked = { p_workspace_id: workspace_id, p_name: 'kilns' }
  const { data: gone } = await editor.client.rpc('create_chat_channel', asked).throwOnError()
  const { data: kept } = await editor.client.rpc('create_chat_channel', { ...asked, p_name: 'ovens' }).throwOnError()
  const files = editor.client.storage.from('assets')
  const send = async (storage_key: string, channels: string[]) => {
    await files.upload(storage_key, 'Hot')
    const attachments = [{ id: storage_key, name: 'a.txt', type: 'text/plain', size: 3, storage_key }]
    const row = { workspace_id, user_id: editor.userId, content: '', attachments }
    // One row for each channel, all naming the same stored file.
    const rows = channels.map((channel_id) => ({ ...row, channel_id }))
    await editor.client.from('chat_messages').insert(rows).throwOnError()
  }
  const [only, passedOn] = ['only', 'passed'].map((name) => `${editor.userId}/chat/${name}.txt`) as [string, string]
  await send(only, [gone])
  await send(passedOn, [gone, kept])
  await owner.client.from('chat_channels').delete().eq('id', gone).throwOnError()
  await runJobs('remove-files')
  const isThere = async (key: string) => (await files.download(key)).error === null
  // The second file survives because the message in the kept channel still names it.
  expect([await isThere(only), await isThere(passedOn)]).toEqual([false, true])
})
