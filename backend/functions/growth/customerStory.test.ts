import { PDFDocument } from '@cantoo/pdf-lib'
import { createTransport } from 'nodemailer'
import { beforeAll, expect, it } from 'vitest'
import { backendItself, callFunction, newMachine, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

const backend = backendItself()
const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
const { client, userId } = people.owner
const domain = `${crypto.randomUUID()}.example`
const own = { workspace_id }
const lea = `lea@${domain}`
const drawn =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg=='

const mailboxes = {
  team: { id: crypto.randomUUID(), email_address: `team@kiln-${domain}`, mailbox_type: 'shared', user_id: null },
  owner: { id: crypto.randomUUID(), email_address: `owner@kiln-${domain}`, mailbox_type: 'hosted', user_id: userId },
}

/** As it comes from the mail server of somebody outside. */
async function write(to: keyof typeof mailboxes, subject: string, headers: Record<string, string> = {}, from = lea) {
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  await server.sendMail({
    from,
    to: mailboxes[to].email_address,
    subject,
    text: 'Yes please, send samples',
    headers,
  })
}

const historyOf = async (id: string, { client: by } = people.owner) =>
  (await by.rpc('record_timeline', { p_kind: 'contact', p_record_id: id }).throwOnError()).data

async function startSequence(contact_id: string) {
  const { data: list } = await client
    .from('contact_segments')
    .insert({ ...own, name: 'Fair' })
    .select()
    .single()
  const id = crypto.randomUUID()
  const mail = (subject: string, delay_minutes: number) => ({
    id: crypto.randomUUID(),
    subject,
    delay_minutes,
    body: 'Hi',
  })
  const sequence = { id, revision: 0, name: 'After the fair', status: 'active', trigger_type: 'list_added' }
  await client
    .rpc('save_sequence', {
      p_workspace_id: workspace_id,
      p_sequence: { ...sequence, list_id: list!.id, from_email: mailboxes.team.email_address },
      p_steps: [mail('Samples, {first_name}?', 0), mail('Still there?', 60)],
    })
    .throwOnError()
  await client
    .from('segment_members')
    .insert({ ...own, segment_id: list!.id, contact_id })
    .throwOnError()
  await expect
    .poll(async () => {
      await runJobs('send-sequence-mail')
      return (await sentTo(lea)).length
    })
    .toBe(1)
  return id
}

async function fillInForm() {
  const fields = [{ id: 'b', key: 'email', type: 'email', label: 'Email', required: true }]
  const form = { ...own, name: 'Ask for a quote', fields }
  const { data } = await client.from('hub_contact_forms').insert(form).select('id, slug').single().throwOnError()
  await client.rpc('publish_contact_form', { p_id: data.id }).throwOnError()
  const sent = { slug: data.slug, id: crypto.randomUUID(), values: { email: lea } }
  expect(await callFunction(newVisitor(), 'public-form-submit', sent)).toEqual({ success: true })
}

async function signByLink() {
  const id = crypto.randomUUID()
  const folder = `${workspace_id}/inkvalor_powerforms/${id}/first`
  const pdf = await PDFDocument.create()
  pdf.addPage([595, 842])
  const files = client.storage.from('agreement-files')
  await files.upload(`${folder}/a.pdf`, new Blob([new Uint8Array(await pdf.save())]), {
    contentType: 'application/pdf',
  })
  await files.upload(`${folder}/a.jpg`, new Blob(['picture']), { contentType: 'image/jpeg' })
  const place = { page: 0, x: 0.1, y: 0.1, width: 0.3, height: 0.05, signerId: 'visitor' }
  const fields = [{ ...place, id: 'sign', type: 'signature', required: true }]
  const pages = { pdf_url: `${folder}/a.pdf`, pdf_pages: [{ path: `${folder}/a.jpg`, width: 595, height: 842 }] }
  await client
    .from('inkvalor_powerforms')
    .insert({ ...own, id, name: 'Studio terms', content_format: 'pdf', fields, ...pages })
    .throwOnError()
  const { accessLink: link } = await callFunction(client, 'powerform-publish', { id })
  const visitor = newVisitor(newMachine())
  const signer = { link, email: lea, name: 'Lea Berg', consentGiven: true }
  const asked = await callFunction(visitor, 'powerform-send-otp', signer)
  const [{ code } = { code: '' }] = await sentTo(lea)
  const { visit } = await callFunction(visitor, 'powerform-verify-otp', { ...signer, ...asked, code })
  const signed = { fieldValues: { sign: drawn } }
  expect(await callFunction(visitor, `powerform-complete?visit=${visit}`, signed)).toEqual({ success: true })
}

async function chat() {
  const siteToken = crypto.randomUUID().replaceAll('-', '')
  const site = { webchat_site_token: siteToken, webchat_allowed_origins: ['https://halden.example'] }
  await client.from('workspaces').update(site).eq('id', workspace_id).throwOnError()
  await client
    .from('ai_bots')
    .insert({ ...own, name: 'Pia' })
    .throwOnError()
  const said = { workspaceId: workspace_id, siteToken, messages: [{ role: 'user', content: `I am ${lea}` }] }
  const headers = { origin: 'https://halden.example', apikey: 'sb_publishable_local', 'x-forwarded-for': newMachine() }
  const address = `${process.env.TEST_BACKEND}/functions/v1/webchat-ai`
  expect((await fetch(address, { method: 'POST', headers, body: JSON.stringify(said) })).status).toBe(200)
}

async function bookCall() {
  const type = { ...own, id: crypto.randomUUID(), name: 'Studio call', assigned_to: userId, duration_minutes: 30 }
  const { data } = await client.from('hub_booking_types').insert(type).select('public_slug').single().throwOnError()
  const time = { action: 'book', id: crypto.randomUUID(), start: '2031-05-14T10:00:00.000Z', timezone: 'Europe/Oslo' }
  const booked = { link: data.public_slug, ...time, name: 'Lea Berg', email: lea }
  const answer = await callFunction(newVisitor(), 'public-booking', booked)
  expect(answer).toMatchObject({ start: time.start, file: expect.stringContaining('?join') })
  return String(answer.join)
}

/** Both come into the room of the booking, which is moved to this moment. */
async function meet(join: string) {
  const [start_time = '', end_time] = [0, 30].map((minutes) => new Date(Date.now() + minutes * 60_000).toISOString())
  const moved = client
    .from('mail_calendar_events')
    .update({ start_time, end_time })
    .eq('title', 'Studio call: Lea Berg')
  const { data: event } = await moved.select('meeting_code').single().throwOnError()
  const room = { action: 'join', code: event.meeting_code }
  const { token } = await callFunction(client, 'meeting-manager', room)
  const [, invitation] = /^\/p\/m\/(.+)\?join$/.exec(join) ?? []
  const { seatId } = await callFunction(newVisitor(newMachine()), 'meeting-manager', {
    ...room,
    invitation,
    name: 'Lea',
  })
  const headers = { authorization: `Bearer ${token}`, apikey: 'sb_publishable_local' }
  const body = JSON.stringify({ action: 'admit', seatId })
  const address = `${process.env.TEST_BACKEND}/functions/v1/meeting-manager`
  expect((await fetch(address, { method: 'POST', headers, body })).status).toBe(200)
}

beforeAll(async () => {
  const rows = Object.values(mailboxes).map((mailbox) => ({ ...mailbox, ...own, is_active: true }))
  await backend.from('mail_mailboxes').insert(rows).throwOnError()
})

it('tells the whole story of a customer once, and of each part only to those who may open it', async () => {
  const contact = { ...own, id: crypto.randomUUID(), first_name: 'Lea', last_name: 'Berg', email: lea }
  await people.editor.client.from('hub_contacts').insert(contact).throwOnError()
  const sequence = await startSequence(contact.id)
  const run = async () => {
    const found = backend.from('hub_sequence_enrollments').select('status, ended_reason').eq('sequence_id', sequence)
    return (await found.single().throwOnError()).data
  }

  // Who is away has not answered.
  await write('team', 'Automatic reply: Samples?', { 'auto-submitted': 'auto-replied' })
  await write('team', 'Out of office')
  expect(await run()).toEqual({ status: 'active', ended_reason: null })
  const [{ headers } = { headers: { 'message-id': '' } }] = (await sentTo(lea)) as unknown as {
    headers: { 'message-id': string }
  }[]
  await write('team', 'Re: Samples?', { 'in-reply-to': headers['message-id'] })
  expect(await run()).toEqual({ status: 'ended', ended_reason: 'answered' })
  await runJobs('send-sequence-mail', new Date(Date.now() + 7_200_000))
  expect(await sentTo(lea)).toHaveLength(1)
  const { data: answer } = await client.from('mail_messages').select('id').eq('subject', 'Re: Samples?').single()
  const told = await people.editor.client.from('notifications').select('title, link').eq('type', 'contact_answered')
  expect(told.data).toEqual([
    {
      title: 'Lea Berg answered: Re: Samples?',
      link: `/intelligence/mail?mailbox=${mailboxes.team.id}&message=${answer!.id}`,
    },
  ])

  await fillInForm()
  await signByLink()
  await chat()
  const join = await bookCall()
  // To the owner alone, and their answer.
  await write('owner', 'About the price')
  await callFunction(client, 'mail-send', {
    workspaceId: workspace_id,
    mailboxId: mailboxes.owner.id,
    requestId: crypto.randomUUID(),
    to: [lea],
    subject: 'Our price',
    bodyHtml: '<p>Forty</p>',
    bodyText: 'Forty',
  })

  const words = (lines: Awaited<ReturnType<typeof historyOf>>) =>
    lines.filter(({ source }) => source === 'activity').map(({ activity_type, title }) => `${activity_type}: ${title}`)
  const all = await historyOf(contact.id)
  expect(words(all)).toEqual([
    'booking: Studio call',
    'email: Our price',
    'email: About the price',
    'webchat: null',
    'signed: Studio terms',
    'form: Ask for a quote',
    'email: Re: Samples?',
    'email: Out of office',
    'email: Automatic reply: Samples?',
    'email_series_sent: Samples, Lea?',
  ])
  for (const { activity_type, metadata } of all) {
    if (!['created', 'updated'].includes(activity_type)) expect(metadata).toHaveProperty('link')
  }
  // Who sees customers, and neither that mailbox nor forms, nor what others have signed.
  const seen = words(await historyOf(contact.id, people.viewer))
  expect(seen).toContain('email: Re: Samples?')
  expect(seen.join()).not.toMatch(/price|quote|terms/)

  await meet(join)
  const now = words(await historyOf(contact.id))
  expect(now[0]).toBe('meeting: Studio call: Lea Berg')
  expect(now.join()).not.toContain('booking')
})

it('lets marketing alone write to a list, from the mailbox of the team, and counts who answers', async () => {
  const nils = `nils@${domain}`
  const owner_id = people.viewer.userId
  const contact = { ...own, id: crypto.randomUUID(), first_name: 'Nils', email: nils, owner_id }
  await client.from('hub_contacts').insert(contact).throwOnError()
  const rights = { module_permissions: { crm: 'none', marketing: 'contribute' } }
  await backend.from('memberships').update(rights).eq('user_id', people.editor.userId).throwOnError()
  const { client: by } = people.editor
  const found = await by.rpc('audience_people', { p_workspace_id: workspace_id }).select('id, email').eq('email', nils)
  expect(found.data).toEqual([{ id: contact.id, email: nils }])
  expect((await by.from('hub_contacts').select('id').eq('id', contact.id)).data).toEqual([])

  const list = { ...own, id: crypto.randomUUID(), name: 'Press' }
  await by.from('contact_segments').insert(list).throwOnError()
  await by
    .from('segment_members')
    .insert({ ...own, segment_id: list.id, contact_id: contact.id })
    .throwOnError()
  const campaign = { ...own, id: crypto.randomUUID(), name: 'News', subject: 'New glazes', html_content: '<p>Blue</p>' }
  await by
    .from('hub_email_campaigns')
    .insert({ ...campaign, audience: 'list', list_id: list.id })
    .throwOnError()
  await by.rpc('start_campaign', { p_campaign_id: campaign.id }).throwOnError()
  await expect
    .poll(async () => {
      await runJobs('send-campaign')
      return (await sentTo(nils)).length
    })
    .toBe(1)
  const [mail] = (await sentTo(nils)) as unknown as { headers: { from: string; 'message-id': string } }[]
  expect(mail!.headers.from).toContain(mailboxes.team.email_address)
  // From another address of theirs.
  await write('owner', 'Re: New glazes', { references: mail!.headers['message-id'] }, `nils@home-${domain}`)
  const read = by.from('hub_email_campaigns').select('answer_count').eq('id', campaign.id)
  expect((await read.single().throwOnError()).data).toEqual({ answer_count: 1 })
  // Who looks after them may not open that mailbox, and reads no word of it.
  const told = people.viewer.client.from('notifications').select('title, link').eq('type', 'contact_answered')
  expect((await told).data).toEqual([{ title: 'Nils answered', link: `/customers/contacts/${contact.id}` }])
})
