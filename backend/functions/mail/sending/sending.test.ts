import { expect, it } from 'vitest'
import { withSignature } from '~/packages/core/mail/signatureBlock'
import { backendItself, callFunction, newTeam, sentTo } from '~/tools/testPeople'

/** A team with a shared mailbox and a contact. */
async function mailTeam() {
  const team = await newTeam('owner', 'editor')
  const { workspaceId: workspace_id, people } = team
  const mailboxId = crypto.randomUUID()
  const support = { id: mailboxId, email_address: `${mailboxId}@kiln.example`, mailbox_type: 'shared' }
  await backendItself()
    .from('mail_mailboxes')
    .insert({ ...support, workspace_id })
    .throwOnError()
  const contact = { id: crypto.randomUUID(), email: `Ingrid-${mailboxId}@nordhem.example` }
  await people.owner.client
    .from('hub_contacts')
    .insert({ ...contact, workspace_id })
    .throwOnError()
  const mail = {
    workspaceId: workspace_id,
    mailboxId,
    requestId: crypto.randomUUID(),
    to: [contact.email.toLowerCase()],
    subject: 'Cobalt',
    bodyHtml: withSignature('<p>Hi Ingrid</p>', '<p>Own words</p>'),
    bodyText: 'Hi Ingrid',
  }
  return { ...team, mailboxId, contact, mail, support }
}

it('sends a mail once, from the mailbox and with the line of the company, and writes it down with the contact', async () => {
  const { workspaceId, people, contact, mail, support } = await mailTeam()
  const { owner, editor } = people
  const line = { body_html: '<p>{{full_name}} of the kiln</p>', enforce_mode: 'forced', name: 'Line' }
  await owner.client
    .from('workspace_signature_templates')
    .insert({ ...line, workspace_id: workspaceId })
    .throwOnError()
  await backendItself()
    .from('profiles')
    .update({ first_name: '<b>Åse</b>', last_name: null })
    .eq('user_id', editor.userId)
    .throwOnError()
  await Promise.all([1, 2].map(() => callFunction(editor.client, 'mail-send', mail)))
  await callFunction(editor.client, 'mail-send', mail)

  const sent = await sentTo(contact.email.toLowerCase())
  expect(sent).toHaveLength(1)
  expect(sent[0]).toMatchObject({ headers: { from: support.email_address }, subject: 'Cobalt' })
  expect(sent[0]).toHaveProperty('html', expect.stringContaining('&lt;b&gt;Åse&lt;/b&gt; of the kiln'))
  expect(sent[0]?.text).toBe('Hi Ingrid\n\n<b>Åse</b> of the kiln')
  expect(sent[0]).not.toHaveProperty('html', expect.stringContaining('Own words'))
  const { data } = await owner.client.from('hub_crm_activities').select().eq('contact_id', contact.id).throwOnError()
  expect(data).toMatchObject([{ subject: 'Cobalt', direction: 'outbound', created_by: editor.userId }])
})

it('refuses the mailbox of a colleague, and a contact of others', async () => {
  const { workspaceId, people, mail } = await mailTeam()
  const stranger = await mailTeam()
  const own = { id: crypto.randomUUID(), email_address: `${crypto.randomUUID()}@kiln.example`, mailbox_type: 'hosted' }
  await backendItself()
    .from('mail_mailboxes')
    .insert({ ...own, workspace_id: workspaceId, user_id: people.owner.userId })
    .throwOnError()
  const tries = [
    { ...mail, mailboxId: own.id },
    { ...mail, mailboxId: stranger.mailboxId },
    { ...mail, record: { contactId: stranger.contact.id } },
  ]
  const answers = await Promise.all(tries.map((body) => callFunction(people.editor.client, 'mail-send', body)))
  expect(answers).toEqual(tries.map(() => ({ refused: 403 })))
  expect(await sentTo(mail.to[0]!)).toEqual([])
})

it('keeps one first mailbox a department and one that the system makes, and says who changed them', async () => {
  const { workspaceId, people, mailboxId } = await mailTeam()
  const { client, userId } = people.owner
  const provision = { action: 'provision_department_mailbox', workspaceId, data: { department: 'support' } }
  const made = await Promise.all([1, 2].map(() => callFunction(client, 'mail-admin', provision)))
  expect(made[0]).toMatchObject({ mailbox: { mailbox_type: 'system' } })
  expect(made[1]).toEqual(made[0])
  expect(await callFunction(people.editor.client, 'mail-admin', provision)).toEqual({ refused: 403 })

  const change = { p_workspace_id: workspaceId, p_department: 'support', p_mailbox_id: mailboxId }
  const choose = () => client.rpc('set_primary_department_mailbox', { ...change, p_reply_to: 'help@kiln.example' })
  await Promise.all([choose().throwOnError(), choose().throwOnError()])
  const refused = await people.editor.client.rpc('set_primary_department_mailbox', change)
  expect(refused.error).not.toBeNull()

  const { data } = await client.from('workspace_department_mailboxes').select().eq('workspace_id', workspaceId)
  expect(data?.filter(({ is_primary }) => is_primary)).toMatchObject([
    { mailbox_id: mailboxId, reply_to_override: 'help@kiln.example' },
  ])
  const log = await client.from('mail_mailbox_audit').select().eq('workspace_id', workspaceId).order('created_at')
  expect(log.data).toMatchObject([
    { actor_id: userId, action: 'department_assigned', metadata: { department: 'support', is_primary: true } },
    { actor_id: userId, mailbox_id: mailboxId, metadata: { is_primary: true } },
  ])
})

it('lets administrators make mailboxes at verified domains of their workspace only', async () => {
  const { workspaceId: workspace_id, people, mailboxId } = await mailTeam()
  const rival = await newTeam('owner')
  const name = crypto.randomUUID()
  const domains = [
    { workspace_id, domain: `${name}.example`, status: 'verified' },
    { workspace_id, domain: `open-${name}.example`, status: 'pending' },
    { workspace_id: rival.workspaceId, domain: `rival-${name}.example`, status: 'verified' },
  ]
  await backendItself().from('email_domains').insert(domains).throwOnError()
  const mailboxes = () => people.owner.client.from('mail_mailboxes')
  const make = async (email_address: string) =>
    (await mailboxes().insert({ workspace_id, email_address, mailbox_type: 'shared' })).error?.code

  expect(await make(`Hello@${name}.example`)).toBeUndefined()
  const foreign = [`a@open-${name}.example`, `a@rival-${name}.example`, 'ceo@bank.example', `x> <a@${name}.example`]
  for (const address of foreign) expect(await make(address)).toBe('42501')
  const moved = await mailboxes().update({ email_address: 'ceo@bank.example' }).eq('id', mailboxId)
  expect(moved.error?.code).toBe('42501')
  await mailboxes().update({ display_name: 'Help' }).eq('id', mailboxId).throwOnError()
})

it('takes the pictures of a quoted mail along, and none of a mail that the writer may not read', async () => {
  const { workspaceId: workspace_id, people, mailboxId: mailbox_id, mail } = await mailTeam()
  const { client, userId } = people.editor
  const path = `${userId}/${crypto.randomUUID()}.png`
  await client.storage.from('mail_assets').upload(path, new Blob(['picture'], { type: 'image/png' }))
  const message = { id: crypto.randomUUID(), message_id_header: `<${crypto.randomUUID()}@nordhem.example>` }
  await backendItself()
    .from('mail_messages')
    .insert({ ...message, workspace_id, mailbox_id, folder: 'inbox' })
    .throwOnError()
  const picture = { name: 'plate.png', storage_path: path, content_id: 'plate@1' }
  await backendItself()
    .from('mail_attachments')
    .insert({ ...picture, workspace_id, message_id: message.id })
    .throwOnError()
  const bodyHtml = '<p>Blue</p><blockquote><img src="cid:plate@1"><img src="cid:other"></blockquote>'
  const reply = { ...mail, bodyHtml, inReplyToHeader: message.message_id_header }
  await callFunction(client, 'mail-send', reply)
  const filesOf = async (id: string) =>
    (await backendItself().from('mail_attachments').select('name, content_id').eq('message_id', id)).data
  expect(await filesOf(reply.requestId)).toEqual([{ name: 'plate.png', content_id: 'plate@1' }])

  const draft = { id: crypto.randomUUID(), workspace_id, mailbox_id, folder: 'drafts', is_draft: true }
  await backendItself().from('mail_messages').insert(draft).throwOnError()
  const copy = { messageId: message.id, draftId: draft.id }
  await callFunction(client, 'copy-mail-files', copy)
  // The first answer was lost.
  await callFunction(client, 'copy-mail-files', copy)
  expect(await filesOf(draft.id)).toHaveLength(1)

  const stranger = await mailTeam()
  await callFunction(stranger.people.editor.client, 'mail-send', { ...reply, ...stranger.mail, bodyHtml })
  expect(await filesOf(stranger.mail.requestId)).toEqual([])
})
