/*
 * Checks that a scheduled message goes out once when it is due, and that a failed one gives its
 * reason and can be tried again. The editor schedules an hour ahead, then moves the time to now,
 * and the sending is started by the job, by the function, or by both at once. The viewer makes the
 * channels and reads what arrived, while the editor reads the state of the scheduled row. Each
 * test has its own channel in one shared workspace.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('editor', 'viewer')
const { editor, viewer } = people

async function newChannel() {
  const p_member_ids = [editor.userId, viewer.userId]
  const asked = { p_workspace_id: workspace_id, p_name: crypto.randomUUID(), p_type: 'private', p_member_ids }
  return (await viewer.client.rpc('create_chat_channel', asked).throwOnError()).data
}

const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString()

/**
 * An hour ahead by default, so nothing is due until a test moves the time with change.
 */
async function schedule(channel_id: string, values: object = {}) {
  const row = { workspace_id, channel_id, content: 'Cone 6?', scheduled_at: inMinutes(60), ...values }
  return (await editor.client.from('chat_scheduled_messages').insert(row).select('id').single().throwOnError()).data.id
}
/**
 * Returned without throwing, so a caller can either demand success or look at the error.
 */
const change = (id: string, values: object) => editor.client.from('chat_scheduled_messages').update(values).eq('id', id)
const stateOf = async (id: string) => {
  const row = editor.client.from('chat_scheduled_messages').select('status, failure, content').eq('id', id)
  return (await row.single().throwOnError()).data
}
/**
 * Read as the viewer, who stays a member even when the editor has left the channel.
 */
const sentIn = async (channel: string) =>
  (await viewer.client.from('chat_messages').select('id, user_id, content').eq('channel_id', channel).throwOnError())
    .data

it('sends a message once at its time, as its author has left it, and tells those whom it names', async () => {
  const channel = await newChannel()
  const id = await schedule(channel)
  await runJobs('send-scheduled-message')
  expect(await sentIn(channel)).toEqual([])

  const content = `Cone 7, @[Viewer](${viewer.userId})`
  await change(id, { content, mentions: [viewer.userId], scheduled_at: inMinutes(0) }).throwOnError()
  // Job and function run at the same time over the same due row, and still only one message may
  // appear. It carries the id of the scheduled row.
  await Promise.all([runJobs('send-scheduled-message'), callFunction(editor.client, 'send-scheduled-messages', {})])
  await expect.poll(() => sentIn(channel)).toEqual([{ id, user_id: editor.userId, content }])
  // Once sent, the scheduled row gives up its text; the message itself holds it from then on.
  expect(await stateOf(id)).toEqual({ status: 'sent', failure: null, content: '' })
  const news = viewer.client.from('notifications').select('type').eq('details->>message_id', id)
  expect((await news).data).toEqual([{ type: 'chat_mention' }])
  expect((await change(id, { content: 'Too late' })).error?.message).toBe('This message has been sent already')
  // The log does not say that its author signed in for it.
  const signIns = backendItself().from('identity_audit_log').select('id').eq('user_id', editor.userId)
  expect((await signIns.throwOnError()).data).toEqual([])
})

it('calls those who are there when a message for "@here" goes out', async () => {
  const channel = await newChannel()
  const room = viewer.client.channel(`presence:${workspace_id}:people`, {
    config: { private: true, presence: { key: viewer.userId } },
  })
  // Resolves only after track has gone through. Subscribing alone does not announce the viewer,
  // and the message could go out before they count as being there.
  await new Promise<void>((resolve) => {
    room.subscribe((status) => {
      if (status === 'SUBSCRIBED') void room.track({}).then(() => resolve())
    })
  })
  const id = await schedule(channel, { content: '@here Cone 7', broadcast_mention_types: ['here'] })
  await change(id, { scheduled_at: inMinutes(0) }).throwOnError()
  await runJobs('send-scheduled-message')
  const sent = viewer.client.from('chat_messages').select('mentions').eq('id', id)
  await expect.poll(async () => (await sent).data).toEqual([{ mentions: [viewer.userId] }])
  await viewer.client.removeChannel(room)
})

it('says why a message could not be sent, and tries again once its author has chosen another time', async () => {
  const channel = await newChannel()
  const id = await schedule(channel)
  // The editor leaves after scheduling, so the right to write must be judged at the time of
  // sending.
  await editor.client.rpc('leave_channel', { p_channel_id: channel }).throwOnError()
  await change(id, { scheduled_at: inMinutes(0) }).throwOnError()
  await callFunction(editor.client, 'send-scheduled-messages', {})
  // Unlike a sent message, a failed one keeps its text, which the second attempt needs.
  expect(await stateOf(id)).toMatchObject({
    status: 'failed',
    failure: 'You can no longer write in this conversation',
    content: 'Cone 6?',
  })
  const news = () => editor.client.from('notifications').select('message').eq('type', 'chat_not_sent')
  expect((await news()).data).toEqual([{ message: 'Cone 6?' }])

  const back = { workspace_id, channel_id: channel, user_id: editor.userId }
  await viewer.client.from('chat_channel_members').insert(back).throwOnError()
  // Choosing a new time is all the author does; that alone must make the failed row due again.
  await change(id, { scheduled_at: inMinutes(0) }).throwOnError()
  await callFunction(editor.client, 'send-scheduled-messages', {})
  // Success also takes away the notification about the earlier failure.
  expect([(await sentIn(channel)).length, (await news()).data]).toEqual([1, []])
})
