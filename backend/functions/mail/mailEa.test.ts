import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const hour = 3_600_000
const ago = (hours: number) => new Date(Date.now() - hours * hour).toISOString()

/** A mailbox with its assistant, and mail that came there. */
async function mailboxWith(mode: string) {
  const { workspaceId: workspace_id, people } = await newTeam('admin', 'editor')
  const { client, userId } = people.admin
  const mailbox_id = crypto.randomUUID()
  const own = { workspace_id, mailbox_id }
  const backend = backendItself()
  const address = `own@${mailbox_id}.example`
  await backend
    .from('mail_mailboxes')
    .insert({ id: mailbox_id, workspace_id, user_id: userId, email_address: address, mailbox_type: 'personal' })
    .throwOnError()
  const contact = { id: crypto.randomUUID(), workspace_id, first_name: 'Ingrid', email: 'ingrid@nordhem.example' }
  await client.from('hub_contacts').insert(contact).throwOnError()
  const mail = (subject: string, fields: object) => ({
    ...own,
    id: crypto.randomUUID(),
    folder: 'inbox',
    subject,
    focused: true,
    wants_reply: false,
    ai_category: null,
    from_name: null,
    from_address: `${subject}@elsewhere.example`.toLowerCase(),
    body_text: subject,
    received_at: ago(1),
    message_id_header: `<${crypto.randomUUID()}@elsewhere.example>`,
    ...fields,
  })
  const letter = mail('Prices', {
    from_name: 'Ingrid Solberg',
    from_address: contact.email,
    body_text: 'What do 40 plates cost?\n\nIngrid\n+47 22 33 44 55',
    wants_reply: true,
  })
  const news = ['One', 'Two', 'Three'].map((name) => mail(name, { ai_category: 'newsletter', focused: false }))
  await backend
    .from('mail_messages')
    .insert([letter, ...news])
    .throwOnError()
  if (mode)
    await client
      .from('mail_ea_settings')
      .insert({ ...own, mode })
      .throwOnError()
  const run = (by = client) => callFunction(by, 'mail-ea', { action: 'run', mailbox_id })
  const actions = async () => {
    const found = client
      .from('mail_ea_actions')
      .select('id, kind, status, message_id, payload')
      .eq('mailbox_id', mailbox_id)
    return (await found.order('kind').order('id').throwOnError()).data
  }
  const folders = async () => {
    const found = client
      .from('mail_messages')
      .select('id, folder')
      .in(
        'id',
        news.map(({ id }) => id),
      )
    return new Map((await found.throwOnError()).data.map(({ id, folder }) => [id, folder]))
  }
  return { people, client, own, contact, letter, news, run, actions, folders }
}

it('proposes each message once, and only where somebody has switched the assistant on', async () => {
  const { people, client, own, run, actions } = await mailboxWith('')
  expect(await run()).toEqual({ refused: 409 })
  await client
    .from('mail_ea_settings')
    .insert({ ...own, mode: 'propose' })
    .throwOnError()
  expect(await run(people.editor.client)).toEqual({ refused: 403 })
  expect(await Promise.all([run(), run()])).toEqual([{ status: 'processing' }, { status: 'processing' }])
  await runJobs('review-mailbox')
  const kinds = ['archive_junk', 'archive_junk', 'archive_junk', 'crm_log_email', 'crm_update_contact', 'draft_reply']
  expect((await actions()).map(({ kind }) => kind)).toEqual(kinds)
  expect(await run()).toEqual({ skipped: true })
  expect(await callFunction(client, 'mail-ea', { action: 'run', mailbox_id: own.mailbox_id, full: true })).toEqual({
    status: 'processing',
  })
  await runJobs('review-mailbox')
  expect(await actions()).toHaveLength(kinds.length)
  const { data: seen } = await people.editor.client.from('mail_ea_actions').select('id').throwOnError()
  expect(seen).toEqual([])
})

it('begins with the newest mail where there is more than a run takes', async () => {
  const { client, own, news, actions } = await mailboxWith('propose')
  const old = { received_at: ago(100) }
  await backendItself().from('mail_messages').update(old).eq('id', news[0]!.id).throwOnError()
  await callFunction(client, 'mail-ea', { action: 'run', mailbox_id: own.mailbox_id, limit: 3 })
  await runJobs('review-mailbox')
  const seen = new Set((await actions()).map(({ message_id }) => message_id))
  expect([seen.size, seen.has(news[0]!.id)]).toEqual([3, false])
})

it('applies all junk at once, and takes one back to where it was', async () => {
  const { client, run, actions, folders, news } = await mailboxWith('propose')
  await run()
  await runJobs('review-mailbox')
  const junk = (await actions()).filter(({ kind }) => kind === 'archive_junk')
  const p_ids = junk.map(({ id }) => id)
  const approve = () => client.rpc('decide_mail_proposals', { p_ids, p_is_approved: true }).throwOnError()
  expect((await Promise.all([approve(), approve()])).map(({ data }) => data)).toEqual([[], []])
  expect([...(await folders()).values()]).toEqual(['archive', 'archive', 'archive'])
  const [first, second] = junk
  const undo = async (id: string) => (await client.rpc('undo_mail_proposals', { p_ids: [id] }).throwOnError()).data
  expect(await undo(first!.id)).toEqual([])
  expect((await folders()).get(first!.message_id!)).toBe('inbox')
  // Where somebody has put it since, it stays.
  await client.rpc('change_mail', { p_ids: [second!.message_id!], p_changes: { folder: 'trash' } }).throwOnError()
  expect(await undo(second!.id)).toMatchObject([
    { action_id: second!.id, problem: expect.stringContaining('meantime') },
  ])
  expect(news).toHaveLength(3)
})

it('archives junk by itself where it may, and nothing else', async () => {
  const { client, news, run, actions, folders } = await mailboxWith('act_on_junk')
  await run()
  await runJobs('review-mailbox')
  expect([...(await folders()).values()]).toEqual(['archive', 'archive', 'archive'])
  const waiting = (await actions()).filter(({ status }) => status === 'proposed').map(({ kind }) => kind)
  expect(waiting).toEqual(['crm_log_email', 'crm_update_contact', 'draft_reply'])

  // What comes later needs nobody who asks.
  const id = crypto.randomUUID()
  const next = {
    ...news[0]!,
    id,
    received_at: new Date().toISOString(),
    message_id_header: `<${id}@elsewhere.example>`,
  }
  await backendItself().from('mail_messages').insert(next).throwOnError()
  await runJobs('begin-review', new Date(Date.now() + hour), next.mailbox_id)
  await runJobs('review-mailbox')
  const { data: archived } = await client.from('mail_messages').select('folder').eq('id', id).single().throwOnError()
  expect(archived.folder).toBe('archive')
})

it('undoes a change of a contact only where nobody has written since', async () => {
  const { client, run, actions, contact } = await mailboxWith('propose')
  await run()
  await runJobs('review-mailbox')
  const update = (await actions()).find(({ kind }) => kind === 'crm_update_contact')!
  const read = async () => {
    const found = client.from('hub_contacts').select('last_name, phone').eq('id', contact.id)
    return (await found.single().throwOnError()).data
  }
  await client.rpc('decide_mail_proposals', { p_ids: [update.id], p_is_approved: true }).throwOnError()
  expect(await read()).toEqual({ last_name: 'Solberg', phone: '+47 22 33 44 55' })
  await client.from('hub_contacts').update({ phone: '+47 99' }).eq('id', contact.id).throwOnError()
  const { data } = await client.rpc('undo_mail_proposals', { p_ids: [update.id] }).throwOnError()
  expect(data).toMatchObject([{ problem: null, kept_fields: ['phone'] }])
  expect(await read()).toEqual({ last_name: null, phone: '+47 99' })
})

it('settles a reply with the answer that goes out into its conversation, and blocks a sender', async () => {
  const { client, own, run, actions, letter, news } = await mailboxWith('propose')
  await run()
  await runJobs('review-mailbox')
  const draft = (await actions()).find(({ kind }) => kind === 'draft_reply')!
  const mail = {
    workspaceId: own.workspace_id,
    mailboxId: own.mailbox_id,
    requestId: draft.id,
    subject: 'Re: Prices',
    bodyHtml: '<p>28 each</p>',
    inReplyToHeader: letter.message_id_header,
  }
  const statusOf = async (id: string) => (await actions()).find((one) => one.id === id)?.status
  expect(await callFunction(client, 'mail-send', { ...mail, to: ['nobody'] })).toEqual({ refused: 400 })
  expect(await statusOf(draft.id)).toBe('proposed')
  await callFunction(client, 'mail-send', { ...mail, to: [letter.from_address] })
  expect(await statusOf(draft.id)).toBe('approved')
  const { data: sent } = await client
    .from('mail_messages')
    .select('in_reply_to')
    .eq('id', draft.id)
    .single()
    .throwOnError()
  expect(sent.in_reply_to).toBe(letter.message_id_header)
  const { data: answered } = await client
    .from('mail_messages')
    .select('is_read')
    .eq('id', letter.id)
    .single()
    .throwOnError()
  expect(answered.is_read).toBe(true)
  // Where it cannot be delivered it waits again, and says why.
  const failure = { delivery_status: 'failed', failure_reason: 'No such mailbox' }
  await backendItself().from('mail_messages').update(failure).eq('id', draft.id).throwOnError()
  expect((await actions()).find(({ id }) => id === draft.id)).toMatchObject({
    status: 'proposed',
    payload: { problem: failure.failure_reason },
  })

  const junk = (await actions()).find(({ message_id }) => message_id === news[0]!.id)!
  await client.rpc('block_proposed_sender', { p_id: junk.id }).throwOnError()
  const { data: rules } = await client.from('mail_action_rules').select('action, match_from_address').throwOnError()
  expect(rules).toEqual([{ action: 'mark_spam', match_from_address: news[0]!.from_address }])
  expect(await statusOf(junk.id)).toBe('rejected')
})
