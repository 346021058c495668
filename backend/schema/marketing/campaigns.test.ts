/*
 * Checks email campaigns from draft to delivery: who is reached, what happens on a double start, a
 * pause, a plan or a refusal, and how people leave. All tests share one workspace that `beforeAll`
 * fills, and they run in order, since later ones read mails, tokens and contacts that earlier ones
 * left behind. A campaign is drafted as the editor, started through the function and then driven
 * on by `wait`, which runs the sending job and reads the row until it fits. What has arrived is
 * read with `sentTo`. The backend client is used for what members do not do themselves, such as
 * moving a planned time.
 */
import { beforeAll, expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

const backend = backendItself()
/**
 * A domain for each run, so that `sentTo` finds no mails of earlier runs.
 */
const at = `${crypto.randomUUID()}.example`
let workspace_id: string
let people: Awaited<ReturnType<typeof newTeam<'editor' | 'admin' | 'auditor'>>>['people']

/**
 * Reads `workspace_id` when it is called, so it works only after `beforeAll` has begun to fill it
 * in. A null address stays null and gets no domain, and whatever is in `more` wins over the values
 * built here.
 */
const contact = (first_name: string, email: string | null, more: object = {}) => ({
  id: crypto.randomUUID(),
  workspace_id,
  first_name,
  email: email && `${email}@${at}`,
  email_marketing_status: null,
  ...more,
})
/**
 * Stored by the editor, so the rules for members apply. The link has a character outside ASCII and
 * an escaped ampersand on purpose: the test on links follows it to the end.
 */
const draft = async (more: object = {}) => {
  const row = {
    workspace_id,
    name: 'Autumn',
    subject: 'New glazes, {first_name}',
    html_content: '<a href="https://halden.example/glazes-釉?a=1&amp;b=2">See them</a>',
    audience: 'everyone',
    ...more,
  }
  return (await people.editor.client.from('hub_email_campaigns').insert(row).select('id').single().throwOnError()).data
    .id
}
/**
 * A refusal comes back as an object with `refused` and is not thrown, so the tests can compare it
 * like any other answer.
 */
const start = (id: string, who: 'editor' | 'admin' | 'auditor' = 'editor', more = {}) =>
  callFunction(people[who].client, 'queue-campaign-advanced', { campaign_id: id, ...more })
/**
 * The pattern is open on both sides and ignores case, so ' Henrik' and 'BENTE' are found as well.
 * There is one entry for each contact with the address, hence the arrays in the expectations.
 */
const statusOf = async (email: string) => {
  const found = backend.from('hub_contacts').select('email_marketing_status').eq('workspace_id', workspace_id)
  const { data } = await found.ilike('email', `%${email}@${at}%`).throwOnError()
  return data.map((row) => row.email_marketing_status)
}
const campaignNow = async (id: string) =>
  (await backend.from('hub_email_campaigns').select('*').eq('id', id).single().throwOnError()).data

/** The server may have begun by itself. */
const wait = (id: string, state: object, until?: Date) =>
  expect
    .poll(
      async () => {
        // Each round runs the job again, so a campaign that needs several batches gets on while
        // the test waits. `until` sets the clock of the job for campaigns that are not yet due.
        await runJobs('send-campaign', until)
        return campaignNow(id)
      },
      { timeout: 10_000 },
    )
    .toMatchObject(state)

beforeAll(async () => {
  const team = await newTeam('editor', 'admin', 'auditor')
  workspace_id = team.workspaceId
  people = team.people
  // Of these eight only Ingrid and Henrik may get a mail. Both Bentes are out because one of them
  // unsubscribed, ' Henrik' is the same address as 'henrik', Emil has bounced, Kari has no
  // address, and the last one is not a single address.
  const contacts = [
    contact('Ingrid', 'ingrid', { last_name: 'Solberg' }),
    contact('Henrik', 'henrik', { email_marketing_status: 'subscribed' }),
    contact('Bente', 'bente', { email_marketing_status: 'unsubscribed' }),
    // The same address once more: what she said once holds there, too.
    contact('Bente', 'BENTE', { email_marketing_status: 'subscribed' }),
    contact('Henrik', ' Henrik', { email_marketing_status: null }),
    contact('Emil', 'emil', { email_marketing_status: 'bounced' }),
    contact('Kari', null),
    // To a mail server this would be a mail to Emil.
    contact('Emil', 'emil,emil'),
  ]
  await backend.from('hub_contacts').insert(contacts).throwOnError()
})

it('sends each address one mail, however often and by whomever it is started', async () => {
  const id = await draft()
  // `total` counts contacts and `people` the addresses that will be written to. The one without an
  // answer is Ingrid, whose status is null; Henrik has subscribed.
  const { data: reach } = await people.editor.client.rpc('campaign_reach', { p_campaign_id: id }).throwOnError()
  expect(reach).toMatchObject({ total: 8, people: 2, unanswered: 1 })
  // Three starts at once, by two people. One of them begins the campaign, and the others must be
  // told the same number and the same starter, so the set of answers has one member.
  const answers = await Promise.all([start(id), start(id, 'admin'), start(id)])
  expect(answers.filter((answer) => answer.is_begun)).toHaveLength(1)
  expect(new Set(answers.map((answer) => `${answer.queued} ${answer.started_by}`)).size).toBe(1)
  await wait(id, { status: 'sent', recipient_count: 2, sent_count: 2 })
  const mails = await Promise.all(['ingrid', 'henrik', 'bente', 'emil'].map((name) => sentTo(`${name}@${at}`)))
  expect(mails.map((sent) => sent.length)).toEqual([1, 1, 0, 0])
  expect(mails[0]![0]!.subject).toBe('New glazes, Ingrid')
  // Starting once more is no error: the answer says that nothing was begun and where the campaign
  // stands.
  expect(await start(id)).toMatchObject({ is_begun: false, status: 'sent' })
})

it('counts opened mails and links, and leads on only to those of the campaign', async () => {
  // Needs the mail that the test before has sent to Ingrid.
  const [mail] = (await sentTo(`ingrid@${at}`)) as unknown as { html: string }[]
  // The address is taken out of HTML, so its escaped ampersands have to be turned back before it
  // can be called.
  const link = /href="([^"]*campaign-mail[^"]*)"/.exec(mail!.html)![1]!.replaceAll('&amp;', '&')
  // Keeps path and query of the link but calls the backend under test, whatever host the mail
  // names. Redirects are not followed, since the test wants to see where they lead.
  const open = (path: string, agent = 'Mozilla/5.0') =>
    fetch(`${process.env.TEST_BACKEND}${new URL(path).pathname}${new URL(path).search}`, {
      redirect: 'manual',
      headers: { 'user-agent': agent },
    })
  // What somebody else puts behind our address does not go along.
  expect((await open(link)).headers.get('location')).toBe('https://halden.example/glazes-%E9%87%89?a=1&b=2#')
  // A second click by the same person must not count again.
  await open(link)
  // The link carries the number of a target in the campaign and not an address. Anything that is
  // not such a number leads nowhere.
  expect((await open(link.replace('link=0', 'link=https://evil.example'))).status).toBe(404)
  const { data } = await backend
    .from('hub_email_campaigns')
    .select('open_count, click_count')
    .eq('workspace_id', workspace_id)
  // No opening was reported apart from the clicks, so a click has to count as an opening, too. The
  // list has a single row because only one campaign has been drafted so far, which ties this test
  // to its place.
  expect(data).toEqual([{ open_count: 1, click_count: 1 }])
})

it('lets people leave by the link in the mail, for good', async () => {
  const [mail] = (await sentTo(`ingrid@${at}`)) as unknown as { headers: Record<string, string> }[]
  // The header holds the address in angle brackets, so the token ends at the closing one.
  const token = /token=([^>]*)>/.exec(mail!.headers['list-unsubscribe']!)![1]!
  const path = `${process.env.TEST_BACKEND}/functions/v1/email-preference-center?token=${token}`
  // Looking at the page must change nothing, since programs also follow links in mails. Ingrid's
  // status is therefore still null afterwards.
  expect(await (await fetch(path)).json()).toMatchObject({
    preferences: { campaigns: true, global_unsubscribe: false },
  })
  expect(await statusOf('ingrid')).toEqual([null])
  // Planned while Ingrid can still be reached. She leaves between planning and sending, so the
  // campaign must ask again when it is due and reach Henrik alone.
  const waiting = await draft({ name: 'Winter' })
  await start(waiting, 'editor', { scheduled_at: new Date(Date.now() + 3600_000).toISOString() })
  // The form that mail programs send for their own unsubscribe button. It must do without a
  // session and without a further question.
  const oneClick = { method: 'POST', body: new URLSearchParams({ 'List-Unsubscribe': 'One-Click' }) }
  expect((await fetch(path, oneClick)).status).toBe(200)
  expect(await statusOf('ingrid')).toEqual(['unsubscribed'])
  // A reason given afterwards belongs to the same departure, so one recipient has it and no second
  // entry appears. The visitor is not signed in; the token alone says who it is.
  const why = { token, global_unsubscribe: true, unsubscribe_reason: 'Too many' }
  await callFunction(newVisitor(), 'email-preference-center', why)
  const left = backend.from('hub_campaign_recipients').select('unsubscribe_reason').not('unsubscribed_at', 'is', null)
  expect((await left.eq('workspace_id', workspace_id)).data).toEqual([{ unsubscribe_reason: 'Too many' }])
  // Moves the time from an hour ahead to now, so that the campaign becomes due without waiting.
  await backend
    .from('hub_email_campaigns')
    .update({ scheduled_at: new Date().toISOString() })
    .eq('id', waiting)
    .throwOnError()
  await wait(waiting, { status: 'sent', sent_count: 1 }, new Date(Date.now() + 7200_000))
  // The first one is taken back if no mail server had it yet.
  expect((await sentTo(`ingrid@${at}`)).length).toBeLessThan(2)

  // Deleting the contact and adding it anew as subscribed must not bring the address back. The
  // refusal belongs to the address and outlives the contact.
  await backend.from('hub_contacts').delete().eq('workspace_id', workspace_id).eq('first_name', 'Ingrid').throwOnError()
  await people.editor.client
    .from('hub_contacts')
    .insert(contact('Ingrid', 'ingrid', { email_marketing_status: 'subscribed' }))
    .throwOnError()
  expect(await statusOf('ingrid')).toEqual(['unsubscribed'])
  // With the token from the mail the person can come back, unlike the colleague who only entered
  // the address again.
  const back = { token, campaigns: true, series: false, global_unsubscribe: false }
  expect(await callFunction(newVisitor(), 'email-preference-center', back)).toEqual({ success: true })
  expect(await statusOf('ingrid')).toEqual(['subscribed'])
  expect(await callFunction(newVisitor(), 'email-preference-center', { token: 'x' })).toEqual({ refused: 404 })
})

it('pauses between batches, and goes on with who is still missing', async () => {
  // One mail in each batch and two people to reach, so there is a moment with 1 of 2 sent in which
  // the campaign can be paused.
  const id = await draft({ name: 'Slow', batch_size: 1, send_rate_per_sec: 1 })
  await start(id)
  await wait(id, { sent_count: 1, recipient_count: 2 })
  await people.admin.client.rpc('pause_campaign', { p_campaign_id: id }).throwOnError()
  const later = new Date(Date.now() + 60_000)
  // A minute later the next batch would be due. It must not leave while the campaign is paused.
  await runJobs('send-campaign', later)
  // A mail that the mail server has not taken yet waits again.
  const { status, sent_count } = await campaignNow(id)
  // At most 1 and not exactly 1, since a mail that was counted may have gone back to waiting.
  expect([status, sent_count <= 1]).toEqual(['paused', true])
  // The function that starts campaigns does not end a pause. That takes `start_campaign`, which
  // the editor may call although it was the admin who paused.
  expect(await start(id)).toMatchObject({ is_begun: false, status: 'paused' })
  const { data } = await people.editor.client.rpc('start_campaign', { p_campaign_id: id }).throwOnError()
  expect(data).toMatchObject({ is_begun: true })
  await wait(id, { status: 'sent', sent_count: 2 }, later)
})

it('goes on after a pause without those who were deleted, and to the new address of others', async () => {
  const [gone, moved, same] = [contact('Gone', 'gone'), contact('Moved', 'moved'), contact('Same', 'same')]
  await backend.from('hub_contacts').insert([gone, moved, same]).throwOnError()
  // Planned an hour ahead, so that no job sends it while the test writes the recipients by hand.
  const id = await draft({ audience: 'people', contact_ids: [gone.id, moved.id, same.id] })
  await start(id, 'editor', { scheduled_at: new Date(Date.now() + 3600_000).toISOString() })
  // The recipients as they were when the list was drawn up, with the old address of Moved and with
  // Gone still in it.
  const rows = [gone, moved, same].map((one) => ({
    campaign_id: id,
    workspace_id,
    contact_id: one.id,
    email: one.email!,
  }))
  // Puts the campaign into a state that is otherwise passed through too quickly to be met:
  // recipients are chosen, but nothing has been sent.
  const writeRecipients = async (status: string) => {
    await backend.from('hub_campaign_recipients').insert(rows).throwOnError()
    await backend.from('hub_email_campaigns').update({ has_recipients: true, status }).eq('id', id).throwOnError()
  }
  // Called off while it was about to leave: it asks anew who gets it.
  await writeRecipients('scheduled')
  await people.editor.client.rpc('pause_campaign', { p_campaign_id: id }).throwOnError()
  expect(await campaignNow(id)).toMatchObject({ status: 'draft', has_recipients: false })
  // This time it is paused in the middle, so the recipients are kept. Gone is deleted and Moved
  // gets another address before it goes on.
  await writeRecipients('paused')
  await backend.from('hub_contacts').delete().eq('id', gone.id).throwOnError()
  await backend
    .from('hub_contacts')
    .update({ email: `moved.on@${at}` })
    .eq('id', moved.id)
    .throwOnError()
  await people.editor.client.rpc('start_campaign', { p_campaign_id: id }).throwOnError()
  await wait(id, { status: 'sent', sent_count: 2 })
  const mails = await Promise.all(['gone', 'moved', 'moved.on', 'same'].map((name) => sentTo(`${name}@${at}`)))
  // Nothing for Gone, nothing to the old address of Moved, and one mail each to the new address
  // and to Same.
  expect(mails.map((sent) => sent.length)).toEqual([0, 0, 1, 1])
})

it('waits for its day, and becomes a draft again when it is called off', async () => {
  const id = await draft()
  // A time that has passed is refused and not taken as 'at once'. The draft stays usable, as the
  // next start shows.
  expect(await start(id, 'editor', { scheduled_at: new Date(Date.now() - 60_000).toISOString() })).toHaveProperty(
    'refused',
  )
  const day = new Date(Date.now() + 3600_000)
  expect(await start(id, 'editor', { scheduled_at: day.toISOString() })).toMatchObject({ status: 'scheduled' })
  // The job runs with the present time, an hour too early, and must leave the campaign alone.
  await runJobs('send-campaign')
  expect(await campaignNow(id)).toMatchObject({ status: 'scheduled', sent_count: 0 })
  // A planned campaign can no longer be edited; it has to be called off first.
  const changed = people.editor.client.from('hub_email_campaigns').update({ subject: 'Other' }).eq('id', id)
  expect((await changed).error?.message).toMatch('has started')
  const { data } = await people.editor.client.rpc('pause_campaign', { p_campaign_id: id }).throwOnError()
  expect(data).toBe('draft')
  // Runs the job well after the planned hour. Had the pause left the plan in place, the mail would
  // leave now.
  await runJobs('send-campaign', new Date(Date.now() + 7200_000))
  expect(await campaignNow(id)).toMatchObject({ status: 'draft', sent_count: 0 })
})

it('refuses who may only look, other senders, and mails without readers or with links that lead nowhere', async () => {
  // The default draft can be sent, as the first test shows. Each case below changes one thing
  // about it, so the refusal can only come from that.
  const id = await draft()
  expect(await start(id, 'auditor')).toHaveProperty('refused')
  expect(await start(await draft({ from_email: 'post@others.example' }))).toHaveProperty('refused')
  expect(await start(await draft({ audience: null }))).toHaveProperty('refused')
  // The first has no host, and the second needs a page to start from, which a mail does not have.
  for (const nowhere of ['https://', '/contact']) {
    const html_content = `<p>Bowls</p><a style="color:red" href="${nowhere}">See what is new</a>`
    expect(await start(await draft({ html_content }))).toHaveProperty('refused')
  }
  expect(await start(await draft({ audience: 'people', contact_ids: [] }))).toHaveProperty('refused')
  // The answer shows that the test mail goes to whoever asks for it. The name is only a sample for
  // the placeholder: of 'Ingrid Solberg' the subject takes 'Ingrid'.
  expect(await callFunction(people.editor.client, 'test-campaign', { id, name: 'Ingrid Solberg' })).toEqual({
    to: people.editor.email,
  })
  expect((await sentTo(people.editor.email))[0]!.subject).toBe('[Test] New glazes, Ingrid')
})

it('writes no more to an address that the mail server does not take', async () => {
  const lost = contact('Full', 'full')
  await backend.from('hub_contacts').insert(lost).throwOnError()
  const id = await draft({ audience: 'people', contact_ids: [lost.id] })
  await start(id)
  // Nothing here marks the contact. The status has to follow from the refusal by the mail server,
  // which takes a while, hence the polling.
  await expect.poll(() => statusOf('full'), { timeout: 15_000 }).toEqual(['bounced'])
  expect(await campaignNow(id)).toMatchObject({ bounce_count: 1 })
  // The only person chosen has bounced, so a new campaign has no readers left and is refused at
  // the start.
  expect(await start(await draft({ audience: 'people', contact_ids: [lost.id] }))).toHaveProperty('refused')
})

it('sends nothing a second time where the mail server hung up before it answered', async () => {
  const mute = contact('Mute', 'x', { email: `mute@${at}` })
  await backend.from('hub_contacts').insert(mute).throwOnError()
  const id = await draft({ audience: 'people', contact_ids: [mute.id] })
  await start(id)
  // A function, since each round of the poll needs a query of its own.
  const recipient = () => backend.from('hub_campaign_recipients').select('status').eq('campaign_id', id).throwOnError()
  await expect.poll(async () => (await recipient()).data, { timeout: 15_000 }).toEqual([{ status: 'failed' }])
  // An hour later any further attempt would be due. It is unknown whether the first mail arrived,
  // so it must stay failed and not be sent again.
  await runJobs('hand-over-campaign-mail', new Date(Date.now() + 3600_000))
  expect((await recipient()).data).toEqual([{ status: 'failed' }])
  // A connection that broke says nothing about the address, so the contact must not count as
  // bounced.
  expect(await statusOf('mute')).toEqual([null])
})

it('says so where nobody is left when the day has come', async () => {
  const list = { id: crypto.randomUUID(), workspace_id, name: 'Fair' }
  const visitor = contact('Vera', 'vera')
  await backend.from('hub_contacts').insert(visitor).throwOnError()
  await backend.from('contact_segments').insert(list).throwOnError()
  await backend
    .from('segment_members')
    .insert({ workspace_id, segment_id: list.id, contact_id: visitor.id })
    .throwOnError()
  const id = await draft({ name: 'Fair', audience: 'list', list_id: list.id })
  // Planned while Vera is in the list, as a start without readers would be refused. The list is
  // deleted only afterwards.
  await start(id, 'editor', { scheduled_at: new Date(Date.now() + 60_000).toISOString() })
  await people.editor.client.from('contact_segments').delete().eq('id', list.id).throwOnError()
  await backend
    .from('hub_email_campaigns')
    .update({ scheduled_at: new Date().toISOString() })
    .eq('id', id)
    .throwOnError()
  // With nobody left the campaign ends as cancelled and not as sent to 0 people.
  await wait(id, { status: 'cancelled', sent_count: 0 }, new Date(Date.now() + 120_000))
  // The query names no campaign, so this has to be the first one of the editor to be stopped.
  const { data } = await people.editor.client.from('notifications').select('title').eq('type', 'campaign_stopped')
  expect(data).toEqual([{ title: 'Not sent: Fair' }])
})

it('counts nobody in a list who lies in the trash', async () => {
  const list = { id: crypto.randomUUID(), workspace_id, name: 'Workshop' }
  // Neither guest has an address: the count is about members, not about who can get mail.
  const guests = [contact('Ada', null), contact('Bo', null)]
  await backend.from('hub_contacts').insert(guests).throwOnError()
  await backend.from('contact_segments').insert(list).throwOnError()
  const members = guests.map(({ id }) => ({ workspace_id, segment_id: list.id, contact_id: id }))
  await backend.from('segment_members').insert(members).throwOnError()
  // A date puts the first guest into the trash and null brings them back. The membership is not
  // touched.
  const change = (deleted_at: string | null) =>
    backend.from('hub_contacts').update({ deleted_at }).eq('id', guests[0]!.id).throwOnError()
  const count = async () =>
    (await backend.from('contact_segments').select('contact_count').eq('id', list.id).single().throwOnError()).data
  // Nothing here writes `contact_count`, so the database has to follow: 2 members with one in the
  // trash make 1, and 2 again after the return.
  await change(new Date().toISOString())
  expect(await count()).toEqual({ contact_count: 1 })
  await change(null)
  expect(await count()).toEqual({ contact_count: 2 })
})

it('keeps a list by which other segments leave people out', async () => {
  const silent = { id: crypto.randomUUID(), workspace_id, name: 'Wants no mail' }
  // The segment names the list only inside its criteria. If the list could be deleted, the people
  // in it would no longer be left out.
  const filter_criteria = { lists: ['not_in_any', silent.id] }
  const others = { id: crypto.randomUUID(), workspace_id, name: 'All others', is_dynamic: true, filter_criteria }
  const lists = () => people.editor.client.from('contact_segments')
  await lists().insert(silent).throwOnError()
  await lists().insert(others).throwOnError()
  // The message names the segment that stands in the way, so that people know what to change
  // first.
  expect((await lists().delete().eq('id', silent.id)).error?.message).toMatch('All others')
  // Once the segment is gone, nothing refers to the list any more and it can go, too.
  await lists().delete().eq('id', others.id).throwOnError()
  await lists().delete().eq('id', silent.id).throwOnError()
})

it('leaves from no address that was given up after it was planned', async () => {
  const domain = `${crypto.randomUUID()}.example`
  // The domain has to be verified before an address on it can be added as a sender.
  await backend.from('email_domains').insert({ workspace_id, domain, status: 'verified' }).throwOnError()
  const sender = { id: crypto.randomUUID(), workspace_id, email: `fair@${domain}` }
  await people.editor.client.from('hub_sender_addresses').insert(sender).throwOnError()
  const id = await draft({ from_email: sender.email })
  await start(id, 'editor', { scheduled_at: new Date(Date.now() + 60_000).toISOString() })
  expect(await campaignNow(id)).toMatchObject({ status: 'scheduled' })
  // The address was good when the campaign was planned, so the check at the start cannot be
  // enough. It has to be made again when the campaign is due.
  await backend.from('hub_sender_addresses').delete().eq('id', sender.id).throwOnError()
  await backend
    .from('hub_email_campaigns')
    .update({ scheduled_at: new Date().toISOString() })
    .eq('id', id)
    .throwOnError()
  await wait(id, { status: 'cancelled', sent_count: 0 }, new Date(Date.now() + 120_000))
})

it('lets nobody write in the name of others, by tests or by further addresses', async () => {
  const id = await draft({ from_email: 'post@others.example' })
  // A test mail carries the sender, too, so it is refused just like a campaign from that address.
  expect(await callFunction(people.editor.client, 'test-campaign', { id })).toEqual({ refused: 403 })
  const domain = `${crypto.randomUUID()}.example`
  await backend.from('email_domains').insert({ workspace_id, domain, status: 'verified' }).throwOnError()
  const chief = {
    workspace_id,
    email_address: `chief@${domain}`,
    mailbox_type: 'personal',
    user_id: people.admin.userId,
  }
  await backend.from('mail_mailboxes').insert(chief).throwOnError()
  const shared = { workspace_id, id: crypto.randomUUID(), email_address: `money@${domain}`, mailbox_type: 'shared' }
  await backend.from('mail_mailboxes').insert(shared).throwOnError()
  // Naming the admin closes the shared mailbox to the rest of the team, and so to the editor.
  // Without a member everybody could write from it, and the refusal below would not come about.
  const reader = { workspace_id, mailbox_id: shared.id, user_id: people.admin.userId }
  await backend.from('mail_shared_mailbox_members').insert(reader).throwOnError()
  // Does not throw, so that the three refusals can be told apart by their messages.
  const add = (email: string) => people.editor.client.from('hub_sender_addresses').insert({ workspace_id, email })
  expect((await add('news@others.example')).error?.message).toMatch('verified')
  // Written with a capital letter, while the mailbox is in lower case: another spelling must not
  // get round the check.
  expect((await add(`Chief@${domain}`)).error?.message).toMatch('colleague')
  expect((await add(`Money@${domain}`)).error?.message).toMatch('may not write')
  // An address on the verified domain that belongs to nobody is accepted. It is added as 'News'
  // and used as 'news', so the sender has to be found whatever the case.
  await add(`News@${domain}`).throwOnError()
  await callFunction(people.editor.client, 'test-campaign', { id: await draft({ from_email: `news@${domain}` }) })
  // The editor has had a test mail before, so the newest must come first in the list.
  expect((await sentTo(people.editor.email))[0]).toMatchObject({
    headers: { from: expect.stringContaining(`<news@${domain}>`) },
  })
})

it('answers the protocol of the mail platform from the same campaigns', async () => {
  const operator = { model: 'workspace', zorvex_workspace_id: workspace_id, brand: null }
  const ask = (action: string, more: object = {}, who: 'editor' | 'auditor' = 'editor') =>
    callFunction(people[who].client, 'velmora-mail', { action, operator, ...more })
  // As long as the workspace has no tenant id, there is nothing that the protocol could answer
  // for.
  expect(await ask('list-campaigns')).toEqual({ refused: 409 })
  // Not even an admin may set the tenant id, as it decides for which workspace the protocol
  // answers.
  const own = people.admin.client.from('workspaces').update({ velmora_tenant_id: 'mine' }).eq('id', workspace_id)
  expect((await own).error?.message).toMatch('Only the platform')
  await backend.from('workspaces').update({ velmora_tenant_id: 'kiln' }).eq('id', workspace_id).throwOnError()
  const { campaign } = await ask('create-campaign', { subject: 'Bowls', html_content: '<p>Hello</p>' })
  const { id: campaignId } = campaign
  // The campaign was made without an audience and cannot be launched. The update below adds one,
  // and its answer shows that the name was taken from the subject.
  expect(await ask('launch', { campaignId })).toHaveProperty('refused')
  expect(await ask('update-campaign', { campaignId, audience: 'everyone' })).toMatchObject({
    campaign: { name: 'Bowls' },
  })
  expect(await ask('launch', { campaignId }, 'auditor')).toHaveProperty('refused')
  const tested = await ask('send-test', {
    campaignId,
    testContacts: [{ email: people.admin.email }, { email: 'x@y.example' }],
  })
  // The admin belongs to the team and gets the test; the other address does not and fails by
  // itself, without spoiling the whole request.
  expect(tested.results.map((one: { status: string }) => one.status)).toEqual(['sent', 'failed'])
  const launched = await ask('launch', { campaignId, offset: 0 })
  // All recipients are queued in one go, so `remaining` is 0 at once and the caller has no further
  // offset to ask for.
  expect(launched).toMatchObject({ remaining: 0, status: 'queued' })
  // No exact number, since it depends on the contacts that the tests before have left behind.
  expect(launched.queued).toBeGreaterThan(0)
  // The same offset once more must queue nobody twice.
  expect(await ask('launch', { campaignId, offset: 0 })).toMatchObject({ queued: 0, remaining: 0 })
  await wait(campaignId, { status: 'sent' })
  // The figures must agree with what the launch announced, so nobody was lost or added on the way.
  expect(await ask('campaign-stats', { campaignId })).toMatchObject({
    stats: { status: 'sent', sent_count: launched.queued },
  })
})
