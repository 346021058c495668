import { PDFDocument } from '@cantoo/pdf-lib'
import { beforeAll, expect, it } from 'vitest'
import { newKey } from '~/backend/functions/auth/securityKeys/testKey'
import { backendItself, callFunction, newPerson, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'editor' | 'viewer'>>>
const visitor = newVisitor()

beforeAll(async () => {
  team = await newTeam('editor', 'viewer')
})

/** A picture with one dot of ink. */
const drawn =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg=='

/** An envelope that went out, with a signature and a note of each signer; the second signs after the first. */
async function sentEnvelope(signerChange: object = {}, metadata?: { deal_id: string }) {
  const { client } = team.people.editor
  const id = crypto.randomUUID()
  const folder = `${team.workspaceId}/inkvalor_envelopes/${id}/first`
  const pdf = await PDFDocument.create()
  pdf.addPage([595, 842])
  const files = client.storage.from('agreement-files')
  await files.upload(`${folder}/document.pdf`, new Blob([new Uint8Array(await pdf.save())]), {
    contentType: 'application/pdf',
  })
  await files.upload(`${folder}/page-1.jpg`, new Blob(['picture']), { contentType: 'image/jpeg' })
  const common = { workspace_id: team.workspaceId }
  await client
    .from('inkvalor_envelopes')
    .insert({ ...common, id, name: 'Supply agreement', content_format: 'pdf', metadata })
    .throwOnError()
  const signers = [1, 2].map((order_index) => ({
    ...common,
    id: crypto.randomUUID(),
    envelope_id: id,
    name: `Signer ${order_index}`,
    email: `${order_index}-${id}@customer.example`,
    order_index,
    ...signerChange,
  }))
  await client.from('inkvalor_envelope_signers').insert(signers).throwOnError()
  const fields = signers.flatMap(({ id: signerId }) =>
    ['signature', 'text'].map((type) => ({
      id: `${type} ${signerId}`,
      type,
      signerId,
      required: type === 'signature',
      page: 0,
      x: 0.1,
      y: 0.1,
      width: 0.3,
      height: 0.05,
    })),
  )
  const pages = [{ path: `${folder}/page-1.jpg`, width: 595, height: 842 }]
  const change = { pdf_url: `${folder}/document.pdf`, pdf_pages: pages, fields }
  await client.from('inkvalor_envelopes').update(change).eq('id', id).throwOnError()
  expect(await callFunction(client, 'envelope-send', { id })).toMatchObject({ wasSent: false })
  const person = (place: number) => {
    const signer = signers[place]!
    const link = async () =>
      (await sentTo(signer.email))
        .findLast((mail) => mail.link?.href.includes('/p/sign/'))
        ?.link.href.split('/')
        .at(-1) ?? ''
    return {
      ...signer,
      link,
      open: async (action = 'view', more: object = {}) =>
        callFunction(visitor, 'signer-open', { link: await link(), action, ...more }),
      finish: async (body: object) => callFunction(visitor, `signer-finish?link=${await link()}`, body),
      answers: { [`signature ${signer.id}`]: drawn, [`text ${signer.id}`]: 'Åse Łund' },
    }
  }
  const read = async () =>
    (await client.from('inkvalor_envelopes').select('*, signers:inkvalor_envelope_signers(*)').eq('id', id).single())
      .data!
  return { id, client, first: person(0), second: person(1), read }
}

it('is signed by one after the other, once each, and leaves papers that nobody replaces', async () => {
  const { id, client, first, second, read } = await sentEnvelope()
  const opened = await first.open()
  expect(opened).toMatchObject({ state: 'open', document: 'Supply agreement', signer: { name: 'Signer 1' } })
  expect(opened.fields.map((field: { type: string }) => field.type)).toEqual(['signature', 'text'])
  expect(await first.finish({ action: 'sign', answers: {} })).toEqual({ refused: 422 })
  const noPicture = { ...first.answers, [`signature ${first.id}`]: 'Signer 1' }
  expect(await first.finish({ action: 'sign', answers: noPicture })).toEqual({ refused: 422 })
  const [start, packed = ''] = drawn.split(',')
  const huge = Buffer.from(packed, 'base64')
  huge.writeUInt32BE(16_000, 16)
  huge.writeUInt32BE(16_000, 20)
  const tooLarge = { ...first.answers, [`signature ${first.id}`]: `${start},${huge.toString('base64')}` }
  expect(await first.finish({ action: 'sign', answers: tooLarge })).toEqual({ refused: 422 })
  expect(await callFunction(client, 'generate-signed-envelope', { envelopeId: id })).toEqual({ refused: 409 })

  const press = () => first.finish({ action: 'sign', answers: first.answers })
  expect(await Promise.all([press(), press()])).toEqual([{ success: true }, { success: true }])
  expect(await sentTo(second.email)).toHaveLength(1)
  expect((await first.open()).state).toBe('signed')
  const copyOf = async (link: string) => callFunction(visitor, 'generate-signed-envelope', { accessToken: link })
  expect((await copyOf(await first.link())).snapshotUrl).toContain(`copy-${first.id}`)

  await second.finish({ action: 'sign', answers: second.answers })
  expect((await read()).status).toBe('completed')
  await runJobs('finish-envelope')
  const { final_document_url, certificate_url } = await read()
  expect(await sentTo(first.email)).toHaveLength(2)
  expect((await copyOf(await first.link())).snapshotUrl).toContain('signed.pdf')
  const files = client.storage.from('agreement-files')
  for (const path of [final_document_url!, certificate_url!]) {
    const { data } = await files.download(path)
    expect((await PDFDocument.load(await data!.arrayBuffer())).getPageCount()).toBe(1)
    expect((await files.update(path, new Blob(['%PDF other']))).error).not.toBeNull()
  }
  const stranger = team.people.viewer.client
  expect(await callFunction(stranger, 'generate-certificate-pdf', { envelopeId: id })).toEqual({ refused: 404 })
})

it('ends for everybody when one declines with a reason', async () => {
  const { first, read } = await sentEnvelope({ order_index: 1 })
  expect(await first.finish({ action: 'decline', reason: '  ' })).toEqual({ refused: 400 })
  const decline = { action: 'decline', reason: ' Too dear ' }
  // The answer to the first press may be lost.
  expect([await first.finish(decline), await first.finish(decline)]).toEqual([{ success: true }, { success: true }])
  const { status, signers } = await read()
  expect(status).toBe('declined')
  expect(signers.find(({ id }) => id === first.id)?.decline_reason).toBe('Too dear')
  expect(await first.finish({ action: 'sign', answers: first.answers })).toEqual({ refused: 409 })
})

it.each([
  ['expired', 'inkvalor_envelopes', { expires_at: '2020-01-01' }],
  ['voided', 'inkvalor_envelopes', { status: 'voided' }],
  ['waiting', 'inkvalor_envelope_signers', { order_index: 2 }],
] as const)('shows and takes nothing by a link that is %s', async (state, table, change) => {
  const { id, first } = await sentEnvelope({ order_index: 1 })
  const own = table === 'inkvalor_envelopes' ? id : first.id
  await backendItself().from(table).update(change).eq('id', own).throwOnError()
  expect(await first.open()).toMatchObject({ state, file: null, pages: [], fields: [] })
  expect(await first.finish({ action: 'sign', answers: first.answers })).toEqual({ refused: 409 })
  expect(await first.finish({ action: 'decline', reason: 'Too dear' })).toEqual({ refused: 409 })
  const upload = `signer-upload?link=${await first.link()}&name=a.pdf`
  expect(await callFunction(visitor, upload, {})).toEqual({ refused: 409 })
  const copy = { accessToken: await first.link() }
  expect(await callFunction(visitor, 'generate-signed-envelope', copy)).toEqual({ refused: 409 })
})

it('shows the document only after the code of a text message, where the sender wants one', async () => {
  const phone = `+47${Date.now()}`
  const { first } = await sentEnvelope({ phone, require_sms_verification: true })
  expect(await first.open()).toMatchObject({ state: 'code', pages: [], fields: [] })
  expect(await first.finish({ action: 'sign', answers: first.answers })).toEqual({ refused: 409 })
  await first.open('ask-code')
  // Whoever comes back to a page that loads anew can still type it.
  expect((await first.open()).code).toMatchObject({ isOut: true })
  const [text] = await sentTo(phone)
  const wrong = String((Number(text!.code) + 1) % 1e6).padStart(6, '0')
  expect(await first.open('enter-code', { code: wrong })).toEqual({ success: false })
  const { proof } = await first.open('enter-code', { code: text!.code })
  expect((await first.open('view', { proof })).state).toBe('open')
  expect(await first.finish({ action: 'sign', answers: first.answers, proof })).toEqual({ success: true })
  expect((await first.open()).state).toBe('code')
  const copy = { accessToken: await first.link() }
  expect(await callFunction(newVisitor(), 'generate-signed-envelope', copy)).toEqual({ refused: 403 })
  expect(await callFunction(newVisitor(), 'generate-signed-envelope', { ...copy, proof })).toHaveProperty('snapshotUrl')
})

it('opens attached files by the link of whoever attached them, and no other file', async () => {
  const { first, second, read } = await sentEnvelope({ order_index: 1 })
  const upload = await fetch(
    `${process.env.TEST_BACKEND}/functions/v1/signer-upload?link=${await first.link()}&name=${encodeURIComponent('Prüfung/1.pdf')}`,
    { method: 'POST', headers: { apikey: 'sb_publishable_local', 'content-type': 'application/pdf' }, body: '%PDF' },
  )
  const { storageKey } = await upload.json()
  const ask = async (person: typeof first, key: string) =>
    callFunction(visitor, 'signer-generate-signed-url', { accessToken: await person.link(), storageKey: key })
  const { url } = await ask(first, storageKey)
  expect(await (await fetch(url)).text()).toBe('%PDF')
  expect(await ask(second, storageKey)).toEqual({ refused: 404 })
  expect(await ask(first, (await read()).pdf_url!)).toEqual({ refused: 404 })
})

it('keeps what is billed with the envelope of a deal, and nobody else writes it', async () => {
  const { client } = team.people.editor
  const deal = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Launch', value: 1200, currency: 'EUR' }
  await client.from('hub_deals').insert(deal).throwOnError()
  const { id, first, second } = await sentEnvelope({}, { deal_id: deal.id })
  const read = async () => {
    const rows = client.from('inkvalor_agreement_instances').select('status, metadata').eq('envelope_id', id)
    return (await rows.throwOnError()).data
  }
  expect(await read()).toMatchObject([{ status: 'sent' }])
  for (const person of [first, second]) await person.finish({ action: 'sign', answers: person.answers })
  const billed = { deal_id: deal.id, total: 1200, currency: 'EUR' }
  expect(await read()).toMatchObject([{ status: 'completed', metadata: billed }])
  const change = client.from('inkvalor_agreement_instances').update({ status: 'draft' }).eq('envelope_id', id).select()
  expect((await change).data).toEqual([])
})

it('takes the word of a device only with a passkey of the person who was asked', async () => {
  const { client, email } = await newPerson()
  const key = newKey()
  const asked = await callFunction(client, 'webauthn-register-options', { deviceName: 'Phone' })
  const credential = key.create(asked.publicKey.challenge)
  const added = { registrationId: asked.registrationId, credential, deviceName: 'Phone' }
  expect(await callFunction(client, 'webauthn-register-verify', added)).toEqual({})

  const { first } = await sentEnvelope({ email })
  const confirm = async (answer: (challenge: string) => object) => {
    const { answerId, challenge } = await first.open('ask-key')
    return first.finish({ action: 'confirm', answerId, credential: answer(challenge) })
  }
  expect(await confirm((challenge) => newKey().answer(challenge, undefined, 5))).toEqual({ refused: 403 })
  expect(await confirm(() => key.answer('another challenge', undefined, 5))).toEqual({ refused: 400 })
  expect(await confirm((challenge) => key.answer(challenge))).toEqual({ refused: 400 })
  expect(await confirm((challenge) => key.answer(challenge, undefined, 5))).toMatchObject({ success: true })
})
