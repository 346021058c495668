import { PDFDocument } from '@cantoo/pdf-lib'
import { beforeAll, expect, it } from 'vitest'
import { fillSignable } from '~/packages/core/knowledge/signableDocument'
import { backendItself, callFunction, newMachine, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'editor' | 'viewer'>>>
const recipient = newVisitor(newMachine())

beforeAll(async () => {
  team = await newTeam('editor', 'viewer')
  const settings = { envelope_email_reply_to: 'rules@kiln.example' }
  await backendItself().from('workspaces').update({ settings }).eq('id', team.workspaceId).throwOnError()
})

/** A picture with one dot of ink. */
const drawn =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg=='

const fields = [
  { id: '0', key: 'kiln', label: 'Kiln', type: 'text' as const, required: true },
  { id: '1', key: 'signature', label: 'Signature', type: 'signature' as const, required: true },
]
const html = '<p>Rules of the kiln {{kiln}}</p><p>{{signature}}</p>'

async function newRequest(more: object = {}, ofTemplate: object = {}) {
  const { client } = team.people.editor
  const [templateId, id] = [crypto.randomUUID(), crypto.randomUUID()]
  const email = `${crypto.randomUUID()}@customer.example`
  const template = { id: templateId, workspace_id: team.workspaceId, name: 'Kiln safety', html_content: html }
  await client
    .from('signable_templates')
    .insert({ ...template, placeholders: fields, ...ofTemplate })
    .throwOnError()
  const request = {
    id,
    workspace_id: team.workspaceId,
    template_id: templateId,
    recipient_name: 'Nora Vik',
    recipient_email: email,
    html_content: fillSignable(html, fields, {}),
    ...more,
  }
  await client.from('signable_requests').insert(request).throwOnError()
  const send = (is_reminder = false) => callFunction(client, 'send-signable-email', { request_id: id, is_reminder })
  const linkIn = async () => (await sentTo(email)).at(-1)?.link.href.split('/').at(-1) ?? ''
  const open = async (link: string, asked: object = { action: 'view' }) =>
    callFunction(recipient, 'signable-open', { link, ...asked })
  const answer = async (link: string, given: object) => callFunction(recipient, `signable-finish?link=${link}`, given)
  const read = async () =>
    (await client.from('signable_requests').select('*').eq('id', id).single().throwOnError()).data
  return { client, id, templateId, email, send, linkIn, open, answer, read }
}

const signed = { action: 'sign', answers: { kiln: 'Åse <1>', signature: drawn } }

it('is sent once, read, filled in and signed once, and goes to its recipient as a paper', async () => {
  const one = await newRequest()
  expect(await Promise.all([one.send(), one.send()])).toEqual([
    expect.objectContaining({ status: 'sent' }),
    expect.objectContaining({ status: 'sent' }),
  ])
  const mails = await sentTo(one.email)
  // The workspace has no mailbox, and still chooses where answers go.
  expect(mails.map(({ headers }) => headers)).toEqual([{ to: one.email, 'reply-to': 'rules@kiln.example' }])
  const link = await one.linkIn()
  expect(await one.open(link)).toMatchObject({ state: 'open', fields: [{ key: 'kiln' }, { key: 'signature' }] })
  expect(await one.answer(link, { action: 'sign', answers: { signature: drawn } })).toEqual({ refused: 422 })
  // What becomes of the template changes nothing of what was sent.
  const off = { name: 'Other rules', html_content: '<p>{{signature}}</p>', is_active: false }
  await one.client.from('signable_templates').update(off).eq('id', one.templateId).throwOnError()
  expect(await Promise.all([one.answer(link, signed), one.answer(link, signed)])).toEqual([
    { success: true },
    { success: true },
  ])
  await runJobs('finish-signable')
  const row = await one.read()
  expect(row).toMatchObject({ status: 'signed', document_name: 'Kiln safety', answers: signed.answers })
  const { data: paper } = await one.client.storage.from('agreement-files').download(row.document_path ?? '')
  expect((await PDFDocument.load(await paper!.arrayBuffer())).getTitle()).toBe('Kiln safety')
  expect((await sentTo(one.email))[0]).toMatchObject({ subject: 'Your copy of “Kiln safety”' })
  expect(await one.open(link)).toMatchObject({ state: 'signed', html: '', fields: [] })
  const told = await one.client.from('notifications').select('title').eq('type', 'signable').throwOnError()
  expect(told.data).toContainEqual({ title: 'Nora Vik has signed: Kiln safety' })
})

it('tells the sender when the paper can’t be made, and makes it once that is mended', async () => {
  const one = await newRequest()
  const change = async (values: object) =>
    backendItself().from('signable_requests').update(values).eq('id', one.id).throwOnError()
  const make = async (client = one.client) => client.rpc('make_signed_paper', { p_request_id: one.id })
  const unreadable = { signature: 'data:image/png;base64,AAAA' }
  await change({ status: 'signed', signed_at: new Date().toISOString(), answers: unreadable, has_lost_paper: true })
  expect((await make(team.people.viewer.client)).error).not.toBeNull()
  await make()
  const nextYear = new Date(Date.now() + 365 * 86_400_000)
  for (let tries = 0; tries < 10 && !(await one.read()).has_lost_paper; tries++) {
    await expect(runJobs('finish-signable', nextYear)).rejects.toThrow()
  }
  const told = await one.client.from('notifications').select('title').eq('type', 'signable').throwOnError()
  expect(told.data).toContainEqual({ title: 'The signed copy could not be sent: Kiln safety' })

  await change({ answers: signed.answers })
  await Promise.all([make(), make()])
  await runJobs('finish-signable')
  expect(await one.read()).toMatchObject({ has_lost_paper: false, document_path: expect.stringContaining(one.id) })
  expect(await sentTo(one.email)).toHaveLength(1)
})

it('lets members neither sign for others nor change what was sent', async () => {
  const one = await newRequest({ status: 'signed', answers: { signature: drawn } })
  expect(await one.read()).toMatchObject({ status: 'draft', answers: null })
  await one.send()
  const change = (values: object) => one.client.from('signable_requests').update(values).eq('id', one.id)
  expect((await change({ html_content: '<p>You owe us a kiln</p>' })).error).not.toBeNull()
  expect((await change({ status: 'signed' })).error).not.toBeNull()
  expect(await callFunction(one.client, 'link-address', { kind: 'signable', id: one.id })).toEqual({ refused: 403 })
  const { viewer } = team.people
  expect((await viewer.client.from('signable_requests').select('id').throwOnError()).data).toEqual([])
  expect(await callFunction(viewer.client, 'send-signable-email', { request_id: one.id })).toEqual({ refused: 403 })

  const link = await one.linkIn()
  expect((await change({ status: 'cancelled' })).error).toBeNull()
  expect(await one.open(link)).toMatchObject({ state: 'cancelled', sender: { name: 'editor' } })
  expect(await one.answer(link, signed)).toEqual({ refused: 409 })
})

it('counts each reminder once, and ends with its last day', async () => {
  const one = await newRequest()
  expect(await one.send(true)).toEqual({ refused: 422 })
  await one.send()
  await Promise.all([one.send(true), one.send(true)])
  expect(await one.read()).toMatchObject({ reminder_count: 1, status: 'sent' })
  expect(await sentTo(one.email)).toHaveLength(2)

  const link = await one.linkIn()
  const past = { valid_until: '2020-01-31' }
  await backendItself().from('signable_requests').update(past).eq('id', one.id).throwOnError()
  expect(await one.answer(link, signed)).toEqual({ refused: 409 })
  await runJobs('end-signables')
  expect(await one.read()).toMatchObject({ status: 'expired' })
  expect(await one.open(link)).toMatchObject({ state: 'expired', html: '' })

  const late = await newRequest(past)
  expect(await late.send()).toEqual({ refused: 422 })
  expect(await late.read()).toMatchObject({ status: 'draft', sent_at: null })
})

it('is a draft again where no server takes its mail, and goes out once its address is corrected', async () => {
  const one = await newRequest({ recipient_email: `full@${crypto.randomUUID()}.example` })
  await one.send()
  await expect.poll(async () => (await one.read()).status, { timeout: 15_000 }).toBe('draft')
  expect(await one.read()).toMatchObject({ sent_at: null })
  // What became of the template meanwhile changes no document.
  await one.client.from('signable_templates').update({ is_active: false }).eq('id', one.templateId).throwOnError()
  await one.client.from('signable_requests').update({ recipient_email: one.email }).eq('id', one.id).throwOnError()
  expect(await one.send()).toMatchObject({ status: 'sent' })
  const link = await one.linkIn()
  expect(await one.open(link)).toMatchObject({ state: 'open', document: 'Kiln safety' })

  // The mailbox is full when the signed copy comes.
  const recipient_email = `full@${crypto.randomUUID()}.example`
  await backendItself().from('signable_requests').update({ recipient_email }).eq('id', one.id).throwOnError()
  await one.answer(link, signed)
  await runJobs('finish-signable')
  const told = () => one.client.from('notifications').select('title').eq('message', recipient_email).throwOnError()
  await expect
    .poll(async () => (await told()).data, { timeout: 15_000 })
    .toEqual([{ title: 'The email could not be delivered: Kiln safety' }])
  expect(await one.read()).toMatchObject({ status: 'signed' })
})

it('opens after a code from the mail where the template asks for it, and can be declined', async () => {
  const one = await newRequest({}, { require_verification: true })
  await one.send()
  const link = await one.linkIn()
  expect(await one.open(link)).toMatchObject({ state: 'code', html: '', fields: [] })
  expect(await one.answer(link, signed)).toEqual({ refused: 409 })
  await one.open(link, { action: 'ask-code' })
  const code = (await sentTo(one.email))[0]?.code
  const wrong = code === '000000' ? '111111' : '000000'
  expect(await one.open(link, { action: 'enter-code', code: wrong })).toEqual({ success: false, isOver: false })
  const { proof } = await one.open(link, { action: 'enter-code', code })
  expect(await one.open(link, { action: 'view', proof })).toMatchObject({ state: 'open' })
  expect(await one.answer(link, { action: 'decline', proof, reason: 'Too hot' })).toEqual({ success: true })
  expect(await one.read()).toMatchObject({ status: 'declined', decline_reason: 'Too hot' })
  expect(await one.open(link)).toMatchObject({ state: 'declined' })
})
