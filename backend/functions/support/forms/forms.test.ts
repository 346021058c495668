import { expect, it, vi } from 'vitest'
import type { Secrets } from '~/backend/server/backend'
import { callFunction, newTeam, newVisitor, sentTo } from '~/tools/testPeople'
import { passFor, readPass } from './passes'

const { workspaceId, people } = await newTeam('owner', 'viewer')
const { client, userId } = people.owner
const backend = process.env.TEST_BACKEND!
const told = `${workspaceId}@halden.example`

const fields = [
  { id: 'a', key: 'name', type: 'text', label: 'Your name', required: true },
  { id: 'b', key: 'email', type: 'email', label: 'Email', required: true },
  { id: 'c', key: 'photos', type: 'file', label: 'Photos', fileConfig: { allowedExtensions: ['png'], maxFiles: 2 } },
  { id: 'e', key: 'company', type: 'text', label: 'Company' },
  { id: 'd', key: 'source', type: 'hidden', label: 'Source', hiddenValue: 'website' },
]

async function newForm(name: string, more: object = {}) {
  const row = { workspace_id: workspaceId, name, fields, settings: { businessOnly: true }, ...more }
  const { data } = await client.from('hub_contact_forms').insert(row).select('id, slug').single().throwOnError()
  await client.rpc('publish_contact_form', { p_id: data.id }).throwOnError()
  return { id: data.id, slug: data.slug! }
}

const open = async (slug: string) => {
  const answer = await fetch(`${backend}/functions/v1/public-form-submit?slug=${slug}`)
  return { status: answer.status, ...(await answer.json()) }
}
const send = (slug: string, values: object, more: object = {}) =>
  callFunction(newVisitor(), 'public-form-submit', { slug, id: crypto.randomUUID(), values, ...more })

const png = Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex')
async function attach(form: { id: string; slug: string }, uploadToken: string, name: string, bytes: Uint8Array) {
  const body = new FormData()
  body.set('file', new File([new Uint8Array(bytes)], name))
  for (const [key, value] of Object.entries({ formId: form.id, fieldKey: 'photos', uploadToken })) body.set(key, value)
  const answer = await fetch(`${backend}/functions/v1/form-upload-attachment?slug=${form.slug}`, {
    method: 'POST',
    body,
  })
  return { status: answer.status, ...(await answer.json()) }
}
const sentIn = async (id: string) =>
  (await client.from('hub_form_submissions').select().eq('form_id', id).throwOnError()).data

it('shows visitors what was published, and takes what they send once', async () => {
  const form = await newForm('Ask for a quote', {
    create_contact: true,
    default_source: 'Website',
    notification_recipients: [{ type: 'custom', value: told }],
  })
  await client.from('hub_contact_forms').update({ name: 'Still being written' }).eq('id', form.id).throwOnError()
  const page = await open(form.slug)
  expect(page.form).toMatchObject({ name: 'Ask for a quote', id: form.id })

  const photo = await attach(form, page.uploadToken, 'Kitchen.png', png)
  const values = {
    name: 'Ingrid Solberg',
    email: 'Ingrid@nordhem.example',
    company: 'Nordhem',
    photos: [photo.attachment],
  }
  const more = { id: crypto.randomUUID(), uploadToken: page.uploadToken }
  const answers = await Promise.all([send(form.slug, values, more), send(form.slug, values, more)])
  expect(answers).toEqual([{ success: true }, { success: true }])
  const [submission, ...others] = await sentIn(form.id)
  expect(others).toEqual([])
  expect(submission).toMatchObject({
    data: { name: 'Ingrid Solberg', source: 'website' },
    sender_email: 'ingrid@nordhem.example',
    attachments: [{ filename: 'Kitchen.png', bucket: 'form-uploads' }],
  })
  const { data: contact } = await client.from('hub_contacts').select().eq('id', submission!.contact_id!).single()
  expect(contact).toMatchObject({ last_name: 'Solberg', lead_source: 'Website', owner_id: userId })
  const [mail, second] = await sentTo(told)
  expect(second).toBeUndefined()
  expect(mail?.text).toContain('Your name: Ingrid Solberg')

  const make = () => client.rpc('ticket_of_submission', { p_id: submission!.id }).throwOnError()
  const ids = await Promise.all([make(), make()])
  expect(ids[0].data).toBe(ids[1].data)
  const { data: ticket } = await client.from('hub_support_tickets').select().eq('id', ids[0].data).single()
  expect(ticket).toMatchObject({ subject: 'Ask for a quote: Ingrid Solberg', contact_id: contact!.id })
  expect(ticket?.attachments).toHaveLength(1)
  const sell = () => client.rpc('deal_of_submission', { p_id: submission!.id }).throwOnError()
  const deals = await Promise.all([sell(), sell()])
  expect(deals[0].data).toBe(deals[1].data)
  const { data: deal } = await client
    .from('hub_deals')
    .select('*, company:hub_companies(name)')
    .eq('id', deals[0].data)
    .single()
  expect(deal).toMatchObject({
    name: 'Ask for a quote: Ingrid Solberg',
    contact_id: contact!.id,
    stage: 'lead',
    company: { name: 'Nordhem' },
  })
  expect((await people.viewer.client.rpc('publish_contact_form', { p_id: form.id })).error?.code).toBe('42501')
})

it('writes from then on in the language in which somebody answered', async () => {
  const email = 'zoe@rivebleue.example'
  const { slug } = await newForm('Are you coming?', { notification_recipients: [{ type: 'custom', value: email }] })
  const body = { slug, id: crypto.randomUUID(), values: { name: 'Zoé Martin', email } }
  const headers = { 'accept-language': 'fr-CH,fr;q=0.9' }
  expect((await newVisitor().functions.invoke('public-form-submit', { body, headers })).error).toBeNull()
  const asked = { p_workspace_id: workspaceId, p_address: email }
  expect((await client.rpc('written_language', asked).throwOnError()).data).toBe('fr')
  const [mail] = await sentTo(email)
  expect(mail?.text).toContain('Your name\u00A0: Zoé Martin')
})

it('takes files for an hour, and knows for longer what a visitor was shown', () => {
  const secrets = { signingKey: 'a' } as Secrets
  const twoHours = 2 * 3600_000
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() - twoHours)
  const pass = passFor(secrets, 'form visit', 'form/3')
  clock.mockRestore()
  expect(readPass(secrets, 'form visit', pass)).toBeUndefined()
  expect(readPass(secrets, 'form visit', pass, Date.now() - twoHours)).toBe('form/3')
})

it('checks every answer again, whatever page it comes from', async () => {
  const form = await newForm('Checked')
  const refused = await fetch(`${backend}/functions/v1/public-form-submit`, {
    method: 'POST',
    body: JSON.stringify({
      slug: form.slug,
      id: crypto.randomUUID(),
      values: { email: 'kari@gmail.com', photos: [{ storage_key: 'elsewhere.png' }] },
    }),
  })
  expect(refused.status).toBe(422)
  expect((await refused.json()).problems).toEqual({
    name: 'This field is required',
    email: 'Please enter a business or work email address',
  })
  // A program fills in what nobody sees, and hears of no difference.
  const values = { name: 'Bot', email: 'bot@spam.example' }
  expect(await send(form.slug, values, { website: 'spam.example' })).toEqual({ success: true })
  expect(await sentIn(form.id)).toEqual([])
})

it('puts advertising aside that comes again, until somebody says that it is none', async () => {
  const message = { id: 'f', key: 'message', type: 'textarea', label: 'Message' }
  const form = await newForm('Questions', {
    fields: [...fields, message],
    create_contact: true,
    notification_recipients: [{ type: 'custom', value: `ads-${told}` }],
  })
  const write = (name: string, said: string) =>
    send(form.slug, { name, email: `${name}@${workspaceId}.example`, message: said })
  const state = async () =>
    (await sentIn(form.id)).map((one) => [one.sender_name, one.is_spam, Boolean(one.contact_id)])
  for (const copy of [1, 2, 3]) {
    // oxlint-disable-next-line no-await-in-loop -- one follows the other
    await write(`ad${copy}`, `Your shop stands first tomorrow: https://ads${copy}.example`)
  }
  await write('kari', 'When will the teapot be back?')
  expect((await state()).toSorted()).toEqual([
    ['ad1', false, true],
    ['ad2', true, false],
    ['ad3', true, false],
    ['kari', false, true],
  ])
  expect(await sentTo(`ads-${told}`)).toHaveLength(2)
  const [first] = (await sentIn(form.id)).filter((one) => one.sender_name === 'ad1')
  const judge = (is_spam: boolean, by = client) => by.rpc('judge_submission', { p_id: first!.id, p_is_spam: is_spam })
  expect((await judge(true, people.viewer.client)).error?.code).toBe('42501')
  await judge(true).throwOnError()
  expect((await state()).filter(([, isSpam]) => isSpam)).toHaveLength(3)
  await judge(false).throwOnError()
  await write('ad4', 'Your shop stands first tomorrow: https://ads4.example')
  expect((await state()).filter(([, isSpam]) => isSpam)).toEqual([])
})

it('takes only files that are what they say, for a form that is open', async () => {
  const form = await newForm('Files')
  const { uploadToken } = await open(form.slug)
  expect(await attach(form, uploadToken, 'page.png', Buffer.from('<script>'))).toMatchObject({ status: 415 })
  expect(await attach(form, uploadToken, 'paper.pdf', Buffer.from('%PDF-'))).toMatchObject({
    status: 415,
    error: 'Only PNG files are allowed.',
  })
  const other = await newForm('Other files')
  expect(await attach(other, uploadToken, 'a.png', png)).toMatchObject({ status: 401 })
  await client.from('hub_contact_forms').update({ is_active: false }).eq('id', form.id).throwOnError()
  expect(await attach(form, uploadToken, 'a.png', png)).toMatchObject({ status: 404 })
  expect(await open(form.slug)).toMatchObject({ status: 404, error: 'This form is no longer available' })
})

it('keeps the address of a published form, and gives it to no other one', async () => {
  const first = await newForm('Børge’s café')
  expect(first.slug).toMatch(/^borge-s-cafe/)
  const { data } = await client
    .from('hub_contact_forms')
    .update({ name: 'Café', slug: 'home', published_version: 7 })
    .eq('id', first.id)
    .select('slug, published_version')
    .single()
    .throwOnError()
  expect(data).toEqual({ slug: first.slug, published_version: 1 })
  await client.from('hub_contact_forms').delete().eq('id', first.id).throwOnError()
  expect((await newForm('Børge’s café')).slug).not.toBe(first.slug)
})

it('makes a ticket at the deal of what a customer describes', async () => {
  const own = { workspace_id: workspaceId }
  const { data: contact } = await client
    .from('hub_contacts')
    .insert({ ...own, first_name: 'Henrik', email: 'henrik@nordhem.example' })
    .select()
    .single()
    .throwOnError()
  const deal = { ...own, name: 'New kitchen', contact_id: contact.id }
  const { data: linked } = await client.from('hub_deals').insert(deal).select().single().throwOnError()
  const { data: link } = await client
    .from('intake_links')
    .insert({ ...own, deal_id: linked.id })
    .select()
    .single()
    .throwOnError()
  expect(Date.parse(link.expires_at!) - Date.now()).toBeGreaterThan(29 * 86_400_000)
  const { secret } = await callFunction(client, 'link-address', { kind: 'intake', id: link.id })
  const ask = (action: string, body: object) =>
    callFunction(newVisitor(), `job-intake?action=${action}&token=${secret}`, { token: secret, ...body })
  expect(await ask('view', {})).toMatchObject({ isSent: false, contact: { name: 'Henrik' } })
  const photo = await ask('upload', { fileData: png.toString('base64'), fileName: 'a.png', fileType: 'image/png' })
  expect(await ask('upload', { fileData: png.toString('base64'), fileName: 'a.exe' })).toEqual({ refused: 415 })
  const job = { job_details: { description: 'Twelve tiles' }, attachments: [photo] }
  expect(await Promise.all([ask('submit', job), ask('submit', job)])).toEqual([{ success: true }, { success: true }])
  const { data: tickets } = await client
    .from('support_ticket_links')
    .select('ticket:hub_support_tickets(subject, contact_id, attachments)')
    .match({ entity_type: 'deal', entity_id: linked.id })
    .throwOnError()
  expect(tickets).toHaveLength(1)
  expect(tickets[0]?.ticket).toMatchObject({ subject: 'Job for New kitchen', contact_id: contact.id })
  expect(tickets[0]?.ticket?.attachments).toHaveLength(1)
})

it('sends no answers to whoever has left, but to the one who follows where nobody else reads them', async () => {
  const team = await newTeam('owner', 'editor')
  const { owner, editor } = team.people
  const [both, alone] = [[editor.email.toUpperCase(), told], [editor.email]].map((addresses, place) => ({
    workspace_id: team.workspaceId,
    name: `Enquiry ${place}`,
    notification_recipients: addresses.map((value) => ({ type: 'custom', value })),
  }))
  await owner.client.from('hub_contact_forms').insert([both!, alone!]).throwOnError()
  const leave = owner.client.from('memberships').update({ left_at: new Date().toISOString() })
  await leave.eq('user_id', editor.userId).throwOnError()
  const forms = owner.client.from('hub_contact_forms').select('notification_recipients').order('name')
  expect((await forms.throwOnError()).data.map((form) => form.notification_recipients)).toEqual([
    [{ type: 'custom', value: told }],
    [{ type: 'custom', value: owner.email }],
  ])
})
