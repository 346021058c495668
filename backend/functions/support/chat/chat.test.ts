/*
 * Runs the chat against a live backend, over HTTP and through the database, and checks
 * isAllowedOrigin and bestWords directly at the end. One team, one bot and two pages are set up
 * once and shared by the tests, so rows, notifications and daily counts written by one remain for
 * the next. Visitors speak through ask and say, colleagues through their own clients, and
 * backendItself makes the changes that the tests do not make as a member. Jobs are started by hand
 * with runJobs, so nothing has to wait for a clock.
 */
import { beforeAll, expect, it } from 'vitest'
import { backendItself, newMachine, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'
import { isAllowedOrigin } from './admit'
import { bestWords } from './answerCustomer'

/**
 * The owner and the admin compete for a conversation below, while the viewer stands for a member
 * who may not answer.
 */
const { workspaceId, people } = await newTeam('owner', 'admin', 'viewer')
const { client } = people.owner
const siteToken = 'a1'.repeat(16)
/**
 * Every request made through ask carries this one value as its forwarded address.
 */
const machine = newMachine()
/**
 * Filled in beforeAll, so it may be read inside a test but not while the tests are being declared.
 */
let botId = ''

/**
 * The body is spread last, so a test can replace the token or the workspace. Passing undefined as
 * origin keeps the allowed one, which lets a test change the language alone.
 */
const ask = async (body: object, origin = 'https://halden.example', language = 'en') => {
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/webchat-ai`, {
    method: 'POST',
    headers: { origin, apikey: 'sb_publishable_local', 'x-forwarded-for': machine, 'accept-language': language },
    body: JSON.stringify({ workspaceId, siteToken, ...body }),
  })
  return { httpStatus: answer.status, ...(await answer.json()) }
}
const say = (content: string, more: object = {}) => ask({ messages: [{ role: 'user', content }], ...more })
/**
 * Reads as the owner and throws unless exactly one row comes back.
 */
const logOf = async (id: string) =>
  (await client.from('hub_communication_logs').select().eq('id', id).single().throwOnError()).data

beforeAll(async () => {
  const own = { workspace_id: workspaceId }
  // The default origin of ask has to be in this list, or the visitors' requests would be refused.
  const site = { webchat_site_token: siteToken, webchat_allowed_origins: ['https://halden.example'] }
  await client.from('workspaces').update(site).eq('id', workspaceId).throwOnError()
  const { data: folder } = await client
    .from('knowledge_folders')
    .insert({ ...own, name: 'For customers' })
    .select()
    .single()
    .throwOnError()
  const { data: bot } = await client
    .from('ai_bots')
    .insert({ ...own, name: 'Pia' })
    .select()
    .single()
    .throwOnError()
  botId = bot.id
  // This row ties the folder to the bot. Without it the bot has no folder, and the page about care
  // would not count as its own.
  const source = { ...own, bot_id: botId, source_type: 'kb_folder', reference_id: folder.id }
  await client.from('ai_bot_knowledge_sources').insert(source).throwOnError()
  // Writes the page, its index entry and one passage directly, so that the search finds the text
  // without an indexing run.
  const page = async (title: string, text: string, more: object) => {
    const { data } = await client
      .from('pages')
      .insert({ ...own, title, ...more })
      .select('id')
      .single()
      .throwOnError()
    const row = { ...own, entity_type: 'knowledge_page', entity_id: data.id, status: 'indexed' }
    // An upsert, because an entry for the page may already stand there; a plain insert would then
    // break the unique key.
    const { data: document } = await backendItself()
      .from('rag_indexed_documents')
      .upsert({ ...row, metadata: { title, visibility: 'all' } }, { onConflict: 'workspace_id,entity_type,entity_id' })
      .select('id')
      .single()
      .throwOnError()
    await backendItself()
      .from('kb_passages')
      .insert({ ...own, document_id: document.id, place: 1, body: text })
      .throwOnError()
  }
  await page('Care', 'Wash by hand.\nThe bowls are oven-safe up to 220 degrees.', { folder_id: folder.id })
  // Lies in no folder of the bot and still speaks of bowls and gold, so it would surface if the
  // search ignored folders.
  await page('Salaries', 'Bowls of gold for the board.', {})
})

it('answers from the folders of the bot and names the source, or offers a person', async () => {
  const first = await say('Are the bowls oven-safe?')
  // The second sentence is quoted alone because it shares "bowl" with the question, while "Wash by
  // hand." shares nothing.
  expect(first).toMatchObject({
    reply: 'The bowls are oven-safe up to 220 degrees.\n\nSource: Care',
    sources: [{ title: 'Care' }],
  })
  // Only the page outside the folder mentions gold, so the right answer is the offer of a
  // colleague.
  const second = await say('Who gets the gold?', { conversationId: first.conversationId })
  expect(second.reply).toContain('A colleague can help you')
  // The job must leave a conversation alone that was active a moment ago, which the status below
  // shows.
  await runJobs('end-idle-chats')
  const { transcript, type, status } = await logOf(first.conversationId)
  expect([type, status]).toEqual(['webchat', 'in-progress'])
  // The visitor's line has to come first, and each line starts with a time and the speaker.
  expect(transcript).toMatch(/^\[\d\d:\d\d:\d\d [AP]M\] Visitor: Are the bowls oven-safe\?\n\[.+\] AI: The bowls/)
})

it('answers in the same way at a telephone number, which its administrators try', async () => {
  // Seven random digits, padded with zeros, keep repeated runs from claiming the same number: 4211
  // becomes 0004211.
  const phone_number = `+44775${String(Math.floor(Math.random() * 1e7)).padStart(7, '0')}`
  await backendItself().from('user_phone_numbers').insert({ workspace_id: workspaceId, phone_number }).throwOnError()
  const { data: folder } = await client.from('knowledge_folders').select('id').eq('name', 'For customers').single()
  const changes = { greeting: 'Halden, good day.', kb_collection_id: folder?.id }
  const changed = client.from('phone_numbers').update(changes).eq('phone_number', phone_number).select('id')
  const { data: number } = await changed.single().throwOnError()
  // Gives the HTTP status of a refusal or else the reply, so that both fit into one list of
  // expectations.
  const hear = async (who: keyof typeof people, content: string) => {
    const body = { phoneNumberId: number.id, messages: [{ role: 'user', content }] }
    const { data, error } = await people[who].client.functions.invoke('test-ai-receptionist', { body })
    return error ? error.context.status : data.reply
  }
  // The calls run one after the other. A greeting is met with the number's own greeting, and the
  // spoken answer carries no source line, unlike the one in the chat.
  expect([
    await hear('owner', 'Hello'),
    await hear('owner', 'Are the bowls oven-safe?'),
    await hear('viewer', 'Hello'),
  ]).toEqual(['Halden, good day.', 'The bowls are oven-safe up to 220 degrees.', 403])
})

it('opens on the allowed websites alone, with the present token', async () => {
  // The origin is the allowed one here, so the refusal can only come from the token. The next
  // request turns this round.
  expect(await say('Hello', { siteToken: 'old' })).toMatchObject({ httpStatus: 403, error: 'Invalid site token' })
  const elsewhere = await ask({ messages: [], validateOnly: true }, 'https://rival.example')
  expect(elsewhere).toMatchObject({ httpStatus: 403, error: 'Origin not allowed' })
  const patch = (is_on: boolean) =>
    client.rpc('patch_workspace_settings', { p_workspace_id: workspaceId, p_patch: { webchat: { is_on } } })
  await patch(false)
  // isSwitchedOff asks for exactly false, so a workspace that never set is_on has its chat on.
  expect(await ask({ validateOnly: true })).toMatchObject({ _widgetDisabled: true })
  await patch(true)
  expect(await ask({ validateOnly: true })).toMatchObject({ _branding: { name: 'Test kiln' } })
  // It speaks the language of the website.
  expect(await ask({ validateOnly: true }, undefined, 'ar-BH')).toMatchObject({ _words: { Send: 'إرسال' } })
})

it('gives a conversation to the first who takes it, and brings the visitor what they write', async () => {
  const { conversationId } = await say('Is anybody there?')
  const call = (who: keyof typeof people, name: string) =>
    people[who].client.functions.invoke(name, { body: { communicationId: conversationId, workspaceId } })
  const poll = () => ask({ conversationId, pollReplies: true })
  // The field is absent, not false, until somebody has taken over.
  expect(await poll()).not.toHaveProperty('humanTakeover')
  // Both ask at the same moment, and exactly one may win. The statuses are sorted because either
  // of them can be first.
  const taken = await Promise.all([call('owner', 'human-takeover'), call('admin', 'human-takeover')])
  expect(taken.map(({ error }) => error?.context?.status ?? 200).toSorted()).toEqual([200, 409])
  // Who won is known only now, so the rest of the test speaks of holder and other.
  const holder = taken[0].error ? 'admin' : 'owner'
  const other = taken[0].error ? 'owner' : 'admin'
  const write = (who: keyof typeof people, p_text: string) =>
    people[who].client.rpc('append_agent_reply', { p_id: conversationId, p_text })
  // 42501 is the PostgreSQL code for insufficient privilege. Being an admin or owner is not
  // enough; one has to hold the conversation.
  expect((await write(other, 'Me, too')).error?.code).toBe('42501')
  expect((await write('viewer', 'Me, too')).error?.code).toBe('42501')
  // Two replies and a poll touch the same metadata at once. Each has to build on what the others
  // wrote, or a reply would be lost.
  await Promise.all([write(holder, 'Yes'), write(holder, 'I am here'), poll()])
  // Replies that the first poll already delivered are told again for a minute, so this one shows
  // both, whichever of them the first had seen.
  const delivered = await poll()
  expect(delivered.humanTakeover).toBe(true)
  expect(delivered.replies.map(({ content }: { content: string }) => content).toSorted()).toEqual(['I am here', 'Yes'])
  // While a colleague holds the conversation the bot stays silent, and the reply is empty.
  expect(await say('Good', { conversationId })).toMatchObject({ reply: '', humanTakeover: true })
  const { transcript, metadata } = await logOf(conversationId)
  expect(transcript).toMatch(/^\[\d\d:\d\d:\d\d [AP]M\] Agent: Yes$/m)
  // Whoever holds it and went on to other things hears that the visitor has written, once.
  const told = () =>
    people[holder].client.from('notifications').select('title').eq('type', 'chat_waiting').throwOnError()
  expect((await told()).data).toEqual([])
  const before = '2026-01-01T03:00:00Z'
  // Spreading the old metadata keeps the other entries. Moving both times far back makes the
  // holder look long gone.
  const left = {
    ...Object(metadata),
    replied_at: before,
    human_takeover: { taken_over_by: people[holder].userId, taken_over_at: before },
  }
  await backendItself()
    .from('hub_communication_logs')
    .update({ metadata: left })
    .eq('id', conversationId)
    .throwOnError()
  await say('Hello?', { conversationId })
  // A second message without an answer in between must not add a second notification.
  await say('Are you there?', { conversationId })
  expect((await told()).data).toEqual([{ title: 'A visitor of your website waits for your answer' }])
  // Nobody rewrites what was said.
  const { data: rewritten } = await client
    .from('hub_communication_logs')
    .update({ transcript: '' })
    .eq('id', conversationId)
    .select()
  // Row level security gives an update that reaches no row an empty list, not an error, so the
  // empty list is the proof.
  expect(rewritten).toEqual([])
  expect((await call(holder, 'ai-resume')).error).toBeNull()
  // The first poll after the return reports false and removes resumed_at with it, so the next poll
  // no longer has the field.
  expect((await poll()).humanTakeover).toBe(false)
  expect(await poll()).not.toHaveProperty('humanTakeover')
})

it('makes a lead of whoever leaves an address, and counts what happens', async () => {
  // The query string is there to be cut off: the stored address below ends at /bowls.
  const visitorContext = { visitorId: 'v1', pageUrl: 'https://halden.example/bowls?secret=1' }
  // Puts the last activity of the whole team far in the past, so that nobody counts as present.
  const night = { last_activity_at: '2026-01-01T03:00:00Z' }
  const ids = Object.values(people).map(({ userId }) => userId)
  await backendItself().from('user_sessions').update(night).in('user_id', ids).throwOnError()
  await ask({ event: 'page_view', visitorContext })
  await ask({ event: 'widget_open', visitorContext })
  const { conversationId } = await say('I am kari@nordhem.example', { visitorContext })
  // The same address a second time. The conversation already has its contact, so leads_captured
  // stays at 1.
  await say('Yes, kari@nordhem.example', { visitorContext, conversationId })
  const { data: visitor } = await client
    .from('ai_bot_visitors')
    .select('contact:hub_contacts(email), last_page_url, page_views')
    .match({ bot_id: botId, visitor_id: 'v1' })
    .single()
    .throwOnError()
  // Only the page_view event adds a view; opening the widget and writing two messages do not.
  expect(visitor).toEqual({
    contact: { email: 'kari@nordhem.example' },
    last_page_url: 'https://halden.example/bowls',
    page_views: 1,
  })
  // Nobody is at work. Whoever could answer hears of it all the same, and reads with the contact what was written.
  const { data: told } = await client.from('notifications').select('link').eq('type', 'chat_waiting').throwOnError()
  expect(told).toContainEqual({ link: `/intelligence/bot?chat=${conversationId}` })
  const { contact_id } = await logOf(conversationId)
  const { data: history } = await client
    .rpc('record_timeline', { p_kind: 'contact', p_record_id: contact_id ?? '' })
    .throwOnError()
  // Both messages of the visitor, joined by a line break, without what the bot said.
  const description = 'I am kari@nordhem.example\nYes, kari@nordhem.example'
  expect(history).toContainEqual(expect.objectContaining({ activity_type: 'webchat', description }))
  // What is written to them once they have left comes by mail, once.
  const body = { communicationId: conversationId, workspaceId }
  expect((await client.functions.invoke('human-takeover', { body })).error).toBeNull()
  await client.rpc('append_agent_reply', { p_id: conversationId, p_text: 'Wash it by hand' }).throwOnError()
  const ofChat = { link: `/intelligence/bot?chat=${conversationId}`, is_read: false }
  const { data: open } = await client.from('notifications').select('id').match(ofChat)
  // Once the conversation is taken over and answered, no unread notification about it may remain.
  expect(open).toEqual([])
  // The job is told that three minutes have passed, so the reply counts as unread without the test
  // having to wait.
  await runJobs('mail-chat-replies', new Date(Date.now() + 180_000))
  await client.rpc('append_agent_reply', { p_id: conversationId, p_text: 'It is old' }).throwOnError()
  await runJobs('mail-chat-replies', new Date(Date.now() + 180_000))
  // The newest mail comes first. Had the second run mailed the first reply again, these two texts
  // would not stand alone like this.
  expect((await sentTo('kari@nordhem.example')).slice(0, 2).map(({ text }) => text)).toEqual([
    'It is old',
    'Wash it by hand',
  ])
  const { data: day } = await client.from('ai_bot_daily_stats').select().eq('bot_id', botId).single().throwOnError()
  // One open, one lead and one view for the whole file, so a further test that triggers any of
  // them changes these numbers.
  expect(day).toMatchObject({ widget_opens: 1, leads_captured: 1, page_views: 1 })
})

it('reads answers aloud, for websites that may show the chat', async () => {
  const speak = (token: string) =>
    newVisitor().functions.invoke('webchat-speech', {
      body: { workspaceId, siteToken: token, text: 'Hello' },
      headers: { origin: 'https://halden.example' },
    })
  expect((await speak(siteToken)).error).toBeNull()
  // The speech function refuses an outdated token just as the chat does.
  expect((await speak('old')).error?.context?.status).toBe(403)
})

it('knows websites however they are written', () => {
  const allowed = ['https://Halden.example/', 'shop.example', '*.nordhem.example']
  // The http address fails because its entry names https, while shop.example names no scheme and
  // would take either.
  const sites = ['https://halden.example', 'http://halden.example', 'https://shop.example', 'https://a.nordhem.example']
  expect(sites.map((site) => isAllowedOrigin(site, allowed))).toEqual([true, false, true, true])
  // An allowed name at the start of a longer host is not enough, and the wildcard leaves out
  // nordhem.example itself, as it asks for ".nordhem.example" at the end. "null" and null yield no
  // host at all.
  for (const site of ['https://halden.example.rival.example', 'https://nordhem.example', 'null', null]) {
    expect(isAllowedOrigin(site, allowed)).toBe(false)
  }
})

it('quotes the sentence that answers', () => {
  const body = 'Care\nThe dishwasher is fine up to 65 degrees. Knives leave grey lines.'
  // "leave" and the stem of "lines" are shared, which makes two; the sentence about the dishwasher
  // shares none.
  expect(bestWords('Does a knife leave lines?', body)).toBe('Knives leave grey lines.')
})
