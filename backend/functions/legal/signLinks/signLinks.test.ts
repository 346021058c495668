import { PDFDocument } from '@cantoo/pdf-lib'
import { beforeAll, expect, it } from 'vitest'
import { callFunction, newMachine, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'editor' | 'viewer'>>>
const visitor = newVisitor()

beforeAll(async () => {
  team = await newTeam('editor', 'viewer')
})

/** A picture with one dot of ink. */
const drawn =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg=='

const common = { page: 0, x: 0.1, y: 0.1, width: 0.3, height: 0.05, signerId: 'visitor' }
const fields = [
  { ...common, id: 'sign', type: 'signature', required: true },
  { ...common, id: 'more', type: 'text', label: 'Allergies' },
  { ...common, id: 'address', type: 'email' },
]

async function publishedLink(name = 'Studio visit') {
  const { client } = team.people.editor
  const id = crypto.randomUUID()
  const folder = `${team.workspaceId}/inkvalor_powerforms/${id}/first`
  const files = client.storage.from('agreement-files')
  /** Its width tells which text a file holds. */
  const setDocument = async (width: number) => {
    const pdf = await PDFDocument.create()
    pdf.addPage([width, 842])
    const file = new Blob([new Uint8Array(await pdf.save())])
    await files.upload(`${folder}/${width}.pdf`, file, { contentType: 'application/pdf' })
    await files.upload(`${folder}/${width}.jpg`, new Blob(['picture']), { contentType: 'image/jpeg' })
    const pdf_pages = [{ path: `${folder}/${width}.jpg`, width, height: 842 }]
    const values = { content_format: 'pdf', pdf_url: `${folder}/${width}.pdf`, pdf_pages, fields }
    await client.from('inkvalor_powerforms').update(values).eq('id', id).throwOnError()
  }
  await client.from('inkvalor_powerforms').insert({ id, workspace_id: team.workspaceId, name }).throwOnError()
  await setDocument(595)
  const publish = async () => callFunction(client, 'powerform-publish', { id })
  const { accessLink: link } = await publish()
  const read = async () =>
    (await client.from('inkvalor_powerforms').select('*').eq('id', id).single().throwOnError()).data
  const open = async (visit?: string) => callFunction(visitor, 'powerform-open', { link, visit })
  const ask = async (email: string, more: object = {}, by = visitor) =>
    callFunction(by, 'powerform-send-otp', { link, email, name: 'Nora Vik', consentGiven: true, ...more })
  const enter = async (asked: object, code: string | undefined) =>
    callFunction(visitor, 'powerform-verify-otp', { ...asked, code, name: 'Nora Vik', consentGiven: true })
  const confirm = async (email: string): Promise<{ submissionId: string; visit: string }> => {
    const asked = await ask(email)
    return { ...asked, ...(await enter(asked, (await sentTo(email.trim().toLowerCase()))[0]?.code)) }
  }
  const sign = async (visit: string, fieldValues: object = { sign: drawn, more: 'Åse Łund' }) =>
    callFunction(visitor, `powerform-complete?visit=${visit}`, { fieldValues })
  return { id, client, link, files, publish, setDocument, read, open, ask, enter, confirm, sign }
}

const newAddress = () => `${crypto.randomUUID()}@customer.example`

it('is signed once by whoever confirms their address, who gets a copy by mail', async () => {
  const form = await publishedLink()
  const email = newAddress()
  expect(await form.open()).toMatchObject({ state: 'email', document: 'Studio visit', pages: [], fields: [] })
  expect(await form.ask(email, { consentGiven: false })).toEqual({ refused: 422 })
  const { visit, submissionId } = await form.confirm(` ${email.toUpperCase()} `)
  expect(await form.open(visit)).toMatchObject({
    state: 'form',
    signer: { email },
    fields: [{ id: 'sign' }, { id: 'more' }, { id: 'address' }],
  })
  expect(await form.sign(visit, {})).toEqual({ refused: 422 })
  const claimed = { sign: drawn, address: 'director@bank.example' }
  expect(await Promise.all([form.sign(visit, claimed), form.sign(visit, claimed)])).toEqual([
    { success: true },
    { success: true },
  ])
  await runJobs('finish-sign-link-entry')
  expect((await sentTo(email)).filter(({ subject }) => subject === 'Your copy of “Studio visit”')).toHaveLength(1)
  expect(await form.open(visit)).toMatchObject({ state: 'completed', fields: [] })

  const { pdfBase64, filename } = await callFunction(form.client, 'generate-complete-package', { submissionId })
  expect(filename).toBe(`Studio visit-${email}-complete.pdf`)
  expect((await PDFDocument.load(pdfBase64)).getPageCount()).toBe(2)
  const entry = form.client.from('inkvalor_powerform_submissions').select('answers').eq('id', submissionId).single()
  expect((await entry).data?.answers).toEqual({ sign: drawn, address: email })
  const { viewer } = team.people
  expect(await callFunction(viewer.client, 'generate-signed-signlink', { submissionId })).toEqual({ refused: 404 })
  const noted = form.client.from('sign_link_events').select('event_type').eq('submission_id', submissionId)
  const { data: events } = await noted.order('created_at')
  expect(events?.map(({ event_type }) => event_type)).toEqual(['code_sent', 'verified', 'signed', 'package_downloaded'])
})

it('opens an entry to nobody without its mailbox, and tells nobody who has signed', async () => {
  const form = await publishedLink()
  const email = newAddress()
  const { visit, submissionId } = await form.confirm(email)
  expect(await form.ask(email, { visit })).toEqual({ submissionId, alreadyVerified: true })
  await form.sign(visit)
  expect(await form.ask(email, { visit })).toMatchObject({ alreadyCompleted: true })
  // Another browser hears the same as for an address that has only asked for a code.
  expect(await form.ask(email)).toEqual({ refused: 429 })
  expect(await form.ask(email, { consentGiven: false })).toEqual({ refused: 422 })
  expect(await form.ask(newAddress(), { visit })).not.toHaveProperty('alreadyVerified')
  expect(await form.sign(submissionId)).toEqual({ refused: 401 })
  expect(await form.open(submissionId)).toMatchObject({ state: 'email', signer: null })
})

it('takes five tries for a code, and sends one a minute to an address', async () => {
  const form = await publishedLink()
  const email = newAddress()
  const asked = await form.ask(email)
  const code = (await sentTo(email))[0]?.code
  expect(await form.ask(email)).toEqual(asked)
  expect(await sentTo(email)).toHaveLength(1)
  const wrong = code === '000000' ? '111111' : '000000'
  for (const isOver of [false, false, false, false, true]) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    expect(await form.enter(asked, wrong)).toEqual({ success: false, isOver })
  }
  expect(await form.enter(asked, code)).toEqual({ success: false, isOver: true })
  expect(await form.ask(email)).toEqual({ refused: 429 })
})

it('keeps the code of the person who signs, whatever strangers ask for and try at their address', async () => {
  const form = await publishedLink()
  const email = newAddress()
  const stranger = newVisitor(newMachine())
  const theirs = await form.ask(email, {}, stranger)
  const own = await form.ask(email)
  const code = (await sentTo(email))[0]?.code
  for (const wrong of Array(5).fill(code)) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    await form.enter(theirs, wrong)
  }
  expect(await form.ask(email, {}, newVisitor(newMachine()))).not.toHaveProperty('refused')
  expect(await form.enter(own, code)).toMatchObject({ success: true })
})

it('lets people sign the text that they have read, though a new one is published', async () => {
  const form = await publishedLink()
  const [early, late] = [await form.confirm(newAddress()), newAddress()]
  await form.setDocument(500)
  expect(await form.publish()).toEqual({ accessLink: form.link })
  const widthFor = async (visit: string) => (await form.open(visit)).pages[0].width
  expect([await widthFor(early.visit), await widthFor((await form.confirm(late)).visit)]).toEqual([595, 500])
  await form.sign(early.visit)
  const { submissionId } = early
  const { pdfBase64 } = await callFunction(form.client, 'generate-signed-signlink', { submissionId })
  expect((await PDFDocument.load(pdfBase64)).getPage(0).getWidth()).toBe(595)
})

it('closes with its publishing and its end, and opens again under the same address', async () => {
  const form = await publishedLink()
  const { visit } = await form.confirm(newAddress())
  const change = (values: object) =>
    form.client.from('inkvalor_powerforms').update(values).eq('id', form.id).throwOnError()
  await change({ status: 'draft' })
  expect((await form.read()).unpublished_at).not.toBeNull()
  expect([await form.open(), await form.open(visit)]).toEqual([{ refused: 404 }, { refused: 404 }])
  expect(
    (await form.client.from('inkvalor_powerforms').update({ status: 'published' }).eq('id', form.id)).error,
  ).not.toBeNull()
  expect(await form.publish()).toEqual({ accessLink: form.link })
  expect(await form.read()).toMatchObject({ status: 'published', unpublished_at: null })
  await change({ expires_at: new Date(Date.now() - 60_000).toISOString() })
  expect(await form.open()).toEqual({ refused: 404 })
  expect(await form.sign(visit)).toEqual({ success: true })
})
