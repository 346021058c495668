import { createTransport } from 'nodemailer'
import { expect, it, vi } from 'vitest'
import { backendItself, callFunction, member, newTeam, runJobs, sentTo } from '~/tools/testPeople'

type Team = Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>

/** Makes a ticket as the page does, and answers how it is stored. */
async function ask({ workspaceId, people }: Pick<Team, 'workspaceId' | 'people'>, values: object) {
  const row = { subject: 'A question', ...values, workspace_id: workspaceId }
  return (await people.editor.client.from('hub_support_tickets').insert(row).select().single().throwOnError()).data
}
const ticketOf = async ({ people }: Pick<Team, 'people'>, id: string) =>
  (await people.owner.client.from('hub_support_tickets').select().eq('id', id).maybeSingle().throwOnError()).data

it('numbers tickets, and sends each new one where the first rule says that fits', async () => {
  const team = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor } = team.people
  const workspace_id = team.workspaceId
  await Promise.all(
    [1, 2].map(() =>
      owner.client.rpc('seed_default_support_pipeline', { p_workspace_id: workspace_id }).throwOnError(),
    ),
  )
  const rule = { workspace_id, match_operator: 'contains', match_field: 'subject_keyword', match_value: ' Chipped ' }
  expect(
    (await editor.client.from('support_source_routing_rules').insert({ ...rule, name: 'Mine' })).error,
  ).toBeTruthy()
  const rules = [
    { ...rule, name: 'Off', is_enabled: false, target_priority: 'low' },
    {
      ...rule,
      name: 'Returns',
      auto_create_pipeline: true,
      target_priority: 'high',
      target_assigned_to: editor.userId,
      default_stages: [{ name: 'In progress' }, { name: 'Done', is_terminal: true }],
    },
    { ...rule, name: 'Havn', match_field: 'source_domain', match_operator: 'equals', match_value: 'HAVN.example' },
  ]
  for (const one of rules) await owner.client.from('support_source_routing_rules').insert(one).throwOnError()

  const [first, second, plain] = [
    await ask(team, { subject: 'Two chipped plates' }),
    await ask(team, { subject: 'CHIPPED bowl' }),
    await ask(team, { customer_email: 'mats@havn.example' }),
  ]
  expect([first, second, plain].map((ticket) => ticket.ticket_number)).toEqual(['TKT-1', 'TKT-2', 'TKT-3'])
  expect(first).toMatchObject({ priority: 'high', assigned_to: editor.userId, status: 'in_progress' })
  const { data: pipelines } = await owner.client
    .from('support_pipelines')
    .select('id, name')
    .order('name')
    .throwOnError()
  expect(pipelines.map(({ name }) => name)).toEqual(['Chipped', 'Support'])
  expect([first, second, plain].map((ticket) => ticket.support_pipeline_id)).toEqual(
    [0, 0, 1].map((index) => pipelines[index]?.id),
  )
})

it('begins with stages in the words of whoever opens the tickets first', async () => {
  const team = await newTeam('owner')
  const { client } = team.people.owner
  const p_words = ['פניות', 'חדשה', 'פתוחה']
  const wish = { p_workspace_id: team.workspaceId, p_words }
  await client.rpc('seed_default_support_pipeline', wish).throwOnError()
  const { data } = await client
    .from('support_pipeline_stages')
    .select('name, maps_to_status')
    .order('sort_order')
    .throwOnError()
  expect(data.slice(0, 3).map(({ name, maps_to_status }) => [name, maps_to_status])).toEqual([
    ['חדשה', 'new'],
    ['פתוחה', 'open'],
    ['In progress', 'in_progress'],
  ])
})

it('keeps status, stage and times of a ticket in step, and keeps a stage that holds one', async () => {
  const team = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = team.people
  await owner.client.rpc('seed_default_support_pipeline', { p_workspace_id: team.workspaceId }).throwOnError()
  const { data: stages } = await owner.client
    .from('support_pipeline_stages')
    .select()
    .order('sort_order')
    .throwOnError()
  const { id } = await ask(team, { priority: 'urgent', custom_fields: { order: 3108, note: 'glaze' } })
  const change = async (values: object) => {
    const changes = [{ id, ...values }]
    await editor.client.rpc('change_records', { p_kind: 'ticket', p_changes: changes }).throwOnError()
    return ticketOf(team, id)
  }
  const stageOf = (ticket: Awaited<ReturnType<typeof ticketOf>>) =>
    stages.find((stage) => stage.id === ticket?.support_pipeline_stage_id)?.name
  expect(stageOf(await change({ status: 'pending' }))).toBe('Waiting')
  const solved = await change({ support_pipeline_stage_id: stages.find(({ name }) => name === 'Resolved')?.id })
  expect(solved).toMatchObject({ status: 'resolved', due_at: null })
  const opened = await change({ status: 'open', custom_fields: { note: null } })
  expect(opened).toMatchObject({ resolved_at: solved?.resolved_at, custom_fields: { order: 3108 } })
  expect(Date.parse(opened?.due_at ?? '') - Date.parse(opened?.created_at ?? '')).toBe(2 * 3_600_000)
  const used = stages.find(({ name }) => name === 'Open')!
  const { error } = await owner.client.from('support_pipeline_stages').delete().eq('id', used.id)
  expect(error?.message).toContain('1 ticket(s)')
  expect((await viewer.client.from('hub_support_tickets').select('id').throwOnError()).data).toEqual([])

  const { data: events } = await owner.client.from('support_ticket_events').select('event_type, payload').throwOnError()
  expect(events).toContainEqual({ event_type: 'status_changed', payload: { from: 'resolved', to: 'open' } })
  const forged = {
    workspace_id: team.workspaceId,
    ticket_id: id,
    event_type: 'reply',
    payload: { body_text: 'Never sent' },
  }
  expect((await editor.client.from('support_ticket_events').insert(forged)).error?.code).toBe('42501')
})

it('counts the hours that were agreed with a company, else those of the workspace', async () => {
  const team = await newTeam('owner', 'editor', 'viewer')
  const { client } = team.people.owner
  const workspace_id = team.workspaceId
  const company = { id: crypto.randomUUID(), workspace_id, name: 'Restaurant Havn' }
  await client.from('hub_companies').insert(company).throwOnError()
  const contact = { id: crypto.randomUUID(), workspace_id, first_name: 'Mats', company_id: company.id }
  await client.from('hub_contacts').insert(contact).throwOnError()
  const tickets = [await ask(team, {}), await ask(team, {})]
  // The company of a contact that is linked later counts, too.
  await client.from('hub_support_tickets').update({ contact_id: contact.id }).eq('id', tickets[0]!.id).throwOnError()
  const hours = () =>
    Promise.all(
      tickets.map(async ({ id }) => {
        const ticket = await ticketOf(team, id)
        return (Date.parse(ticket?.due_at ?? '') - Date.parse(ticket?.created_at ?? '')) / 3_600_000
      }),
    )
  expect(await hours()).toEqual([24, 24])
  const policies = { medium: { first_response_hours: 5 } }
  const rule = { workspace_id, rule_key: 'answer_times', config: { policies } }
  await client.from('support_automation_rules').insert(rule).throwOnError()
  expect(await hours()).toEqual([5, 5])
  const custom_fields = { sla_override: { policies: { medium: { first_response_hours: 1 } } } }
  const agree = (who: typeof client) => who.from('hub_companies').update({ custom_fields }).eq('id', company.id)
  expect((await agree(team.people.editor.client)).error?.code).toBe('42501')
  await agree(client).throwOnError()
  expect(await hours()).toEqual([1, 5])
})

it('merges tickets for whoever may edit them, all or none, and lets only administrators delete', async () => {
  const [team, others] = await Promise.all([newTeam('owner', 'editor', 'viewer'), newTeam('owner', 'editor', 'viewer')])
  const { owner, editor } = team.people
  const customer_email = `mats@${crypto.randomUUID()}.example`
  const [target, one, two] = [
    await ask(team, { customer_email }),
    await ask(team, { customer_email, description: 'Six are chipped' }),
    await ask(team, {}),
  ]
  const foreign = await ask(others, {})
  const merge = async (who: typeof editor, sources: string[]) => {
    const { data, error } = await who.client.rpc('merge_tickets', { p_target: target.id, p_sources: sources })
    return error?.code ?? data
  }
  expect(await merge(others.people.owner, [foreign.id])).toBe('42501')
  expect(await merge(editor, [one.id, foreign.id])).toBe('42501')
  expect(await ticketOf(team, one.id)).toMatchObject({ id: one.id })
  const report = await backendItself()
    .from('hub_support_tickets')
    .insert({ workspace_id: team.workspaceId, subject: 'The page is slow', channel: 'application' })
    .select('id')
    .single()
    .throwOnError()
  expect(await merge(editor, [report.data.id])).toBe('42501')
  const link = { workspace_id: team.workspaceId, ticket_id: one.id }
  await backendItself().from('intake_links').insert(link).throwOnError()
  await editor.client.from('hub_support_tickets').update({ status: 'resolved' }).eq('id', target.id).throwOnError()
  const answered = { assigned_to: editor.userId, first_response_at: new Date().toISOString() }
  await backendItself().from('hub_support_tickets').update(answered).eq('id', one.id).throwOnError()
  expect(await merge(editor, [one.id, target.id, two.id])).toBe(2)
  // What was still open stays so, with whoever has answered it, and a link that was used cannot be used again.
  const merged = { status: 'open', assigned_to: editor.userId, first_response_at: expect.any(String) }
  expect(await ticketOf(team, target.id)).toMatchObject(merged)
  const links = backendItself().from('intake_links').select('ticket_id').eq('workspace_id', team.workspaceId)
  expect((await links.throwOnError()).data).toEqual([{ ticket_id: target.id }])
  const { data: events } = await editor.client.from('support_ticket_events').select('payload').throwOnError()
  expect(events).toContainEqual({ payload: expect.objectContaining({ body_text: 'Six are chipped', events_moved: 1 }) })

  const remove = async (who: typeof editor) =>
    (await who.client.from('hub_support_tickets').delete().eq('id', target.id).select('id').throwOnError()).data
  expect(await remove(editor)).toEqual([])
  expect(await remove(owner)).toEqual([{ id: target.id }])
  const { data: log } = await owner.client
    .from('activity_log')
    .select('details')
    .eq('action', '[support] ticket_deleted')
    .eq('details->>ticket_id', target.id)
    .throwOnError()
  expect(log).toMatchObject([{ details: { ticket_number: target.ticket_number, recoverable: false } }])
})

it('answers whoever asked, and tells of a solution once', async () => {
  const team = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = team.people
  const customer_email = `${crypto.randomUUID()}@havn.example`
  const { id: ticketId, ticket_number } = await ask(team, { customer_email, assigned_to: owner.userId })
  const reply = {
    ticketId,
    to: 'somebody@else.example',
    subject: `Re: [${ticket_number}] A question`,
    bodyText: 'New plates come tomorrow',
    replyId: crypto.randomUUID(),
  }
  expect(await callFunction(viewer.client, 'support-send-reply', reply)).toEqual({ refused: 404 })
  // Until then nobody says that they can answer.
  const arrive = async () =>
    (await editor.client.rpc('answers_of_ticket_arrive', { p_ticket_id: ticketId }).throwOnError()).data
  expect([await callFunction(editor.client, 'support-send-reply', reply), await arrive()]).toEqual([
    { refused: 409 },
    null,
  ])
  const mailbox = await supportMailbox(team.workspaceId)
  expect(await arrive()).toBe(mailbox)
  await Promise.all([1, 2].map(() => callFunction(editor.client, 'support-send-reply', reply)))
  expect(await sentTo(customer_email)).toMatchObject([{ subject: reply.subject, text: reply.bodyText }])
  expect((await ticketOf(team, ticketId))?.first_response_at).toBeTruthy()

  const solve = async (status: string) => {
    await editor.client.from('hub_support_tickets').update({ status }).eq('id', ticketId).throwOnError()
    const body = { workspace_id: team.workspaceId, ticket_ids: [ticketId] }
    await callFunction(editor.client, 'support-bulk-notify', body)
    return (await sentTo(customer_email)).length
  }
  expect([await solve('resolved'), await solve('closed'), await solve('open'), await solve('resolved')]).toEqual([
    2, 2, 2, 3,
  ])

  await solve('open')
  await backendItself().from('hub_support_tickets').update({ due_at: '2026-01-01' }).eq('id', ticketId).throwOnError()
  await runJobs('tell-overdue-tickets')
  await runJobs('tell-overdue-tickets')
  const newsOf = async ({ client }: typeof owner) =>
    (await client.from('notifications').select('type').eq('type', 'ticket_overdue').throwOnError()).data.length
  expect([await newsOf(owner), await newsOf(editor)]).toEqual([1, 0])
  // Nobody has taken it any more: whoever answers customers hears of it.
  const free = { assigned_to: null, due_at: '2026-01-02' }
  await backendItself().from('hub_support_tickets').update(free).eq('id', ticketId).throwOnError()
  await runJobs('tell-overdue-tickets')
  expect([await newsOf(owner), await newsOf(editor), await newsOf(viewer)]).toEqual([2, 1, 0])
  const message = { ticketId, message: 'Hello' }
  expect(await callFunction(editor.client, 'support-social-reply', message)).toEqual({ refused: 422 })
  await backendItself().from('hub_support_tickets').update({ channel: 'instagram' }).eq('id', ticketId).throwOnError()
  expect(await callFunction(editor.client, 'support-social-reply', message)).toEqual({ refused: 409 })
})

/** A support mailbox of the team, and the way by which mail arrives there. */
async function supportMailbox(workspace_id: string, more: object = {}) {
  const mailbox = { id: crypto.randomUUID(), workspace_id, email_address: `help@${crypto.randomUUID()}.example` }
  await backendItself()
    .from('mail_mailboxes')
    .insert({ ...mailbox, mailbox_type: 'shared' })
    .throwOnError()
  const department = { workspace_id, department: 'support', mailbox_id: mailbox.id, ...more }
  await backendItself().from('workspace_department_mailboxes').insert(department).throwOnError()
  return mailbox.email_address
}
const mailServer = () => createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })

it('hears what the customer answers by mail once, and opens a solved ticket again', async () => {
  const team = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor } = team.people
  const customer_email = `mats@${crypto.randomUUID()}.example`
  const ticket = await ask(team, { customer_email, assigned_to: owner.userId, status: 'resolved' })
  const to = [await supportMailbox(team.workspaceId, { is_primary: true }), await supportMailbox(team.workspaceId)]
  const mail = {
    from: customer_email.toUpperCase(),
    to,
    subject: `Re: [${ticket.ticket_number}] A question`,
    text: 'One more is chipped:\n\nthe blue one.\n\nOn Monday Nadia Rossi\n<help@kiln.example> wrote:\n> It is solved\n>\n> Nadia',
    attachments: [{ filename: 'blue.png', content: 'png' }],
  }
  const server = mailServer()
  await server.sendMail({ ...mail, from: 'stranger@else.example' })
  await server.sendMail({ ...mail, headers: { 'Auto-Submitted': 'auto-replied' } })
  await server.sendMail(mail)
  const waiting = async () =>
    (await editor.client.from('support_inbound_emails').select('from_address, status').order('status').throwOnError())
      .data
  await vi.waitFor(async () => {
    await runJobs('take-support-mail')
    expect(await waiting()).toEqual([
      { from_address: 'stranger@else.example', status: 'active' },
      { from_address: expect.stringMatching(/^mats/i), status: 'archived' },
    ])
  }, 8000)
  const { data: said } = await editor.client
    .from('support_ticket_events')
    .select('text:payload->>body_text, file:payload->attachments->0->>storage_key')
    .eq('event_type', 'customer_message')
    .throwOnError()
  expect(said).toMatchObject([{ text: 'One more is chipped:\n\nthe blue one.' }])
  const { data: bytes } = await editor.client.storage.from('support-attachments').download(said[0]?.file ?? '')
  expect(await bytes?.text()).toBe('png')
  expect((await ticketOf(team, ticket.id))?.status).toBe('open')
  const { data: news } = await owner.client.from('notifications').select('title').eq('type', 'ticket_answered')
  expect(news).toHaveLength(1)
})

it('makes tickets of mail for whoever may, once, and follows the rules of the workspace', async () => {
  const [team, others] = await Promise.all([newTeam('owner', 'editor', 'viewer'), newTeam('owner')])
  const { owner, editor, viewer } = team.people
  const workspace_id = team.workspaceId
  const to = await supportMailbox(workspace_id)
  const mats = `mats@${crypto.randomUUID()}.example`
  const messageId = `<plates.${mats}>`
  const from = `"Mats Haugen" <${mats}>`
  await mailServer().sendMail({ from, to, subject: 'Chipped plates', text: 'Two of forty', messageId })
  const email_id = await vi.waitFor(async () => {
    const { data } = await editor.client.from('support_inbound_emails').select('id').single().throwOnError()
    return data.id
  }, 8000)
  const file = (who: typeof owner, ticket_id?: string) =>
    callFunction(who.client, 'support-file-email', { email_id, ticket_id })
  expect(await file(viewer)).toEqual({ refused: 404 })
  expect(await file(others.people.owner)).toEqual({ refused: 404 })
  const made = await Promise.all([file(editor), file(owner)])
  const { ticket_id } = made[0]
  expect(made.toSorted((a, b) => a.is_new - b.is_new)).toMatchObject([
    { ticket_id, is_new: false },
    { ticket_id, is_new: true },
  ])
  expect(await ticketOf(team, ticket_id)).toMatchObject({ subject: 'Chipped plates', customer_name: 'Mats Haugen' })

  const setRule = (rule_key: string, is_enabled: boolean, config = {}) =>
    owner.client
      .from('support_automation_rules')
      .upsert({ workspace_id, rule_key, is_enabled, config }, { onConflict: 'workspace_id,rule_key' })
      .throwOnError()
  const reply = (bodyText: string) =>
    callFunction(editor.client, 'support-send-reply', { ticketId: ticket_id, subject: 'Re: Chipped plates', bodyText })
  await reply('Which ones?')
  expect(await sentTo(mats)).toMatchObject([{ headers: { 'in-reply-to': messageId } }])
  expect((await ticketOf(team, ticket_id))?.status).toBe('open')
  await setRule('pending_on_team_reply', true)
  await reply('And how many?')
  expect((await ticketOf(team, ticket_id))?.status).toBe('pending')

  const resolved_at = new Date(Date.now() - 3 * 3_600_000).toISOString()
  const old = { workspace_id, subject: 'Solved', status: 'resolved', resolved_at }
  const { data: solved } = await backendItself()
    .from('hub_support_tickets')
    .insert(old)
    .select()
    .single()
    .throwOnError()
  const afterClosing = async () => {
    await runJobs('close-solved-tickets')
    const ticket = await ticketOf(team, solved.id)
    return [ticket?.status, Date.parse(ticket?.resolved_at ?? '')]
  }
  expect(await afterClosing()).toEqual(['resolved', Date.parse(resolved_at)])
  await setRule('auto_close_resolved', false, { delay_hours: 2 })
  expect(await afterClosing()).toEqual(['resolved', Date.parse(resolved_at)])
  await setRule('auto_close_resolved', true, { delay_hours: 2 })
  expect(await afterClosing()).toEqual(['closed', Date.parse(resolved_at)])
})

it('answers the customer for whom a web form wrote', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const to = await supportMailbox(workspaceId, { auto_create_tickets: true })
  const replyTo = `mats@${crypto.randomUUID()}.example`
  const form = {
    from: '"Our website" <no-reply@forms.example>',
    replyTo,
    to,
    subject: 'A question',
    text: 'In blue, too?',
  }
  await mailServer().sendMail(form)
  await vi.waitFor(async () => {
    await runJobs('take-support-mail')
    const asked = people.owner.client.from('hub_support_tickets').select('subject, customer_email, customer_name')
    expect((await asked).data).toEqual([{ subject: 'A question', customer_email: replyTo, customer_name: null }])
  }, 8000)
})

it('lets people give tickets and requests only to members', async () => {
  const [team, others] = await Promise.all([newTeam('owner', 'editor'), newTeam('owner')])
  const { client, userId } = team.people.owner
  const stranger = others.people.owner.userId
  const row = { workspace_id: team.workspaceId, assigned_to: userId }
  const { data: ticket } = await client
    .from('hub_support_tickets')
    .insert({ ...row, subject: 'A' })
    .select()
    .single()
  const { data: request } = await client
    .from('hub_work_requests')
    .insert({ ...row, title: 'A' })
    .select()
    .single()
  const given = [
    client.from('hub_support_tickets').update({ assigned_to: stranger }).eq('id', ticket!.id),
    client.from('hub_support_tickets').insert({ ...row, subject: 'B', assigned_to: stranger }),
    client.from('hub_work_requests').update({ assigned_to: stranger }).eq('id', request!.id),
    client.from('hub_work_requests').insert({ ...row, title: 'B', assigned_to: stranger }),
  ]
  expect((await Promise.all(given)).map(({ error }) => error?.code)).toEqual(Array(4).fill('23503'))
})

it('groups tickets that report the same, warns of many, and keeps out what was taken out', async () => {
  const [team, others] = await Promise.all([newTeam('owner', 'editor', 'viewer'), newTeam('owner')])
  const { owner, editor, viewer } = team.people
  const p_workspace_id = team.workspaceId
  const same = [
    'Card payment fails in the shop',
    'Shop: card payment fails',
    'Payment by card fails at checkout in the shop',
  ]
  const tickets = await Promise.all(
    [...same, ...same, 'Are the bowls oven-safe?', 'Invoice address has changed'].map((subject) =>
      ask(team, { subject, priority: 'medium' }),
    ),
  )
  // A greeting is no report, in whatever language.
  const greeting = 'Hei, jeg har et problem med'
  await ask(team, { subject: 'Kan ikke logge inn', description: `${greeting} passordet mitt` })
  await ask(team, { subject: 'Får ikke lastet ned', description: `${greeting} fakturaen min` })
  const run = async (who: typeof owner) => {
    const { data, error } = await who.client.rpc('run_ticket_similarity_grouping', { p_workspace_id })
    return error?.code ?? data?.[0]
  }
  const groups = async () =>
    (await editor.client.rpc('get_ticket_groups_for_workspace', { p_workspace_id }).throwOnError()).data
  expect(await run(viewer)).toBe('42501')
  expect(await run(others.people.owner)).toBe('42501')
  for (const { client } of [viewer, others.people.owner]) {
    expect(await callFunction(client, 'group-tickets', { workspace_id: p_workspace_id })).toEqual({ refused: 403 })
  }
  expect(await run(editor)).toEqual({ tickets_grouped: 6, groups_created: 1, groups_extended: 0 })
  expect(await groups()).toMatchObject([{ ticket_count: 6, escalated_priority: 'high', is_workspace_warning: false }])

  await editor.client
    .from('hub_support_tickets')
    .update({ ticket_group_id: null })
    .eq('id', tickets[1]!.id)
    .throwOnError()
  await ask(team, { subject: 'Card payment fails', priority: 'high' })
  expect(await run(editor)).toEqual({ tickets_grouped: 1, groups_created: 0, groups_extended: 1 })
  const setting = { workspace_id: p_workspace_id, warn_from: 6 }
  expect((await editor.client.from('ticket_grouping_settings').insert(setting)).error).toBeTruthy()
  await owner.client.from('ticket_grouping_settings').insert(setting).throwOnError()
  const [group] = await groups()
  expect(group).toMatchObject({ ticket_count: 6, escalated_priority: 'urgent', is_workspace_warning: true })

  const resolved = { status: 'resolved', is_workspace_warning: false }
  await editor.client.from('ticket_groups').update(resolved).eq('id', group!.id).throwOnError()
  await ask(team, { subject: 'Card payment fails again' })
  expect(await run(editor)).toEqual({ tickets_grouped: 0, groups_created: 0, groups_extended: 0 })
  expect(await groups()).toMatchObject([{ status: 'resolved', is_workspace_warning: false }])
})

it('counts reports on the product where they are answered, apart from the tickets of customers', async () => {
  const { data: setting } = await backendItself()
    .from('platform_settings')
    .select('setting_value->>workspace_id')
    .eq('setting_key', 'support_workspace')
    .single()
    .throwOnError()
  const [team, maya] = await Promise.all([newTeam('owner'), member('maya')])
  const countsOf = async (client: typeof maya, p_workspace_id: string) =>
    (await client.rpc('ticket_counts', { p_workspace_id }).single().throwOnError()).data
  const before = await countsOf(maya, setting.workspace_id)
  for (const workspace_id of [setting.workspace_id, team.workspaceId]) {
    const report = { workspace_id, subject: 'My invoices look wrong', channel: 'application' }
    await backendItself().from('hub_support_tickets').insert(report).throwOnError()
  }
  // Other tests report there, too.
  expect((await countsOf(maya, setting.workspace_id)).of_product).toBeGreaterThan(before.of_product)
  const own = await countsOf(team.people.owner.client, team.workspaceId)
  expect(own).toMatchObject({ of_product: 0, all_open: 0 })
})
