/*
 * Checks the rules of chat by acting as an owner, an editor and a viewer, each with their own
 * client, so what a person may see or do is decided by the backend and not by the test. Most tests
 * share one workspace and make fresh channels in it; those that end a membership make a team of
 * their own. Writes that clients may not do, such as backdated notifications, go through
 * backendItself, and scheduled work is started with runJobs instead of being waited for.
 */
import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs, sentTo } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
const { owner, editor, viewer } = people
const ids = (...who: { userId: string }[]) => who.map(({ userId }) => userId)

/**
 * The editor makes the channel whoever the members are. The name is random because a name can be
 * used only once in a workspace.
 */
async function newChannel(type: 'public' | 'private', members = ids(editor)) {
  const asked = { p_workspace_id: workspace_id, p_name: crypto.randomUUID(), p_type: type, p_member_ids: members }
  return (await editor.client.rpc('create_chat_channel', asked).throwOnError()).data
}

type Person = typeof owner
/**
 * The id is chosen here, so it is known without reading the row back. A refused insert does not
 * throw: it comes back as problem, and a caller that ignores it will only notice in later checks.
 */
const write = ({ client, userId: user_id }: Person, channel_id: string, values: object = {}) => {
  const id = crypto.randomUUID()
  const row = { id, workspace_id, channel_id, user_id, content: 'Cone 6?', ...values }
  return client
    .from('chat_messages')
    .insert(row)
    .then(({ error }) => ({ id, problem: error?.message }))
}

it('keeps a private channel to its people, also from an administrator and from whoever left it', async () => {
  const channel = await newChannel('private', ids(viewer))
  const key = `${editor.userId}/chat/${crypto.randomUUID()}.txt`
  await editor.client.storage.from('assets').upload(key, 'Secret')
  const attachments = [{ id: '1', name: 'a.txt', type: 'text/plain', size: 6, storage_key: key }]
  await write(editor, channel, { attachments })
  // Gives the number of channels and messages found, and whether the file can be downloaded.
  // Hidden rows are simply missing, so they count as 0.
  const seenBy = async ({ client }: Person) => [
    (await client.from('chat_channels').select('name').eq('id', channel)).data?.length,
    (await client.from('chat_messages').select('content').eq('channel_id', channel)).data?.length,
    (await client.storage.from('assets').download(key)).error === null,
  ]
  expect(await seenBy(viewer)).toEqual([1, 1, true])
  expect(await seenBy(owner)).toEqual([0, 0, false])

  // Naming a file does not open it.
  const open = await newChannel('public')
  // The key is that of the editor's file in the private channel. Were this message accepted, the
  // owner could pass on a file that they could not download above.
  expect((await write(owner, open, { attachments })).problem).toBe('You may not share this file')

  await editor.client.rpc('leave_channel', { p_channel_id: channel }).throwOnError()
  // The third value is left out: the file lies in the editor's own folder, so leaving the channel
  // is not expected to settle whether they can open it.
  expect((await seenBy(editor)).slice(0, 2)).toEqual([0, 0])
  expect((await seenBy(viewer))[0]).toBe(1)
})

it('leaves no private channel without a leader, and puts one away in which nobody is left', async () => {
  // A separate team, because two memberships end here and the later tests still need the shared
  // editor and viewer.
  const team = await newTeam('owner', 'editor', 'viewer')
  const asked = { p_workspace_id: team.workspaceId, p_name: 'Secret glaze', p_type: 'private' }
  const { editor: maker, viewer: member } = team.people
  const made = maker.client.rpc('create_chat_channel', { ...asked, p_member_ids: ids(member) })
  const { data: channel } = await made.throwOnError()
  // Read as the backend, since after the second departure there is no member left through whom to
  // look.
  const read = async () => {
    const found = backendItself()
      .from('chat_channels')
      .select('is_archived, members:chat_channel_members(user_id, role)')
    return (await found.eq('id', channel).single().throwOnError()).data
  }
  const leave = ({ userId }: Person) =>
    backendItself()
      .from('memberships')
      .update({ left_at: new Date().toISOString() })
      .eq('user_id', userId)
      .throwOnError()
  await leave(maker)
  // The remaining member was added without a role and has now become admin.
  expect(await read()).toEqual({ is_archived: false, members: [{ user_id: member.userId, role: 'admin' }] })
  await leave(member)
  // With nobody to promote, the channel is archived but its row stays; otherwise single() would
  // throw.
  expect(await read()).toEqual({ is_archived: true, members: [] })
})

it('counts replies and reactions as they are, and lets only authors change what they said', async () => {
  const channel = await newChannel('public', ids(owner, viewer))
  // Both values are claims by the sender. The totals below are 2 and false, so neither the 7 nor
  // the pin is taken over.
  const { id: parent_id } = await write(editor, channel, { reply_count: 7, is_pinned: true })
  const { id: reply } = await write(viewer, channel, { parent_id })
  await write(owner, channel, { parent_id })
  const reaction = { workspace_id, message_id: parent_id, emoji: '👍' }
  await viewer.client.from('chat_reactions').insert({ ...reaction, user_id: viewer.userId })
  const twice = await viewer.client.from('chat_reactions').insert({ ...reaction, user_id: viewer.userId })
  const forOther = await viewer.client.from('chat_reactions').insert({ ...reaction, user_id: owner.userId })
  // 23505 is a unique violation, for the same emoji by the same person twice. 42501 is a refusal,
  // for reacting in the name of somebody else.
  expect([twice.error?.code, forOther.error?.code]).toEqual(['23505', '42501'])
  const totals = async () => {
    const row = owner.client.from('chat_messages').select('reply_count, reaction_counts, is_pinned').eq('id', parent_id)
    // The values come in the order of the selected columns: replies, reactions, pin.
    return Object.values((await row.single().throwOnError()).data)
  }
  expect(await totals()).toEqual([2, { '👍': 1 }, false])

  const remove = ({ client }: Person) =>
    client.from('chat_messages').update({ is_deleted: true }).eq('id', reply).select()
  // Even the workspace owner changes nothing in a reply by the viewer. The update finds no row, so
  // data is empty and there is no error to look for.
  expect((await remove(owner)).data).toEqual([])
  // Deleting keeps the row but empties its content.
  expect((await remove(viewer)).data).toMatchObject([{ content: '' }])
  await viewer.client.from('chat_reactions').delete().eq('message_id', parent_id)
  // Replies go from 2 to 1, and an emoji without reactions disappears from the counts instead of
  // staying at 0.
  expect(await totals()).toEqual([1, {}, false])

  const pin = ({ client }: Person) => client.rpc('chat_set_message_pin', { p_message_id: parent_id, p_pinned: true })
  // The viewer is an ordinary member, while the editor made the channel and may pin.
  expect((await pin(viewer)).error?.message).toContain('Only channel admins')
  expect((await pin(editor)).error).toBeNull()
})

it('finds the conversation of the same people again, whoever begins it, and tells what is new there', async () => {
  const begin = async ({ client }: Person, ...others: Person[]) =>
    (
      await client
        .rpc('create_or_get_dm_channel', { p_workspace_id: workspace_id, p_user_ids: ids(...others) })
        .throwOnError()
    ).data
  // Both calls run at once, from different people, in another order and with the editor named
  // twice. They must still end in one channel, so neither a race nor a duplicate may make a
  // second.
  const [first, again] = await Promise.all([begin(owner, editor, viewer), begin(viewer, owner, editor, editor)])
  expect(again).toBe(first)
  const pair = await begin(owner, editor)
  expect(pair).not.toBe(first)
  // A name is for groups.
  const p_name = ' Glazes '
  // The group of three takes the name, trimmed to Glazes. The pair ignores it and its settings
  // stay null.
  for (const others of [ids(editor, viewer), ids(editor)]) {
    const named = { p_workspace_id: workspace_id, p_user_ids: others, p_name }
    await owner.client.rpc('create_or_get_dm_channel', named).throwOnError() // oxlint-disable-line no-await-in-loop
  }
  const { data: channels } = await owner.client.from('chat_channels').select('id, settings').in('id', [first, pair])
  // A map, because the query sets no order for the two rows.
  expect(new Map(channels?.map(({ id, settings }) => [id, settings]))).toEqual(
    new Map([
      [first, { custom_name: 'Glazes' }],
      [pair, null],
    ]),
  )

  // "@here" calls those whom it names.
  const { id } = await write(owner, first, { mentions: ids(viewer), broadcast_mention_types: ['here'] })
  // A channel with nothing unread is missing from the counts, hence undefined for the owner, who
  // wrote the message.
  const unread = async ({ client }: Person) =>
    (await client.rpc('get_chat_unread_counts').throwOnError()).data.find(({ channel_id }) => channel_id === first)
  // The viewer is in mentions and gets 1 and 1. The editor gets the message as unread but no
  // mention, since the broadcast type alone calls nobody.
  expect([await unread(owner), await unread(viewer), await unread(editor)]).toMatchObject([
    undefined,
    { unread_count: 1, unread_mentions: 1 },
    { unread_count: 1, unread_mentions: 0 },
  ])
  // Whoever was there stays called when the words are mended.
  const mended = { content: 'Cone 7?', mentions: [], broadcast_mention_types: ['here'] }
  await owner.client.from('chat_messages').update(mended).eq('id', id).throwOnError()
  expect(await unread(viewer)).toMatchObject({ unread_mentions: 1 })
  const asked = { p_channel_id: first, p_message_id: id }
  await viewer.client.rpc('mark_channel_read', asked).throwOnError()
  expect(await unread(viewer)).toBeUndefined()
  const { data } = await viewer.client.rpc('mark_channel_unread', asked).throwOnError()
  // Marking from a message onwards includes that message, so both counts return to 1, the mention
  // too.
  expect(data).toEqual([{ unread_count: 1, unread_mentions: 1 }])
  const { data: news } = await viewer.client.from('notifications').select('type, details').eq('type', 'chat_mention')
  // One notification in all: neither the edit nor marking as read and unread added a second.
  expect(news).toEqual([{ type: 'chat_mention', details: { channel_id: first, message_id: id } }])
})

it('has everybody in #general, and gives each name to one channel', async () => {
  const rows = owner.client.from('chat_channels').select('id, member_count').eq('is_default', true)
  const { data: general } = await rows.single().throwOnError()
  // Owner, editor and viewer, none of whom was added by a call in this test.
  expect(general.member_count).toBe(3)
  const leave = await viewer.client.rpc('leave_channel', { p_channel_id: general.id })
  expect(leave.error?.message).toContain('Cannot leave the #general channel')
  const create = (p_name: string) =>
    viewer.client.rpc('create_chat_channel', { p_workspace_id: workspace_id, p_name, p_type: 'private' })
  // The leading space is dropped before names are compared, and a private channel clashes with a
  // public one just the same. The rename below shows that case does not matter either.
  expect((await create(' General')).error?.message).toBe('A channel called "General" already exists in this workspace')
  const channel = await newChannel('public')
  const rename = { name: 'GENERAL' }
  expect((await editor.client.from('chat_channels').update(rename).eq('id', channel)).error?.message).toContain(
    'exists',
  )
  const others = viewer.client.from('chat_channels').update({ is_archived: true }).eq('id', channel)
  // The viewer was not put into this channel, so the update touches no row and reports no error.
  expect((await others.select()).data).toEqual([])
})

it('finds messages by all their words, only where the person reads', async () => {
  const open = await newChannel('public', ids(viewer))
  const closed = await newChannel('private', ids(viewer))
  await write(editor, open, { content: '50% of the celadon: https://glaze.example' })
  await write(viewer, closed, { content: 'Celadon is 50 kr' })
  // Three letters are enough to tell the two messages apart: 50% is the one in the public channel,
  // Cel the one in the private channel.
  const find = async ({ client }: Person, p_words: string[], more = {}) => {
    const { data } = await client
      .rpc('search_chat_messages', { p_workspace_id: workspace_id, p_words, ...more })
      .throwOnError()
    return data.map(({ content }) => content.slice(0, 3))
  }
  // Both messages contain both words, in whatever case. The one written last comes first.
  expect(await find(viewer, ['CELADON', '50'])).toEqual(['Cel', '50%'])
  expect(await find(owner, ['celadon'])).toEqual(['50%'])
  // The percent sign is taken literally. As a wildcard it would also find the message that says 50
  // kr.
  expect(await find(viewer, ['50%'])).toEqual(['50%'])
  expect(await find(viewer, ['celadon'], { p_filters: ['has_link'], p_user_id: editor.userId })).toEqual(['50%'])
  expect(await find(viewer, ['celadon'], { p_channel_id: closed })).toEqual(['Cel'])

  // The same far back, where an index finds rare words, and short ones by another.
  const later = { workspace_id, channel_id: open, user_id: owner.userId, created_at: '2090-01-01', content: 'Full' }
  const many = Array.from({ length: 3001 }, () => later)
  await backendItself().from('chat_messages').insert(many).throwOnError()
  expect(await find(viewer, ['CELADON', '50'])).toEqual(['Cel', '50%'])
  // Parts of words count: 0 is found within 50 in both messages, but KR only in the private one.
  expect(await find(viewer, ['0', 'KR'])).toEqual(['Cel'])
  // All the rows that say Full are dated after the limit, so none is left.
  expect(await find(viewer, ['full'], { p_until: '2080-01-01' })).toEqual([])
})

it('answers for somebody who is away, once to each who writes directly, and tells who has read a message', async () => {
  const dm = { p_workspace_id: workspace_id, p_user_ids: ids(viewer) }
  const { data: channel } = await owner.client.rpc('create_or_get_dm_channel', dm).throwOnError()
  const answer = { workspace_id, trigger_type: 'away', message: 'Back on Monday', is_enabled: true }
  await viewer.client.from('chat_auto_responses').insert(answer).throwOnError()
  // The sender calls this an automatic reply. It is stored as false and still gets an answer, so
  // the flag cannot be used to avoid one.
  await write(owner, channel, { is_auto_reply: true })
  // The second message by the same person gets no further answer. Its id serves for marking the
  // channel as read below.
  const { id } = await write(owner, channel)
  await write(viewer, channel)
  const rows = owner.client.from('chat_messages').select('content, user_id, is_auto_reply').eq('channel_id', channel)
  const { data } = await rows.order('created_at').throwOnError()
  // In order: the owner's first message, the automatic answer, the owner's second message, and the
  // viewer's own.
  expect(data.map(({ content, is_auto_reply }) => [content, is_auto_reply])).toEqual([
    ['Cone 6?', false],
    ['Back on Monday', true],
    ['Cone 6?', false],
    ['Cone 6?', false],
  ])
  expect(data[1]?.user_id).toBe(viewer.userId)

  await viewer.client.rpc('mark_channel_read', { p_channel_id: channel, p_message_id: id }).throwOnError()
  const readers = async () =>
    (await owner.client.rpc('get_channel_readers', { p_channel_id: channel }).throwOnError()).data.map((r) => r.user_id)
  expect(await readers()).toEqual([viewer.userId])
  await viewer.client.from('profiles').update({ share_read_receipts: false }).eq('user_id', viewer.userId)
  // The viewer had already read the message, so turning receipts off also hides what was read
  // before.
  expect(await readers()).toEqual([])
})

it('mails once what was left unread for an hour, but nobody who wants to be left alone', async () => {
  // Covers the day from 00:00 to 23:59 on all seven days, so the outcome hardly depends on when
  // the test runs.
  const quietHours = { enabled: true, startTime: '00:00', endTime: '23:59', days: [0, 1, 2, 3, 4, 5, 6] }
  // Saved for the editor and the viewer but not for the owner, who therefore shows that there is
  // no mail without asking for it.
  const byMail = { p_preferences: [{ channel: 'email', category: 'message', enabled: true }] }
  await editor.client.rpc('save_notification_preferences', byMail).throwOnError()
  await viewer.client.rpc('save_notification_preferences', byMail).throwOnError()
  await viewer.client.rpc('set_chat_preferences', { p_changes: { quietHours } }).throwOnError()
  const news = (user_id: string, minutes: number, title: string) => ({
    user_id,
    workspace_id,
    type: 'dm_message',
    title,
    link: '/chat/kiln?messageId=1',
    created_at: new Date(Date.now() - minutes * 60_000).toISOString(),
  })
  // Only the first two are older than an hour. The third is 5 minutes old, and 16 even with the 11
  // minutes added below, so the subject names Maya and counts one more, not two.
  const rows = [news(editor.userId, 90, 'Maya'), news(editor.userId, 80, 'Aiko'), news(editor.userId, 5, 'Samir')]
  const others = [news(owner.userId, 90, 'Maya'), news(viewer.userId, 90, 'Maya')]
  // The subject expected below is Norwegian because of this locale.
  await editor.client.from('profiles').update({ locale: 'nb-NO' }).eq('user_id', editor.userId).throwOnError()
  await backendItself()
    .from('notifications')
    .insert([...rows, ...others])
    .throwOnError()
  const slug = `kiln-${workspace_id}`
  await backendItself().from('workspaces').update({ slug }).eq('id', workspace_id).throwOnError()
  // Keeps only mails that begin with the oldest sender, so other mail to the same address does not
  // disturb the comparison.
  const mailsTo = async ({ email }: Person) =>
    (await sentTo(email)).filter(({ text }) => text.startsWith('Maya')).map(({ subject }) => subject)
  const soon = new Date(Date.now() + 11 * 60_000)
  await runJobs('mail-unread-messages', soon)
  // The second run must find nothing left to send: the editor's list below holds a single subject.
  await runJobs('mail-unread-messages', soon)
  expect([await mailsTo(editor), await mailsTo(owner), await mailsTo(viewer)]).toEqual([['Maya, og 1 til'], [], []])
  // Whoever reads it may have another company open.
  const [mail] = await sentTo(editor.email)
  // The link already has a query, so the workspace is appended with an ampersand and messageId is
  // kept.
  expect(mail?.link.href).toMatch(new RegExp(`/chat/kiln\\?messageId=1&workspace=${slug}$`))
})

it('reminds of a message once, and nobody of one that they may no longer read', async () => {
  const channel = await newChannel('private', ids(viewer))
  // The channel id makes the text unique, as the notifications are later looked up by it.
  const content = `Order the glaze ${channel}`
  const { id: message_id } = await write(editor, channel, { content })
  // Not before somebody has left: jobs run by themselves, too.
  const row = { workspace_id, message_id, remind_at: new Date(Date.now() + 1500).toISOString() }
  const remind = ({ client }: Person) => client.from('chat_message_reminders').insert(row)
  // The owner is not in the private channel and cannot set a reminder on its message.
  expect((await remind(owner)).error).not.toBeNull()
  await remind(editor).throwOnError()
  await remind(viewer).throwOnError()
  await viewer.client.rpc('leave_channel', { p_channel_id: channel }).throwOnError()
  // Each call runs the job before looking, so polling repeats the job until the reminder is due.
  const told = async ({ client }: Person) => {
    await runJobs('remind-of-message')
    return (await client.from('notifications').select('message').eq('message', content)).data
  }
  await expect.poll(() => told(editor), { timeout: 10_000 }).toEqual([{ message: content }])
  // The job runs twice more here. The editor still has one notification, and the viewer, who left
  // before the time came, has none.
  expect([await told(editor), await told(viewer)]).toEqual([[{ message: content }], []])

  // The banner above each page shows it, until they are done with it or put it off.
  const waiting = async () => {
    const { data } = await editor.client.rpc('read_frame', { p_workspace_id: workspace_id }).single().throwOnError()
    return data.reminders
  }
  expect(await waiting()).toMatchObject([{ message: content, details: { message_id } }])
  const later = { ...row, remind_at: new Date(Date.now() + 3600_000).toISOString(), is_triggered: false }
  // One reminder for each person and message: the conflict target makes this move the existing one
  // by an hour and set it waiting again, instead of adding a second.
  await editor.client.from('chat_message_reminders').upsert(later, { onConflict: 'user_id,message_id' }).throwOnError()
  expect(await waiting()).toEqual([])
})

it('names a private channel to nobody outside of it, and lets news of a message say what it says by now', async () => {
  const make = async (type: string, name: string) => {
    const asked = { p_workspace_id: workspace_id, p_name: name, p_type: type }
    return (await owner.client.rpc('create_chat_channel', asked).throwOnError()).data
  }
  // The owner makes both and adds nobody, so the viewer can read in the public one but knows
  // nothing of the private one.
  const [open, secret] = [await make('public', 'glazes'), await make('private', 'layoffs')]
  const id = crypto.randomUUID()
  const content = `@[Viewer](${viewer.userId}) see #[layoffs](${secret}) and #[glazes](${open})`
  const row = { id, workspace_id, channel_id: open, user_id: owner.userId, content }
  await owner.client
    .from('chat_messages')
    .insert({ ...row, mentions: [viewer.userId] })
    .throwOnError()
  const stored = await viewer.client.from('chat_messages').select('content').eq('id', id).single().throwOnError()
  // The label of the private channel is removed from the stored text while its id stays. The name
  // of the public channel is kept.
  expect(stored.data.content).toBe(`@[Viewer](${viewer.userId}) see #[](${secret}) and #[glazes](${open})`)
  const news = async () =>
    (await viewer.client.from('notifications').select('message').eq('details->>message_id', id).throwOnError()).data
  // In the notification the ids are gone too: the mention becomes plain text and the private
  // channel a lock.
  expect(await news()).toEqual([{ message: '@Viewer see 🔒 and #glazes' }])
  await owner.client.from('chat_messages').update({ content: 'Never mind' }).eq('id', id).throwOnError()
  // The existing notification is rewritten, not joined by another. Deleting the message then takes
  // it away.
  expect(await news()).toEqual([{ message: 'Never mind' }])
  await owner.client.from('chat_messages').update({ is_deleted: true }).eq('id', id).throwOnError()
  expect(await news()).toEqual([])
})

it('leaves a conversation of two with its people when one leaves the company, and takes news of closed channels along', async () => {
  const team = await newTeam('owner', 'editor', 'viewer')
  // Mind the names: left is the person who stays behind, gone the one whose membership ends.
  const { owner: left, editor: gone, viewer: third } = team.people
  const begin = async (...others: Person[]) => {
    const asked = { p_workspace_id: team.workspaceId, p_user_ids: ids(...others) }
    return (await left.client.rpc('create_or_get_dm_channel', asked).throwOnError()).data
  }
  const say = ({ client, userId: user_id }: Person, channel_id: string, mentions: string[] = []) =>
    client
      .from('chat_messages')
      .insert({ workspace_id: team.workspaceId, channel_id, user_id, content: 'Cone 6?', mentions })
      .throwOnError()
  const pair = await begin(gone)
  // Gives the pair a message, so that the last check, where its author finds nothing, has
  // something to hide.
  await say(gone, pair)
  const asked = { p_workspace_id: team.workspaceId, p_name: 'kiln', p_type: 'private', p_member_ids: ids(third) }
  const { data: secret } = await left.client.rpc('create_chat_channel', asked).throwOnError()
  await say(left, secret, ids(third))
  const news = async () =>
    (await third.client.from('notifications').select('type').eq('type', 'chat_mention').throwOnError()).data.length
  expect(await news()).toBe(1)
  const members = left.client.from('chat_channel_members').delete().eq('channel_id', secret).eq('user_id', third.userId)
  await members.throwOnError()
  // Removal from the channel takes the mention with it: the count goes from 1 to 0.
  expect(await news()).toBe(0)
  const past = () => left.client.from('chat_past_members').select('user_id').eq('channel_id', secret)
  // The removed person is recorded as a past member. Those in the channel can read this, but the
  // removed person cannot.
  expect((await past()).data).toEqual([{ user_id: third.userId }])
  expect((await third.client.from('chat_past_members').select('user_id').eq('channel_id', secret)).data).toEqual([])

  const end = left.client.from('memberships').update({ left_at: new Date().toISOString() }).eq('user_id', gone.userId)
  // An update that matched no row would pass without an error, so single() makes sure that exactly
  // one membership ended.
  await end.select().single().throwOnError()
  const { data } = await left.client.rpc('list_chat_channels', { p_workspace_id: team.workspaceId }).throwOnError()
  // Both people are still listed although one has left the company. Sorted, since their order is
  // not part of the check.
  expect(data.find(({ id }) => id === pair)?.people.toSorted()).toEqual(ids(left, gone).toSorted())
  // Notes to oneself are another conversation.
  expect(await begin()).not.toBe(pair)
  expect((await gone.client.from('chat_messages').select('id').eq('channel_id', pair)).data).toEqual([])
})
