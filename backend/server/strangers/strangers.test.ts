import { createTransport } from 'nodemailer'
import { expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newTeam, newVisitor } from '~/tools/testPeople'

const backend = backendItself()

it('opens, locks and ends no link by one of a stranger that has the same id', async () => {
  const [team, strangers] = await Promise.all([newTeam('owner'), newTeam('owner')])
  const owner = team.people.owner.client
  const stranger = strangers.people.owner.client
  const workspace_id = team.workspaceId
  const id = crypto.randomUUID()
  const envelope = { id: crypto.randomUUID(), workspace_id, name: 'Lease', status: 'sent' }
  await backend.from('invoices').insert({ id, workspace_id, invoice_number: 'INV-1', status: 'sent' }).throwOnError()
  await backend.from('hub_booking_types').insert({ id, workspace_id, name: id }).throwOnError()
  await backend.from('inkvalor_envelopes').insert(envelope).throwOnError()
  await backend
    .from('inkvalor_envelope_signers')
    .insert({ id, workspace_id, envelope_id: envelope.id, name: 'Ingrid' })
    .throwOnError()
  const open = async (p_kind: string, p_address: string) =>
    (await newVisitor().rpc('open_link', { p_kind, p_address }).throwOnError()).data
  const { secret } = await callFunction(owner, 'link-address', { kind: 'invoice', id })

  await stranger.from('share_links').insert({ id, workspace_id: strangers.workspaceId }).throwOnError()
  const theirs = await callFunction(stranger, 'link-address', { kind: 'file', id, password: 'mine' })
  for (const kind of ['signing', 'invoice', 'booking']) {
    expect(await open(kind, theirs.secret)).toMatchObject({ success: false, code: 'ended' })
  }
  expect(await open('booking', id)).toMatchObject({ success: true, id })
  await stranger.from('share_links').delete().eq('id', id).throwOnError()
  expect(await open('invoice', secret)).toMatchObject({ success: true, id })
})

it('gives a project of another kind neither the id of a design nor what belongs to it', async () => {
  const [team, strangers] = await Promise.all([newTeam('owner'), newTeam('owner')])
  const { owner } = team.people
  const stranger = strangers.people.owner
  const id = crypto.randomUUID()
  const project = { id, name: 'Vase', workspace_id: team.workspaceId }
  expect(await askProjects(owner, 'POST', project)).toMatchObject({ status: 200 })
  await owner.client.from('design_share_links').insert({ workspace_id: team.workspaceId, design_id: id }).throwOnError()

  const sheet = { id, name: 'Mine', workspace_id: strangers.workspaceId }
  const made = await stranger.client.from('spreadsheets').insert(sheet)
  expect(made.error?.code).toBe('23505')
  expect(await askProjects(stranger, 'POST', { ...sheet, project_type: 'sheet' })).toMatchObject({ status: 409 })
  const other = { ...sheet, id: crypto.randomUUID() }
  await stranger.client.from('spreadsheets').insert(other).throwOnError()
  expect((await stranger.client.from('spreadsheets').update({ id }).eq('id', other.id)).error?.code).toBe('23505')
  await stranger.client.from('spreadsheets').delete().eq('id', id)
  expect((await owner.client.from('design_share_links').select('id').eq('design_id', id)).data).toHaveLength(1)
})

it('goes on answering while a stranger sends mails that are made to be slow, and refuses broken ones for good', async () => {
  const team = await newTeam('owner')
  const { client, email } = team.people.owner
  const address = `${crypto.randomUUID()}@kiln.example`
  await backend
    .from('mail_mailboxes')
    .insert({ workspace_id: team.workspaceId, email_address: address, mailbox_type: 'shared' })
    .throwOnError()
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  const parts = (type: string, inside: string) => `Content-Type: ${type}\r\n\r\n${inside}`
  const nested = Array.from(
    { length: 3000 },
    (_, index) => `Content-Type: multipart/mixed; boundary=b${index}\r\n\r\n--b${index}\r\n`,
  )
  const send = (raw: string) =>
    server.sendMail({ envelope: { from: email, to: address }, raw: `From: ${email}\r\nSubject: Hi\r\n${raw}` })
  const slow = ['<', '<style', '<a href="x">'].map((piece) =>
    send(parts('text/html', piece.repeat(300_000 / piece.length))),
  )
  const broken = [parts('text/plain', 'a\0b'), nested.join('')].map((raw) =>
    expect(send(raw)).rejects.toMatchObject({ responseCode: 554 }),
  )
  let longest = 0
  const mails = Promise.all([...slow, ...broken]).then(() => true)
  while (!(await Promise.race([mails, new Promise((resolve) => setTimeout(resolve, 50))]))) {
    const start = performance.now()
    await client.from('workspaces').select('id').throwOnError()
    longest = Math.max(longest, performance.now() - start)
  }
  expect(longest).toBeLessThan(3000)
}, 60_000)
