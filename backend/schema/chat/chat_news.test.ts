/*
 * Checks what chat tells a member they have missed, and what hiding or archiving a conversation
 * does. People act through their own signed-in clients, so a call succeeds or is refused by that
 * person's rights. One person writes, then another reads the result through chat_triage,
 * chat_activity or the lists of channels and threads. The workspace made at load time is shared,
 * and what one test leaves in it is still there for the next; the tests for reminders and for the
 * order of threads make teams of their own.
 */
import { expect, it } from 'vitest'
import { newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
const { owner, editor, viewer } = people
type Person = typeof owner
const asked = { p_workspace_id: workspace_id }

/**
 * The editor makes the channel, so the members passed in have been added by somebody else, which
 * is what gives them an invitation. The random name keeps channels in the shared workspace apart.
 */
async function newChannel(type: 'public' | 'private', ...members: Person[]) {
  const about = { p_name: crypto.randomUUID(), p_type: type, p_member_ids: members.map(({ userId }) => userId) }
  return (await editor.client.rpc('create_chat_channel', { ...asked, ...about }).throwOnError()).data
}

/**
 * The id is chosen here, so the caller can answer or look up the message without reading it back.
 * The values are spread last and can therefore replace the defaults, as the tests with their own
 * team do with workspace_id. A refused insert is thrown as it came, so that a test can match its
 * code.
 */
async function write({ client, userId: user_id }: Person, channel_id: string, values: object = {}) {
  const id = crypto.randomUUID()
  const row = { id, workspace_id, channel_id, user_id, content: 'Cone 6?', ...values }
  const { error } = await client.from('chat_messages').insert(row)
  if (error) throw error
  return id
}

const cards = async ({ client }: Person) => (await client.rpc('chat_triage', asked).throwOnError()).data
/**
 * Sorting makes the comparison independent of the order of the cards, and a kind with two cards
 * would show up twice.
 */
const kindsOf = async (person: Person) => (await cards(person)).map(({ kind }) => kind).sort()
/**
 * The card is looked up anew at each call, because finishing needs both its id and the created_at
 * it has at that moment.
 */
const finish = async (person: Person, kind: string) => {
  const card = (await cards(person)).find((one) => one.kind === kind)
  const done = { ...asked, p_id: card?.id ?? '', p_at: card?.created_at ?? '' }
  await person.client.rpc('finish_chat_card', done).throwOnError()
}

it('shows each thing that somebody missed until it is done, and a new one of its kind again', async () => {
  const channel = await newChannel('public', viewer)
  const closed = await newChannel('private', owner)
  // The viewer is named here but is not a member of this private channel. The list below holds one
  // mention, the one from the public channel.
  await write(editor, closed, { mentions: [viewer.userId] })
  const question = await write(viewer, channel)
  await editor.client.from('chat_reactions').insert({ workspace_id, message_id: question, emoji: '👍' })
  await write(editor, channel, { parent_id: question })
  await write(editor, channel, { mentions: [viewer.userId] })
  await write(editor, channel)
  expect(await kindsOf(viewer)).toEqual(['invitation', 'mention', 'reaction', 'thread', 'unread'])

  const unread = async () =>
    (await viewer.client.rpc('get_chat_unread_counts').throwOnError()).data.find((one) => one.channel_id === channel)
  // Being done with a card is not the same as having read the channel: two of the editor's three
  // messages there still count as unread, and the mention among them goes only when its own card
  // is finished.
  await finish(viewer, 'unread')
  expect(await unread()).toMatchObject({ unread_count: 2, unread_mentions: 1 })
  await finish(viewer, 'mention')
  expect(await unread()).toMatchObject({ unread_mentions: 0 })
  for (const kind of ['reaction', 'thread', 'invitation']) await finish(viewer, kind) // oxlint-disable-line no-await-in-loop
  expect(await kindsOf(viewer)).toEqual([])

  // A later answer in the same thread brings back the thread card alone; it raises neither an
  // unread nor an invitation card.
  await write(editor, channel, { parent_id: question })
  expect(await kindsOf(viewer)).toEqual(['thread'])
  const follows = viewer.client.from('chat_thread_participants')
  // An update that matches no row is no error by itself. Asking for the single changed row makes
  // the test fail here if nothing was muted.
  await follows.update({ is_muted: true }).eq('thread_id', question).select().single().throwOnError()
  expect(await kindsOf(viewer)).toEqual([])
  // Muting takes away the card only: the thread is still followed and still has something unread.
  const { data: threads } = await viewer.client.rpc('list_followed_threads', asked).throwOnError()
  expect(threads).toMatchObject([{ thread_id: question, has_unread: true, is_muted: true, is_open: true }])
})

it('has cards for reminders and invitations to meetings, until one is done with them', async () => {
  const team = await newTeam('owner', 'editor')
  const { owner: host, editor: guest } = team.people
  const about = { p_workspace_id: team.workspaceId }
  const list = async () => (await guest.client.rpc('chat_triage', about).throwOnError()).data
  const { data: channel } = await host.client
    .rpc('create_chat_channel', { ...about, p_name: 'Kiln', p_type: 'public' })
    .throwOnError()
  const message_id = await write(host, channel, { workspace_id: team.workspaceId })
  // The reminder is due at once, so the job run next finds it.
  const reminder = { workspace_id: team.workspaceId, message_id, remind_at: new Date().toISOString() }
  await guest.client.from('chat_message_reminders').insert(reminder).throwOnError()
  await runJobs('remind-of-message')
  const [start_time, end_time] = [24, 25].map((hours) => new Date(Date.now() + hours * 3_600_000).toISOString())
  const event = { title: 'Glazes', start_time: start_time!, end_time: end_time!, meeting_provider: 'zorvex' }
  const { data: planned } = await host.client
    .from('mail_calendar_events')
    .insert({ ...event, workspace_id: team.workspaceId, invited_member_ids: [guest.userId] })
    .select('id, meeting_code')
    .single()
    .throwOnError()
  const waiting = (await list()).filter(({ kind }) => kind === 'reminder' || kind === 'meeting')
  // Pairs are sorted by their text, which puts the meeting before the reminder whatever order the
  // cards came in.
  expect(waiting.map(({ kind, parts }) => [kind, parts]).sort()).toMatchObject([
    ['meeting', [{ text: 'Glazes', user_id: host.userId, code: planned.meeting_code }]],
    ['reminder', [{ id: message_id, text: 'Cone 6?' }]],
  ])
  const unread = async () => {
    const news = guest.client.from('notifications').select('type').in('type', ['chat_reminder', 'calendar_invite'])
    return (await news.eq('is_read', false).throwOnError()).data
  }
  // The news of an invitation leaves a moment after it.
  await expect.poll(unread).toHaveLength(2)
  // Finishing takes the id and time from the cards read above. It must also mark the matching
  // notifications as read, which the last check confirms.
  for (const { id, created_at } of waiting) {
    // oxlint-disable-next-line no-await-in-loop
    await guest.client.rpc('finish_chat_card', { ...about, p_id: id, p_at: created_at }).throwOnError()
  }
  expect((await list()).filter(({ kind }) => kind === 'reminder' || kind === 'meeting')).toEqual([])
  expect(await unread()).toEqual([])
})

it('lists threads with new answers first, then those with the latest', async () => {
  const { people: team, workspaceId } = await newTeam('owner', 'editor')
  const { data: channels } = await team.owner.client.from('chat_channels').select('id').eq('workspace_id', workspaceId)
  const say = (person: Person, parent_id?: string) =>
    write(person, channels?.[0]?.id ?? '', { workspace_id: workspaceId, parent_id })
  // The elements are awaited one after another, so the four questions have a definite order in
  // time.
  const [first, second, third, fourth] = [
    await say(team.owner),
    await say(team.owner),
    await say(team.owner),
    await say(team.owner),
  ]
  await say(team.editor, first)
  const read = await say(team.editor, second)
  await say(team.editor, third)
  const alsoRead = await say(team.editor, fourth)
  // The thread is marked by the id of its answer, not of its question. The second and fourth are
  // read, the first and third stay new.
  for (const p_message_id of [read, alsoRead]) await team.owner.client.rpc('mark_thread_read', { p_message_id }) // oxlint-disable-line no-await-in-loop
  const { data } = await team.owner.client.rpc('list_followed_threads', { p_workspace_id: workspaceId }).throwOnError()
  // Among the new ones the third was answered after the first, and among the read ones the fourth
  // after the second, which gives third, first, fourth, second.
  expect(data.map(({ thread_id }) => thread_id)).toEqual([third, first, fourth, second])
})

it('lists what happened by its kind, from what one reads, and what was cleared apart', async () => {
  const dm = { ...asked, p_user_ids: [owner.userId] }
  // This test opens only a direct conversation. The owner was added to a private channel by the
  // first test, in the same workspace, so run alone it starts from other data.
  const { data: channel } = await editor.client.rpc('create_or_get_dm_channel', dm).throwOnError()
  await write(editor, channel)
  // Cleared and uncleared entries come back in one list, told apart by is_cleared.
  const listed = async (isCleared: boolean) => {
    const { data } = await owner.client.rpc('chat_activity', asked).throwOnError()
    return data.filter(({ is_cleared }) => is_cleared === isCleared).map(({ type }) => type)
  }
  expect(await listed(false)).toEqual(['dm', 'invitation'])
  await owner.client.rpc('clear_chat_activity', { ...asked, p_items: ['dm'] }).throwOnError()
  expect([await listed(false), await listed(true)]).toEqual([['invitation'], ['dm']])
  // Clearing covers what has happened so far, so one more message brings the conversation back.
  await write(editor, channel)
  expect(await listed(false)).toEqual(['dm', 'invitation'])

  const stranger = await newTeam('owner')
  const { client } = stranger.people.owner
  // Somebody from another workspace gets an empty list, not an error; with an error, data would be
  // null and the check would fail.
  expect((await client.rpc('chat_activity', asked)).data).toEqual([])
  expect((await client.rpc('chat_triage', asked)).data).toEqual([])
})

it('brings a hidden conversation back with the next message', async () => {
  const dm = { ...asked, p_user_ids: [viewer.userId] }
  const { data: id } = await owner.client.rpc('create_or_get_dm_channel', dm).throwOnError()
  const mine = { channel_id: id, user_id: owner.userId }
  // Hiding is set on the owner's own membership, so it concerns nobody else. The request goes out
  // only when it is awaited on the next line.
  const hide = owner.client.from('chat_channel_members').update({ hidden_at: new Date().toISOString() }).match(mine)
  await hide.select().single().throwOnError()
  const isHidden = async () => {
    const { data } = await owner.client.rpc('list_chat_channels', asked).throwOnError()
    // A hidden conversation is still listed, with hidden_at filled in; the list is not shortened.
    return Boolean(data.find((channel) => channel.id === id)?.hidden_at)
  }
  expect(await isHidden()).toBe(true)
  await write(viewer, id)
  expect(await isHidden()).toBe(false)
})

it('lets administrators archive a channel, in which nobody writes then, and members still read', async () => {
  const channel = await newChannel('public', viewer, owner)
  const message = await write(viewer, channel)
  const archive = ({ client }: Person) => client.from('chat_channels').update({ is_archived: true }).eq('id', channel)
  // Having made the channel does not help the editor: archiving depends on the role in the
  // workspace.
  expect((await archive(editor)).error?.message).toContain('Only administrators')
  expect((await archive(owner)).error).toBeNull()
  // 42501 is the Postgres code for insufficient privilege, which row-level security also raises.
  // Answers in a thread are refused just like new messages.
  await expect(write(viewer, channel)).rejects.toMatchObject({ code: '42501' })
  await expect(write(viewer, channel, { parent_id: message })).rejects.toMatchObject({ code: '42501' })
  const { data } = await viewer.client.from('chat_messages').select('id').eq('channel_id', channel).throwOnError()
  // The one message from before is readable, and neither refused attempt has left a row.
  expect(data).toEqual([{ id: message }])
})
