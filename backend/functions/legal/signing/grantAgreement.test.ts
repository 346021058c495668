import { expect, it, vi } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

const id = () => crypto.randomUUID()

async function newAgreement() {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { client } = people.owner
  // The mail server has no room for them at first.
  const email = `full@${id()}.example`
  const [entity_id, share_class_id, holder, grant_id, envelope_id] = [id(), id(), id(), id(), id()]
  const company = { id: entity_id, workspace_id, entity_name: 'Vik & Co', currency: 'NOK' }
  // The first one is the workspace's own.
  await client.from('equity_entities').insert({ workspace_id, entity_name: 'Kiln' }).throwOnError()
  await client.from('equity_entities').insert(company).throwOnError()
  const shareClass = { id: share_class_id, workspace_id, entity_id, class_name: 'ORD', authorized_shares: 9000 }
  await client.from('equity_share_classes').insert(shareClass).throwOnError()
  const person = { id: holder, workspace_id, entity_id, name: 'Ana <b>', linked_user_id: people.viewer.userId }
  await client.from('equity_stakeholders').insert(person).throwOnError()
  const grant = {
    id: grant_id,
    stakeholder_id: holder,
    share_class_id,
    shares_granted: 4800,
    exercise_price: 0.25,
    grantee_email: email,
  }
  await client.rpc('issue_equity_grant', { p_grant: grant }).throwOnError()
  await client.rpc('keep_grant_agreement', { p_grant_id: grant_id, p_html: '<p>All of it</p>' }).throwOnError()

  const signer = { id: id(), envelope_id, workspace_id, name: 'Ana <b>', email, order_index: 1 }
  const folder = `${workspace_id}/inkvalor_envelopes/${envelope_id}/first`
  const files = client.storage.from('agreement-files')
  await files.upload(`${folder}/document.pdf`, new Blob(['%PDF-1.7 glaze']), { contentType: 'application/pdf' })
  await files.upload(`${folder}/page-1.jpg`, new Blob(['picture']), { contentType: 'image/jpeg' })
  const envelope = { id: envelope_id, workspace_id, name: 'Grant agreement', content_format: 'pdf' }
  await client.from('inkvalor_envelopes').insert(envelope).throwOnError()
  await client.from('inkvalor_envelope_signers').insert(signer).throwOnError()
  const content = {
    pdf_url: `${folder}/document.pdf`,
    pdf_pages: [{ path: `${folder}/page-1.jpg`, width: 595, height: 842 }],
    fields: [{ id: id(), type: 'signature', signerId: signer.id, page: 0 }],
  }
  await client.from('inkvalor_envelopes').update(content).eq('id', envelope_id).throwOnError()

  const wish = {
    source: 'equity',
    template_key: 'equity_grant_agreement',
    workspaceId: workspace_id,
    grant_id,
    envelope_id,
  }
  const send = (more: object = {}, by = client) =>
    callFunction(by, 'send-notification', { ...wish, recipient_email: email, ...more })
  const read = async (by = client) =>
    (await by.from('equity_grant_signings').select('status, problem, signer_id').throwOnError()).data
  return { client, people, email, envelope_id, signer, send, read }
}

it('sends a holder their agreement in one mail, again into the same record, and says when it was refused', async () => {
  const { client, people, email, envelope_id, signer, send, read } = await newAgreement()
  // By the address of their grant holders find what is theirs.
  expect((await client.from('equity_stakeholders').select('email')).data).toEqual([{ email }])
  expect(await send({}, people.viewer.client)).toEqual({ refused: 403 })
  expect(await send({ recipient_email: 'somebody@else.example' })).toEqual({ refused: 409 })
  expect(await read()).toMatchObject([{ status: 'draft' }])
  expect(await read(people.viewer.client)).toEqual([])
  expect(await sentTo(email)).toHaveLength(0)

  expect(await send()).toEqual({ success: true })
  const [mail, ...others] = await sentTo(email)
  expect(others).toEqual([])
  expect(mail).toMatchObject({
    subject: 'Your grant agreement from Vik & Co',
    text: expect.stringContaining('Shares: 4,800\nExercise price: 0.25 NOK'),
    html: expect.stringContaining('Hi Ana &lt;b&gt;,'),
    link: { href: expect.stringContaining('/p/sign/') },
    company: 'Vik & Co',
  })
  const view = { link: mail?.link.href.split('/').at(-1), action: 'view' }
  expect(await callFunction(newVisitor(), 'signer-open', view)).toMatchObject({ workspace: { name: 'Vik & Co' } })
  await vi.waitFor(async () => {
    expect(await read()).toMatchObject([{ status: 'failed', problem: expect.stringContaining('No room here') }])
  }, 15_000)
  expect(await send()).toEqual({ success: true })
  expect(await sentTo(email)).toHaveLength(2)
  expect(await read(people.viewer.client)).toEqual([{ status: 'sent', problem: null, signer_id: signer.id }])
  // Mail that comes back late says nothing about who has signed.
  const signed = { status: 'signed' }
  await backendItself().from('inkvalor_envelope_signers').update(signed).eq('id', signer.id).throwOnError()
  const { data: waiting } = await client.from('equity_grant_signings').select('status, holder_signed_at')
  expect(waiting).toEqual([{ status: 'sent', holder_signed_at: expect.any(String) }])
  const done = { status: 'completed' }
  await backendItself().from('inkvalor_envelopes').update(done).eq('id', envelope_id).throwOnError()
  expect(await read()).toMatchObject([{ status: 'signed' }])
})
