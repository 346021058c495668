import { createTransport } from 'nodemailer'
import { expect, it, vi } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs, sentTo } from '~/tools/testPeople'

type Team = Awaited<ReturnType<typeof newTeam<'owner' | 'editor'>>>

/** A mailbox for both people of a team, and one that they share. */
async function mailTeam() {
  const team = await newTeam('owner', 'editor')
  const domain = `${crypto.randomUUID()}.example`
  const { owner, editor } = team.people
  const mailbox = (name: string, user_id: string | null) => ({
    id: crypto.randomUUID(),
    workspace_id: team.workspaceId,
    email_address: `${name}@${domain}`,
    mailbox_type: user_id ? 'personal' : 'shared',
    user_id,
  })
  const mailboxes = {
    owner: mailbox('owner', owner.userId),
    editor: mailbox('editor', editor.userId),
    team: mailbox('team', null),
  }
  await backendItself().from('mail_mailboxes').insert(Object.values(mailboxes)).throwOnError()
  return { ...team, domain, mailboxes }
}

type MailTeam = Awaited<ReturnType<typeof mailTeam>>

const mailFrom = ({ workspaceId, mailboxes }: MailTeam, who: keyof MailTeam['mailboxes'], to: string) => ({
  workspaceId,
  mailboxId: mailboxes[who].id,
  requestId: crypto.randomUUID(),
  to: [to],
  subject: 'Cobalt',
  bodyHtml: '<p>Four of six are clean</p>',
  bodyText: 'Four of six are clean',
})

async function listOf({ client }: Team['people']['owner'], mailboxId: string, view: string, query = '') {
  const asked = { p_mailbox_id: mailboxId, p_view: view, p_query: query }
  return (await client.rpc('list_mail', asked).throwOnError()).data
}
const countsOf = async ({ client }: Team['people']['owner'], mailboxId: string) =>
  (await client.rpc('mail_folder_summary', { p_mailbox_id: mailboxId }).throwOnError()).data

it('carries a draft with its file to a colleague, and the answer back into the same conversation', async () => {
  const team = await mailTeam()
  const { people, mailboxes, workspaceId } = team
  const { owner, editor } = people
  const draftId = crypto.randomUUID()
  const path = `${owner.userId}/${crypto.randomUUID()}`
  await owner.client.storage.from('mail_assets').upload(path, new Blob(['blue']))
  const draft = { id: draftId, workspace_id: workspaceId, mailbox_id: mailboxes.owner.id }
  await owner.client
    .from('mail_messages')
    .insert({ ...draft, is_draft: true, is_outbound: true })
    .throwOnError()
  const file = { workspace_id: workspaceId, message_id: draftId, name: 'Glaze.txt', storage_path: path }
  const { data: attached } = await owner.client
    .from('mail_attachments')
    .insert(file)
    .select('id')
    .single()
    .throwOnError()
  expect(await countsOf(owner, mailboxes.owner.id)).toMatchObject({ drafts: 1 })

  const bodyHtml = '<p>Four of six are clean</p><p></p><p>Two are not</p>'
  const to = mailboxes.editor.email_address
  const mail = { ...mailFrom(team, 'owner', to), bodyHtml, draftId, attachments: [attached.id] }
  await Promise.all([1, 2].map(() => callFunction(owner.client, 'mail-send', mail)))
  await callFunction(owner.client, 'mail-send', mail)
  const elsewhere = { ...mail, requestId: crypto.randomUUID(), attachments: [] }
  expect(await callFunction(owner.client, 'mail-send', elsewhere)).toEqual({ refused: 409 })
  expect(await countsOf(owner, mailboxes.owner.id)).toMatchObject({ drafts: 0 })
  const inbox = await listOf(editor, mailboxes.editor.id, 'inbox')
  expect(inbox).toMatchObject([{ subject: 'Cobalt', has_attachments: true, is_read: false }])
  const arrived = editor.client.from('mail_messages').select('body_html').eq('mailbox_id', mailboxes.editor.id).single()
  expect((await arrived.throwOnError()).data.body_html).toContain('clean</p><p><br></p><p>Two')
  const newMail = async () =>
    (await editor.client.rpc('count_new_mail', { p_workspace_id: workspaceId }).throwOnError()).data
  expect(await newMail()).toBe(1)
  const words = { p_workspace_id: workspaceId, p_query: 'six are clean' }
  const { data: found } = await editor.client.rpc('find_mail', words).throwOnError()
  expect(found).toMatchObject([{ subject: 'Cobalt', mailbox_id: mailboxes.editor.id }])
  await editor.client.rpc('change_mail', { p_ids: [found[0]!.id], p_changes: { is_read: true } }).throwOnError()
  expect(await newMail()).toBe(0)
  const received = await editor.client.from('mail_messages').select('*, mail_attachments(*)').single().throwOnError()
  const { data: bytes } = await editor.client.storage.from('mail_assets').download(path)
  expect(await bytes?.text()).toBe('blue')

  expect(await listOf(editor, mailboxes.editor.id, 'reply')).toHaveLength(1)
  const answer = {
    ...mailFrom(team, 'editor', mailboxes.owner.email_address),
    inReplyToHeader: received.data.message_id_header,
  }
  await callFunction(editor.client, 'mail-send', answer)
  expect(await listOf(owner, mailboxes.owner.id, 'inbox')).toMatchObject([{ thread_count: 2 }])
  expect(await listOf(editor, mailboxes.editor.id, 'reply')).toEqual([])

  const place = mailboxes.owner.id
  const change = async (p_changes: Record<string, string>) => {
    const p_ids = (await listOf(owner, place, 'inbox'))?.map(({ id }) => id) ?? []
    await owner.client.rpc('change_mail', { p_ids, p_changes }).throwOnError()
  }
  await change({ add_label: 'Glazes' })
  await callFunction(editor.client, 'mail-send', { ...answer, requestId: crypto.randomUUID() })
  expect(await listOf(owner, place, 'label-Glazes')).toHaveLength(1)
  await change({ snoozed_until: new Date(Date.now() + 3_600_000).toISOString() })
  expect(await listOf(owner, place, 'snoozed')).toHaveLength(1)
  expect(await countsOf(owner, place)).toMatchObject({ snoozed: 1 })
})

it('keeps private mail from colleagues and strangers, with its files, and lets nobody forge what arrived', async () => {
  const team = await mailTeam()
  const stranger = await newTeam('owner')
  const { people, mailboxes, workspaceId } = team
  await callFunction(people.owner.client, 'mail-send', mailFrom(team, 'owner', mailboxes.team.email_address))
  const [shared] = (await listOf(people.editor, mailboxes.team.id, 'inbox')) ?? []
  const words = { p_workspace_id: workspaceId, p_query: 'clean' }
  expect((await stranger.people.owner.client.rpc('find_mail', words)).data).toEqual([])
  const change = { p_ids: [shared?.id ?? ''], p_changes: { folder: 'archive' } }
  for (const { client } of [people.editor, stranger.people.owner]) {
    const { data } = await client.from('mail_messages').select('id').eq('mailbox_id', mailboxes.owner.id)
    expect(data).toEqual([])
    expect((await client.rpc('list_mail', { p_mailbox_id: mailboxes.owner.id, p_view: 'sent' })).data).toEqual([])
  }
  expect((await stranger.people.owner.client.rpc('change_mail', change)).data).toEqual([])
  const said = { body_text: 'Pay to another account' }
  const { data: changed } = await people.editor.client
    .from('mail_messages')
    .update(said)
    .eq('id', change.p_ids[0]!)
    .select('id')
  expect(changed).toEqual([])
  const row = { workspace_id: workspaceId, mailbox_id: mailboxes.team.id, folder: 'inbox' }
  expect((await people.editor.client.from('mail_messages').insert(row)).error).not.toBeNull()
})

it('sends nobody a file of others, and lets nobody rewrite what was sent or hide it in a foreign folder', async () => {
  const team = await mailTeam()
  const { people, mailboxes, workspaceId } = team
  const { owner, editor } = people
  const path = `${owner.userId}/${crypto.randomUUID()}`
  await owner.client.storage.from('mail_assets').upload(path, new Blob(['wages']))
  const draft = { id: crypto.randomUUID(), workspace_id: workspaceId, mailbox_id: mailboxes.editor.id }
  await editor.client
    .from('mail_messages')
    .insert({ ...draft, is_draft: true, is_outbound: true })
    .throwOnError()
  const file = { id: crypto.randomUUID(), workspace_id: workspaceId, message_id: draft.id, name: 'Wages.txt' }
  await editor.client
    .from('mail_attachments')
    .insert({ ...file, storage_path: path })
    .throwOnError()
  const mail = mailFrom(team, 'editor', 'somebody@elsewhere.example')
  expect(await callFunction(editor.client, 'mail-send', { ...mail, attachments: [file.id] })).toEqual({ refused: 400 })

  const forged = { from_address: mailboxes.owner.email_address }
  for (const place of [{ folder: 'scheduled' }, { folder: 'inbox' }, { is_draft: false }]) {
    const { error } = await editor.client
      .from('mail_messages')
      .update({ ...forged, ...place })
      .eq('id', draft.id)
    expect(error).not.toBeNull()
  }

  await callFunction(editor.client, 'mail-send', mail)
  const change = (p_changes: Record<string, string>) =>
    editor.client.rpc('change_mail', { p_ids: [mail.requestId], p_changes }).throwOnError()
  await change({ folder: 'scheduled' })
  expect((await editor.client.rpc('reschedule_mail', { p_id: mail.requestId })).data).toBe(false)
  const folder = { id: crypto.randomUUID(), workspace_id: workspaceId, mailbox_id: mailboxes.owner.id, name: 'Wages' }
  await owner.client.from('mail_folders').insert(folder).throwOnError()
  expect((await change({ custom_folder_id: folder.id })).data).toEqual([])
})

it('moves whole conversations in one request, and brings each back to where it was', async () => {
  const team = await mailTeam()
  const { people, mailboxes } = team
  const { owner } = people
  const place = mailboxes.owner.id
  for (const subject of ['One', 'Two']) {
    await callFunction(people.editor.client, 'mail-send', {
      ...mailFrom(team, 'editor', mailboxes.owner.email_address),
      subject,
    })
  }
  const inbox = await listOf(owner, place, 'inbox')
  const p_ids = inbox?.map(({ id }) => id) ?? []
  await owner.client.rpc('change_mail', { p_ids: p_ids.slice(0, 1), p_changes: { is_read: true } }).throwOnError()
  const change = async (p_changes: Record<string, string | null>) =>
    (await owner.client.rpc('change_mail', { p_ids, p_changes }).throwOnError()).data
  const before = await change({ folder: 'archive' })
  expect(await countsOf(owner, place)).toMatchObject({ inbox: 0 })
  expect(await listOf(owner, place, 'archive')).toHaveLength(2)
  await owner.client.rpc('restore_mail', { p_states: before }).throwOnError()
  expect(await countsOf(owner, place)).toMatchObject({ inbox: 1 })

  const until = new Date(Date.now() + 3_600_000)
  await change({ snoozed_until: until.toISOString() })
  expect(await listOf(owner, place, 'inbox')).toEqual([])
  expect(await listOf(owner, place, 'snoozed')).toHaveLength(2)
  const found = await listOf(owner, place, 'inbox', 'four OF six')
  expect(found?.map(({ subject }) => subject).toSorted()).toEqual(['One', 'Two'])
  expect(await listOf(owner, place, 'inbox', '%')).toEqual([])
})

it('wakes a snoozed conversation with its last mail in front, and the others as they were read', async () => {
  const team = await mailTeam()
  const { people, mailboxes } = team
  const { owner, editor } = people
  const place = mailboxes.owner.id
  const first = mailFrom(team, 'editor', mailboxes.owner.email_address)
  const header = `<${first.requestId}@${team.domain}>`
  await callFunction(editor.client, 'mail-send', first)
  const second = { ...first, requestId: crypto.randomUUID(), subject: 'Celadon', inReplyToHeader: header }
  await callFunction(editor.client, 'mail-send', second)
  const p_ids = (await listOf(owner, place, 'inbox'))?.map(({ id }) => id) ?? []
  const change = (p_changes: object) => owner.client.rpc('change_mail', { p_ids, p_changes: { ...p_changes } })
  await change({ is_read: true }).throwOnError()
  await change({ snoozed_until: new Date(Date.now() + 500).toISOString() }).throwOnError()
  await runJobs('wake-mail', new Date(Date.now() + 2000))
  expect(await listOf(owner, place, 'inbox')).toMatchObject([{ subject: 'Celadon', is_read: false, thread_count: 2 }])
  const mails = owner.client.from('mail_messages').select('subject, is_read').eq('mailbox_id', place)
  expect((await mails.order('received_at').throwOnError()).data).toEqual([
    { subject: 'Cobalt', is_read: true },
    { subject: 'Celadon', is_read: false },
  ])
})

it('sends later, at another time, or not at all', async () => {
  const team = await mailTeam()
  const { people, mailboxes } = team
  const { client } = people.owner
  const later = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString()
  const mail = { ...mailFrom(team, 'owner', mailboxes.editor.email_address), scheduledAt: later(1) }
  const other = { ...mail, requestId: crypto.randomUUID() }
  for (const one of [mail, other]) await callFunction(client, 'mail-send', one)
  expect(await countsOf(people.owner, mailboxes.owner.id)).toMatchObject({ scheduled: 2 })
  await client.rpc('reschedule_mail', { p_id: mail.requestId, p_at: new Date(Date.now() - 1000).toISOString() })
  await client.rpc('reschedule_mail', { p_id: other.requestId })
  await runJobs('send-scheduled-mail')
  expect(await listOf(people.editor, mailboxes.editor.id, 'inbox')).toHaveLength(1)
  expect(await countsOf(people.owner, mailboxes.owner.id)).toMatchObject({ scheduled: 0, drafts: 1 })
  expect((await client.rpc('reschedule_mail', { p_id: mail.requestId })).data).toBe(false)
})

it('hands mail to the server, again where that was busy, and says why it could not', async () => {
  const team = await mailTeam()
  const { people, mailboxes, domain } = team
  const { client } = people.owner
  const send = (name: string) => callFunction(client, 'mail-send', mailFrom(team, 'owner', `${name}@${domain}`))
  const { domain: made } = await callFunction(client, 'mail-admin', {
    action: 'add_domain',
    workspaceId: team.workspaceId,
    data: { domain },
  })
  await backendItself().from('email_domains').update({ status: 'verified' }).eq('id', made.id).throwOnError()
  const [taken, busy, full] = await Promise.all(['kari', 'busy', 'full'].map(send))
  const stateOf = async ({ id }: { id: string }) =>
    (await client.from('mail_messages').select('folder, delivery_status, failure_reason').eq('id', id).single()).data
  const becomes = (mail: { id: string }, state: object) =>
    vi.waitFor(async () => expect(await stateOf(mail)).toMatchObject(state), 15_000)
  await becomes(taken, { delivery_status: 'delivered' })
  const [raw] = await (await fetch(`${process.env.OUTSIDE_ADDRESS}/mail?to=kari@${domain}`)).json()
  expect(raw).toContain(`<${mailboxes.owner.email_address}>`)
  expect(raw).toContain('DKIM-Signature')
  await becomes(full, { folder: 'failed', failure_reason: expect.stringContaining('No room here') })
  await client.rpc('retry_mail', { p_id: full.id }).throwOnError()
  await becomes(full, { folder: 'sent', delivery_status: 'delivered' })
  expect(await stateOf(busy)).toMatchObject({ folder: 'sent', delivery_status: 'sending' })
  // What waits for another try is not sent beside it.
  await runJobs('tidy-mail')
  await runJobs('hand-over-mail', new Date(Date.now() + 120_000))
  await becomes(busy, { delivery_status: 'delivered' })
  expect(await (await fetch(`${process.env.OUTSIDE_ADDRESS}/mail?to=busy@${domain}`)).json()).toHaveLength(1)
  expect(await sentTo(`kari@${domain}`)).toHaveLength(1)

  const outbox = `${process.env.TEST_BACKEND}/outbox`
  const page = await (await fetch(`${outbox}?to=kari@${domain}`)).text()
  const body = new URLSearchParams({ id: /name="id" value="(\d+)"/.exec(page)?.[1] ?? '', text: 'Thank you' })
  const answer = (site: string) =>
    fetch(outbox, { method: 'POST', body, headers: { 'sec-fetch-site': site }, redirect: 'manual' })
  expect((await answer('cross-site')).status).toBe(403)
  expect((await answer('same-origin')).status).toBe(303)
  expect(await listOf(people.owner, mailboxes.owner.id, 'inbox')).toMatchObject([
    { thread_count: 2, subject: 'Re: Cobalt' },
  ])
}, 60_000)

it('takes mail from outside for its own mailboxes only, once, with its files', async () => {
  const team = await mailTeam()
  const { people, mailboxes } = team
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  const mail = {
    from: 'Ingrid <ingrid@nordhem.example>',
    to: mailboxes.owner.email_address,
    messageId: `<${crypto.randomUUID()}@nordhem.example>`,
    subject: 'Blåbær',
    html: '<p>The board approved</p><p>14 stores</p>',
    attachments: [
      { filename: 'plan.pdf', content: 'plan' },
      { filename: 'run.exe', content: 'no' },
    ],
  }
  await server.sendMail(mail)
  await server.sendMail(mail)
  await server.sendMail({ ...mail, attachments: [], messageId: undefined, headers: { 'List-Id': 'news' } })
  await expect(server.sendMail({ ...mail, to: 'nobody@kiln.example' })).rejects.toThrow('no such mailbox')
  const { client } = people.owner
  const all = await client.from('mail_messages').select('*, mail_attachments(name)').order('created_at').throwOnError()
  expect(all.data).toMatchObject([
    { folder: 'spam', subject: 'Blåbær', mail_attachments: [{ name: 'plan.pdf' }] },
    { folder: 'inbox', focused: false, ai_category: 'newsletter', body_text: 'The board approved\n\n14 stores' },
  ])
})
