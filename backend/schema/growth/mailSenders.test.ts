import { expect, it } from 'vitest'
import { splitName } from '~/packages/core/people/wholeName'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

/** A shared mailbox that serves customers, with a mail that a new customer wrote. */
async function mailOfCustomer() {
  const team = await newTeam('owner', 'editor', 'viewer')
  const { workspaceId: workspace_id } = team
  const own = { workspace_id, mailbox_id: crypto.randomUUID() }
  const backend = backendItself()
  const mailbox = {
    id: own.mailbox_id,
    workspace_id,
    email_address: `help@${own.mailbox_id}.example`,
    mailbox_type: 'shared',
  }
  await backend.from('mail_mailboxes').insert(mailbox).throwOnError()
  const thread = { ...own, id: crypto.randomUUID() }
  await backend.from('mail_threads').insert(thread).throwOnError()
  const email = `ingrid@${crypto.randomUUID()}.example`
  const mail = {
    ...own,
    id: crypto.randomUUID(),
    thread_id: thread.id,
    folder: 'inbox',
    subject: 'Chipped plates',
    from_name: 'Ingrid Marie Solberg',
    from_address: email,
    body_text: 'Three of forty',
    message_id_header: `<${crypto.randomUUID()}@customer.example>`,
  }
  await backend.from('mail_messages').insert(mail).throwOnError()
  return { ...team, own, mail, email }
}

it('makes one customer of a sender, however many press the button, and logs their mail once', async () => {
  const { workspaceId, people, mail, email } = await mailOfCustomer()
  const { owner, editor, viewer } = people
  const add = ({ client }: typeof owner, name?: string) =>
    client
      .rpc('add_sender_to_crm', { p_workspace_id: workspaceId, p_email: ` ${email.toUpperCase()}`, p_name: name })
      .single()
  const made = await Promise.all([owner, owner, editor].map((who) => add(who, mail.from_name)))
  expect(made.map(({ data }) => data?.linked_existing).toSorted()).toEqual([false, true, true])
  const { data: contacts } = await owner.client
    .from('hub_contacts')
    .select()
    .eq('workspace_id', workspaceId)
    .throwOnError()
  expect(contacts).toMatchObject([
    { email, first_name: 'Ingrid', last_name: 'Marie Solberg', lead_source: 'inbound_email' },
  ])
  expect((await add(viewer)).error).toBeTruthy()

  const contactId = contacts[0]!.id
  const log = ({ client }: typeof owner) =>
    client.rpc('log_mail_to_crm', { p_message_id: mail.id, p_contact_id: contactId })
  const logged = await Promise.all([owner, editor].map(log))
  expect(logged.map(({ data }) => data).toSorted()).toEqual([false, true])
  const { data: sender } = await editor.client
    .rpc('sender_context', { p_workspace_id: workspaceId, p_email: email, p_message_id: mail.id })
    .throwOnError()
  expect(sender).toMatchObject({
    contact: { id: contactId, dealsCount: 0 },
    isLogged: true,
    isColleague: false,
    intakeId: null,
  })

  // Whoever reads the mailbox finds the mail in the history, all others the line: one each.
  const share = { workspace_id: workspaceId, mailbox_id: mail.mailbox_id, user_id: owner.userId }
  await owner.client.from('mail_shared_mailbox_members').insert(share).throwOnError()
  const history = async ({ client }: typeof owner) => {
    const asked = { p_kind: 'contact', p_record_id: contactId }
    const { data } = await client.rpc('record_timeline', asked).throwOnError()
    return data.filter(({ title }) => title === 'Chipped plates').length
  }
  expect(await Promise.all([owner, editor].map(history))).toEqual([1, 1])
})

it('takes the name of a company as a whole, and people by their first name', async () => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const companies = [
    'Hotel Rio Calmo, Lda.',
    'Hotel Rio Calmo',
    'CAFÉ MIRA - Old Town',
    'The Glaze Studio',
    'Nordwand GmbH & Co. KG',
    'Komin Sp. z o.o.',
    'ООО Ромашка',
    '株式会社鴨川',
  ]
  const persons = ['Maria Sa', 'C.V. Raman', 'Ola Nordmann, Firma AS', 'Anna Lee - Glaze Studio', '株式会社鴨川 京子']
  const add = async (p_name: string, p_company?: string) => {
    const sender = { p_workspace_id, p_email: `${crypto.randomUUID()}@mail.example`, p_name, p_company }
    const { data } = await client.rpc('add_sender_to_crm', sender).single().throwOnError()
    const contact = client.from('hub_contacts').select('first_name, last_name, company:hub_companies(name)')
    return (await contact.eq('id', data.contact_id).single().throwOnError()).data
  }
  for (const name of companies) {
    // oxlint-disable-next-line no-await-in-loop
    expect(await add(name)).toEqual({ first_name: null, last_name: name, company: { name } })
    expect(splitName(name)).toEqual({ first_name: '', last_name: name })
  }
  for (const name of persons) {
    // oxlint-disable-next-line no-await-in-loop
    expect(await add(name)).toEqual({ ...splitName(name), company: null })
    expect(splitName(name).first_name).toBeTruthy()
  }
  expect(await add('Hotel Mira', 'Hotel mira')).toMatchObject({ first_name: null, last_name: 'Hotel Mira' })
})

it('gives whoever makes a ticket of the same mail the same one, and takes the link away again', async () => {
  const { workspaceId, people, mail, own } = await mailOfCustomer()
  const { owner, editor, viewer } = people
  const file = ({ client }: typeof owner, more = {}) =>
    callFunction(client, 'support-file-email', { message_id: mail.id, ...more })
  const made = await Promise.all([owner, owner, editor].map((who) => file(who)))
  expect(new Set(made.map(({ ticket_id }) => ticket_id)).size).toBe(1)
  expect(made.map(({ is_new }) => is_new).toSorted()).toEqual([false, false, true])
  expect(await file(viewer)).toEqual({ refused: 404 })
  const state = async () => {
    const columns = 'linked_ticket_id, converted_ticket_id'
    return (await owner.client.from('mail_messages').select(columns).eq('id', mail.id).single().throwOnError()).data
  }
  const { ticket_id } = made[0]
  expect(await state()).toEqual({ linked_ticket_id: ticket_id, converted_ticket_id: ticket_id })

  const ticket = { id: crypto.randomUUID(), workspace_id: workspaceId, subject: 'Returns' }
  await owner.client.from('hub_support_tickets').insert(ticket).throwOnError()
  expect(await file(editor, { ticket_id: ticket.id })).toEqual({ refused: 409 })
  await editor.client.rpc('unlink_mail_from_ticket', { p_message_id: mail.id }).throwOnError()
  expect(await state()).toEqual({ linked_ticket_id: null, converted_ticket_id: null })
  for (const isAgain of [false, true]) {
    expect(await file(editor, { ticket_id: ticket.id })).toMatchObject({ ticket_id: ticket.id, is_new: !isAgain })
  }
  expect(await state()).toEqual({ linked_ticket_id: ticket.id, converted_ticket_id: null })

  // The mailbox decides by itself, whatever its department wants.
  const arrive = async () => {
    const id = crypto.randomUUID()
    await backendItself()
      .from('mail_messages')
      .insert({ ...mail, id, message_id_header: `<${id}@customer.example>` })
      .throwOnError()
    await runJobs('take-support-mail')
    const arrived = owner.client.from('mail_messages').select('linked_ticket_id').eq('id', id).single().throwOnError()
    return (await arrived).data?.linked_ticket_id !== null
  }
  expect(await arrive()).toBe(false)
  const integration = { ...own, auto_create_tickets: true }
  await owner.client.from('mail_mailbox_integrations').insert(integration).throwOnError()
  expect(await arrive()).toBe(true)
  // That is for new mail: what came before stays mail, also once somebody reads it.
  const waiting = () =>
    owner.client.from('mail_messages').select('id').eq('mailbox_id', mail.mailbox_id).is('linked_ticket_id', null)
  const [older] = (await waiting().throwOnError()).data
  await editor.client.rpc('change_mail', { p_ids: [older!.id], p_changes: { is_read: true } }).throwOnError()
  await runJobs('take-support-mail')
  expect((await waiting().throwOnError()).data).toEqual([older])
})
