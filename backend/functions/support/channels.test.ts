/*
 * Runs three support integrations from end to end against a test backend: WhatsApp messages that
 * become tickets, fixes that a Ciralo job reports back, and issues in Jira. Each test makes its
 * own team, tries the wrong role or key first and then connects, because the later steps need the
 * stored connection. Background work is started with runJobs, and results that may come later are
 * polled for.
 */
import { createHmac } from 'node:crypto'
import { expect, it, vi } from 'vitest'
import { callFunction, newTeam, runJobs, sentTo } from '~/tools/testPeople'

const functions = `${process.env.TEST_BACKEND}/functions/v1`
/**
 * The signature covers the exact text of the body, so the same string must be signed and sent;
 * serialising it again could break the match.
 */
const signed = (body: string, secret: string) => `sha256=${createHmac('sha256', secret).update(body).digest('hex')}`

/**
 * Without an image the field is undefined and JSON.stringify leaves it out. The type stays 'text'
 * even with an image.
 */
const whatsappCall = (account: string, from: string, id: string, text: string, image?: object) =>
  JSON.stringify({
    object: 'whatsapp_business_account',
    entry: [
      {
        id: 'business',
        changes: [
          {
            value: {
              metadata: { phone_number_id: account },
              contacts: [{ wa_id: from, profile: { name: 'Linnea Ek' } }],
              messages: [{ id, from, timestamp: '1779000000', type: 'text', text: { body: text }, image }],
            },
          },
        ],
      },
    ],
  })

it('makes tickets of signed messages, once each, and answers the same way', async () => {
  const [team, others] = await Promise.all([newTeam('owner', 'editor'), newTeam('owner')])
  const { owner, editor } = team.people
  // Both numbers come from the clock, so that repeated runs do not meet the accounts and customers
  // of earlier ones.
  const [account_id, customer] = [String(Date.now()), `47${Date.now()}`]
  const account = {
    account_id,
    account_name: 'Shop',
    webhook_secret: 'app secret',
    metadata: { phone_number_id: account_id },
  }
  const order = { action: 'connect', workspace_id: team.workspaceId, platform: 'whatsapp', ...account }
  const good = { ...order, access_token: `token-${account_id}` }
  // An editor of the team and the owner of another team are both refused, though the token is
  // good: connecting takes the owner of this very workspace.
  expect(await callFunction(editor.client, 'support-channels', good)).toEqual({ refused: 403 })
  expect(await callFunction(others.people.owner.client, 'support-channels', good)).toEqual({ refused: 403 })
  expect(await callFunction(owner.client, 'support-channels', { ...order, access_token: 'wrong' })).toEqual({
    refused: 422,
  })
  expect(await callFunction(owner.client, 'support-channels', good)).toEqual({ success: true })
  const { data: channel } = await editor.client.from('support_channels').select().single().throwOnError()
  // The good token begins with 'token-', so this fails if any column that an editor can read
  // carries it.
  expect(JSON.stringify(channel)).not.toContain('token-')

  const knows = async ({ client }: typeof owner) =>
    (await client.rpc('has_whatsapp', { p_workspace_id: team.workspaceId }).throwOnError()).data
  expect([await knows(editor), await knows(others.people.owner)]).toEqual([true, false])

  const address = `${functions}/social-webhook/${channel.id}`
  // The channel's own id serves as the verify token; with it the challenge 4711 comes back as
  // plain text, and with another token a message does.
  const check = (token: string) =>
    fetch(`${address}?hub.mode=subscribe&hub.challenge=4711&hub.verify_token=${token}`).then((answer) => answer.text())
  expect([await check(channel.id), await check('wrong')]).toEqual(['4711', expect.stringContaining('not signed')])
  // Gives only the HTTP status, and signs with the right secret unless told otherwise.
  const send = async (id: string, text: string, secret = 'app secret', image?: object) => {
    const body = whatsappCall(account_id, customer, id, text, image)
    return (await fetch(address, { method: 'POST', headers: { 'x-hub-signature-256': signed(body, secret) }, body }))
      .status
  }
  expect(await send('one', 'Are the bowls oven-safe?', 'forged')).toBe(403)
  // 'one' is sent twice at the same moment. Both calls must answer 200, and the count of events
  // below shows that the repeat added nothing.
  expect(await Promise.all(['one', 'one', 'two'].map((id) => send(id, 'Are the bowls oven-safe?')))).toEqual([
    200, 200, 200,
  ])
  await send('three', 'This one', 'app secret', { id: 'picture' })
  await runJobs('complete-social-message')
  const { data: tickets } = await editor.client
    .from('hub_support_tickets')
    .select('id, subject, channel, customer_name, events:support_ticket_events(payload)')
    .throwOnError()
  // Messages 'one', 'two' and 'three' come from one customer and share a single ticket with two
  // events. The array must match in length, so a second ticket or a third event would fail here.
  expect(tickets).toMatchObject([{ channel: 'whatsapp', customer_name: 'Linnea Ek', events: [{}, {}] }])
  // The attachment may be stored after runJobs returns, so it is looked for again for up to eight
  // seconds.
  await vi.waitFor(async () => {
    const { data } = await editor.client.from('support_ticket_events').select('payload->attachments->0->>filename')
    expect(data).toContainEqual({ filename: 'whatsapp.json' })
  }, 8000)

  const reply = { ticketId: tickets[0]!.id, message: 'Up to 220 degrees' }
  await callFunction(editor.client, 'support-social-reply', reply)
  const sent = await fetch(`${process.env.OUTSIDE_ADDRESS}/graph.facebook.com/?sent_to=${customer}`)
  expect(await sent.json()).toEqual(['Up to 220 degrees'])
  // Connecting the same account again replaces its token: single() below would throw if there were
  // a second channel. With this token the reply is refused, and the reason is kept on the channel.
  await callFunction(owner.client, 'support-channels', { ...good, access_token: `over-${account_id}` })
  expect(await callFunction(editor.client, 'support-social-reply', reply)).toEqual({ refused: 409 })
  const { data: failed } = await editor.client.from('support_channels').select('problem').single().throwOnError()
  expect(failed.problem).toBe('Session has expired')
})

it('has tickets follow their fixes, tells the customer once, and shows no key again', async () => {
  const team = await newTeam('owner', 'editor')
  const { owner, editor } = team.people
  const workspace_id = team.workspaceId
  const customer_email = `${crypto.randomUUID()}@havn.example`
  const row = { workspace_id, subject: 'The price list cannot be opened', customer_email }
  const { data: ticket } = await editor.client.from('hub_support_tickets').insert(row).select().single().throwOnError()
  const ask = (action: string) => callFunction(editor.client, 'ciralo-subagent', { action, ticket_id: ticket.id })
  // A job cannot be made before the team has saved its Ciralo settings.
  expect(await ask('create')).toEqual({ refused: 409 })
  const settings = {
    workspace_id,
    enabled: true,
    service_address: 'https://ciralo.example/jobs',
    ciralo_project_id: null,
    ciralo_project_tag: 'shop',
  }
  const keys = { ciralo_api_key: 'ciralo-key', webhook_secret: 'ciralo secret' }
  const save = (who: typeof owner, more: object) =>
    callFunction(who.client, 'save-ciralo-settings', { ...settings, ...more })
  expect(await save(editor, keys)).toEqual({ refused: 403 })
  // The first save needs the keys. Once they are stored, the tag can be changed without them, as
  // further down, but a new service address without them is refused.
  expect(await save(owner, {})).toEqual({ refused: 400 })
  expect(await save(owner, { ...keys, ciralo_api_key: 'wrong' })).toEqual({ refused: 422 })
  expect(await save(owner, keys)).toEqual({ success: true })
  expect(await save(owner, { ciralo_project_tag: 'till' })).toEqual({ success: true })
  expect(await save(owner, { service_address: 'https://ciralo.example/elsewhere' })).toEqual({ refused: 422 })
  const { data: shown } = await owner.client.from('support_ciralo_settings').select().single().throwOnError()
  // Even the owner, who entered the keys, does not get them back.
  expect(JSON.stringify(shown)).not.toMatch(/ciralo-key|ciralo secret/)

  // Two requests at once both answer 'created', yet single() in the next step accepts only one
  // job.
  expect(await Promise.all([ask('create'), ask('create')])).toEqual(Array(2).fill({ ciralo_status: 'created' }))
  const { data: job } = await editor.client.from('support_ciralo_jobs').select().single().throwOnError()
  // Moves the job on at the service's side, so that 'status' has something new to fetch.
  await fetch(`${process.env.OUTSIDE_ADDRESS}/ciralo.example/jobs/${job.ciralo_job_id}?status=picked_up`, {
    headers: { authorization: 'Bearer ciralo-key' },
  })
  expect(await ask('status')).toEqual({ ciralo_status: 'picked_up' })
  // The job runner is started after every call, also after a refused one, so a forged message that
  // had been queued would show its effect.
  const tell = async (type: string, id: string, secret = 'ciralo secret') => {
    const body = JSON.stringify({ id, type, job_id: job.ciralo_job_id })
    const headers = { 'x-ciralo-signature': signed(body, secret) }
    const answer = await fetch(`${functions}/service-call/ciralo/${workspace_id}`, { method: 'POST', headers, body })
    await runJobs('follow-fix')
    return answer.status
  }
  const notice = { p_workspace_id: workspace_id, p_notice: 'It works again' }
  // 42501 is the PostgreSQL code for insufficient privilege: an editor may not set the notice.
  expect((await editor.client.rpc('set_fix_notice', notice)).error).toMatchObject({ code: '42501' })
  await owner.client.rpc('set_fix_notice', notice).throwOnError()
  expect(await tell('fix.released', 'one', 'forged')).toBe(401)
  // The same message twice, and then the same news under a new id. All three are accepted, but the
  // customer gets one mail and the log one 'released', so repeats are caught by more than the id.
  for (const id of ['one', 'one', 'again']) expect(await tell('fix.released', id)).toBe(200)
  await vi.waitFor(async () => {
    const { data } = await editor.client.from('hub_support_tickets').select('status').single().throwOnError()
    expect(data.status).toBe('resolved')
  }, 8000)
  expect(await sentTo(customer_email)).toMatchObject([{ text: expect.stringContaining('It works again') }])
  const { data: log } = await editor.client.from('support_ciralo_audit_log').select('ciralo_status').order('created_at')
  // The order counts: each step is logged once, from the creation to the release, and the forged
  // call leaves no entry.
  expect(log?.map(({ ciralo_status }) => ciralo_status)).toEqual(['created', 'picked_up', 'released'])
})

it('finds, makes and reads issues in Jira for those who work with tickets', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  // The workspace is added to each request, so the calls below differ only in the person and the
  // action.
  const ask = ({ client }: typeof people.owner, body: object) =>
    callFunction(client, 'jira-api', { workspace_id, ...body })
  const read = { action: 'read', key: 'kiln-1' }
  // Before a connection is saved, even someone with the right role gets a 409.
  expect(await ask(people.editor, read)).toEqual({ refused: 409 })
  const credentials = { site: 'https://kiln.atlassian.net/', email: 'kiln@halden.example', token: 'jira-token' }
  // Whatever is passed replaces that part of the good credentials, so each refusal below has a
  // single cause.
  const connect = (key: object) =>
    callFunction(people.owner.client, 'omnar-sdk-connections', {
      scope: 'secrets',
      action: 'save',
      tenant_id: workspace_id,
      integration_type: 'jira',
      credentials: { ...credentials, ...key },
    })
  // A site on a foreign host and a wrong token are both turned down with 422; only the untouched
  // credentials connect.
  expect(await connect({ site: 'kiln.evil.example' })).toEqual({ refused: 422 })
  expect(await connect({ token: 'wrong' })).toEqual({ refused: 422 })
  expect(await connect({})).toMatchObject({ account_name: 'Halden Kiln' })
  // Now that Jira is connected, the 403 can only come from the viewer's role.
  expect(await ask(people.viewer, read)).toEqual({ refused: 403 })
  expect(await ask(people.editor, read)).toMatchObject({ issue: { status: 'Done', state: 'done' } })
  // The line break in the summary must arrive as a space, as the next check shows.
  const made = { action: 'create', project_id: '10', issue_type_id: '1', summary: 'Prices\nare wrong' }
  const { issue } = await ask(people.editor, made)
  expect(issue).toMatchObject({ summary: 'Prices are wrong', url: `https://kiln.atlassian.net/browse/${issue.key}` })
  // The search must give exactly the issue just made, with the same fields as when it was created,
  // and 'prices' has to match 'Prices'.
  expect(await ask(people.editor, { action: 'search', query: 'prices' })).toEqual({ issues: [issue] })
})
