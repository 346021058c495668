import { beforeAll, expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam, runJobs, sentTo } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'other' | 'viewer'>>>

beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'other', 'viewer')
  const { client } = team.people.owner
  await client.from('memberships').update({ role: 'editor' }).eq('user_id', team.people.other.userId).throwOnError()
})

const signature = (signerId: string) => ({ id: crypto.randomUUID(), type: 'signature', signerId, page: 0 })

/** An envelope that is ready to go out, with one signer in each of two steps. */
async function newEnvelope(change: object = {}, isBulk = false) {
  const { client } = team.people.editor
  const id = crypto.randomUUID()
  const folder = `${team.workspaceId}/inkvalor_envelopes/${id}/first`
  const files = client.storage.from('agreement-files')
  await files.upload(`${folder}/document.pdf`, new Blob(['%PDF-1.7 glaze']), { contentType: 'application/pdf' })
  await files.upload(`${folder}/page-1.jpg`, new Blob(['picture']), { contentType: 'image/jpeg' })
  const row = {
    id,
    workspace_id: team.workspaceId,
    name: 'Supply agreement',
    content_format: 'pdf',
    is_bulk_send: isBulk,
  }
  await client.from('inkvalor_envelopes').insert(row).throwOnError()
  const signers = [1, 2].map((order_index) => ({
    id: crypto.randomUUID(),
    envelope_id: id,
    workspace_id: team.workspaceId,
    name: `Signer ${order_index}`,
    email: isBulk && order_index === 1 ? null : `${order_index}-${id}@customer.example`,
    order_index,
  }))
  await client.from('inkvalor_envelope_signers').insert(signers).throwOnError()
  const content = {
    pdf_url: `${folder}/document.pdf`,
    pdf_pages: [{ path: `${folder}/page-1.jpg`, width: 595, height: 842 }],
    fields: signers.map((signer) => signature(signer.id)),
  }
  const update = (fields: object) => client.from('inkvalor_envelopes').update(fields).eq('id', id).select('id')
  await update({ ...content, ...change }).throwOnError()
  const read = async () =>
    (await client.from('inkvalor_envelopes').select('*, signers:inkvalor_envelope_signers(*)').eq('id', id).single())
      .data!
  const send = (more: object = {}, who: keyof typeof team.people = 'editor') =>
    callFunction(team.people[who].client, 'envelope-send', { id, ...more })
  return { id, client, signers, folder, update, read, send }
}

it('sends once, to the first step alone, and closes what people sign', async () => {
  const { id, signers, send, read, update, client, folder } = await newEnvelope()
  expect(await send({}, 'other')).toEqual({ refused: 403 })
  const answers = await Promise.all([send(), send()])
  expect(answers.map(({ wasSent }) => wasSent).toSorted()).toEqual([false, true])
  expect(await sentTo(signers[0]!.email!)).toHaveLength(1)
  expect(await sentTo(signers[1]!.email!)).toHaveLength(0)
  const sent = await read()
  expect(sent).toMatchObject({ status: 'sent', document_hash: expect.stringMatching(/^[0-9a-f]{64}$/) })
  expect(sent.signers.every((signer) => !('access_token' in signer))).toBe(true)

  expect((await update({ fields: [] })).error?.hint).toBe('sent')
  const renamed = client.from('inkvalor_envelope_signers').update({ email: 'me@kiln.example' }).eq('envelope_id', id)
  expect((await renamed).error?.hint).toBe('sent')
  const files = client.storage.from('agreement-files')
  expect((await files.update(sent.pdf_url!, new Blob(['%PDF other']))).error).not.toBeNull()
  expect((await files.remove([sent.pdf_url!])).data).toEqual([])
  await files.remove([`${folder}/document.pdf`])
  expect((await files.download(sent.pdf_url!)).error).toBeNull()
})

it('asks each signer in their own language', async () => {
  const { signers, send } = await newEnvelope()
  const [{ email } = { email: null }] = signers
  const person = { workspace_id: team.workspaceId, first_name: 'Kari', email, preferred_language: 'nb' }
  await team.people.owner.client.from('hub_contacts').insert(person).throwOnError()
  expect(await send()).toMatchObject({ wasSent: false })
  const [mail] = await sentTo(email!)
  expect(mail).toMatchObject({ subject: 'Signer «Supply agreement»', link: { label: 'Les og signer' } })
  expect(mail?.text).toMatch(/ hos .* ber deg lese og signere dette dokumentet\./)

  const german = await newEnvelope({ language: 'de' })
  await german.send()
  expect((await sentTo(german.signers[0]!.email!))[0]?.link.label).toBe('Lesen und unterschreiben')
})

it('writes the month first only for companies that do so at home', async () => {
  const day = { id: 'day', type: 'date' }
  const fieldsIn = async (country_code: string | null) => {
    await backendItself().from('workspaces').update({ country_code }).eq('id', team.workspaceId).throwOnError()
    return (await (await newEnvelope({ fields: [day] })).read()).fields
  }
  expect(await fieldsIn('US')).toEqual([{ ...day, dateFormat: 'mm/dd/yyyy' }])
  expect(await fieldsIn(null)).toEqual([day])
})

it('is seen by its maker and those who manage signatures, with its file', async () => {
  const { id, send, read } = await newEnvelope()
  await send()
  const { pdf_url } = await read()
  const seenBy = async (who: keyof typeof team.people) => {
    const { client } = team.people[who]
    const { data } = await client.from('inkvalor_envelopes').select('id').eq('id', id)
    const { data: found } = await client.rpc('search_workspace', {
      p_workspace_id: team.workspaceId,
      p_query: 'Supply',
    })
    const file = await client.storage.from('agreement-files').download(pdf_url!)
    return [data?.length === 1, found?.some((record) => record.id === id), file.error === null]
  }
  expect(await seenBy('editor')).toEqual([true, true, true])
  expect(await seenBy('owner')).toEqual([true, true, true])
  expect(await seenBy('other')).toEqual([false, false, false])
  expect(await seenBy('viewer')).toEqual([false, false, false])
})

it.each([
  ['a signer without a field', (ids: string[]) => ({ fields: [signature(ids[0]!)] }), 'Signer 2'],
  [
    'a field of nobody',
    (ids: string[]) => ({ fields: [...ids, crypto.randomUUID()].map(signature) }),
    'belongs to nobody',
  ],
  [
    'a field on a page that is gone',
    (ids: string[]) => ({ fields: ids.map((id) => ({ ...signature(id), page: 1 })) }),
    'no longer has',
  ],
  ['no pictures of the pages', () => ({ pdf_pages: null }), 'not ready'],
])('does not send with %s', async (_, change, reason) => {
  const { signers, update, send, read } = await newEnvelope()
  await update(change(signers.map(({ id }) => id))).throwOnError()
  expect(await send()).toEqual({ refused: 422 })
  const planned = await update({ status: 'scheduled', scheduled_send_at: new Date(Date.now() + 1e6).toISOString() })
  expect(planned.error?.message).toContain(reason)
  expect((await read()).status).toBe('draft')
  expect(await sentTo(signers[0]!.email!)).toHaveLength(0)
})

it('goes out at its time without anybody, unless that is called off', async () => {
  const [kept, calledOff] = [await newEnvelope(), await newEnvelope()]
  const plan = { status: 'scheduled', scheduled_send_at: new Date(Date.now() + 2000).toISOString() }
  for (const { update } of [kept, calledOff]) await update(plan).throwOnError()
  expect((await kept.update({ name: 'Other' })).error?.hint).toBe('scheduled')
  await calledOff.update({ status: 'draft' }).throwOnError()
  await expect
    .poll(
      async () => {
        await runJobs('send-envelope')
        return (await kept.read()).status
      },
      { timeout: 15_000 },
    )
    .toBe('sent')
  expect((await calledOff.read()).status).toBe('draft')
})

it('reminds only whose turn it is, by the same link', async () => {
  const { id, signers, send } = await newEnvelope()
  await send()
  const remind = (signerId: string) =>
    callFunction(team.people.editor.client, 'send-reminder-email', {
      envelopeId: id,
      signerId,
      documentName: 'Buy now',
    })
  expect(await remind(signers[1]!.id)).toEqual({ refused: 409 })
  await Promise.all([remind(signers[0]!.id), remind(signers[0]!.id)])
  const [reminder, first, more] = await sentTo(signers[0]!.email!)
  expect(more).toBeUndefined()
  expect(reminder!.link.href).toBe(first!.link.href)
  expect(reminder!.text).not.toContain('Buy now')
})

it('deletes drafts and recalled envelopes, all of them or none', async () => {
  const [draft, sent] = [await newEnvelope(), await newEnvelope()]
  await sent.send()
  const remove = (ids: string[], only?: string) => draft.client.rpc('delete_envelopes', { p_ids: ids, p_only: only })
  expect((await remove([sent.id], 'draft')).error?.message).toContain('Use recall for sent envelopes')
  expect((await remove([draft.id, sent.id])).error).not.toBeNull()
  expect(await draft.read()).not.toBeNull()
  expect((await team.people.other.client.rpc('recall_envelope', { p_id: sent.id })).error).not.toBeNull()
  await draft.client.rpc('recall_envelope', { p_id: sent.id }).throwOnError()
  expect((await remove([draft.id, sent.id])).data).toBe(2)
})

it('makes a copy for each recipient although nobody has the page open, and tries again only who got none', async () => {
  const people = ['ann@kiln.example', 'no address', 'ben@kiln.example', 'none either'].map((email, index) => ({
    id: String(index),
    name: `Supplier ${index}`,
    email: email.replace('@', `-${crypto.randomUUID()}@`),
    ...(index === 0 && { contact_id: 'of Ann' }),
  }))
  const template = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Terms', content: {} }
  const { id, send, read, client } = await newEnvelope({ bulk_recipients: people }, true)
  await client.from('inkvalor_agreement_templates').insert(template).throwOnError()
  await client.from('inkvalor_envelopes').update({ template_id: template.id }).eq('id', id).throwOnError()
  const emails = people.map(({ email }) => email)
  const open = async () =>
    (await client.rpc('whose_agreement_is_open', { p_template_id: template.id, p_emails: emails })).data?.toSorted()
  expect(await send()).toMatchObject({ wasSent: false, copies: 4 })
  // Somebody who looks before the job has begun is told as well.
  expect(await open()).toHaveLength(4)
  await runJobs('send-copies')
  const left = (await read()).bulk_recipients as { id: string; error?: string }[]
  expect(left.map((one) => [one.id, Boolean(one.error)])).toEqual([
    ['1', true],
    ['3', true],
  ])
  expect(await open()).toEqual([emails[0], emails[2]].toSorted())
  const told = client.from('notifications').select('title').eq('related_entity_id', id)
  expect((await told).data).toEqual([{ title: '2 people got no copy: Supply agreement' }])
  const leaveOut = (who: keyof typeof team.people) =>
    team.people[who].client.rpc('leave_out_recipient', { p_id: id, p_recipient: '3' })
  expect((await leaveOut('other')).error).not.toBeNull()
  await leaveOut('editor').throwOnError()
  const email = `mended-${id}@kiln.example`
  expect(await send({ corrected: [{ id: '1', name: 'Supplier 1', email }] })).toMatchObject({
    wasSent: true,
    copies: 1,
  })
  await runJobs('send-copies')
  expect((await read()).bulk_recipients).toBeNull()
  for (const to of [emails[0]!, email, emails[2]!]) expect(await sentTo(to)).toHaveLength(1)
  const { data } = await client.from('inkvalor_envelopes').select('metadata').eq('metadata->>bulk_envelope_id', id)
  expect(data).toHaveLength(3)
  expect(data).toContainEqual({ metadata: { bulk_envelope_id: id, contact_id: 'of Ann' } })
})

it('gives people the link to what they sign, and nobody else’s', async () => {
  const outsider = await newPerson('Ines')
  const { id, client, send } = await newEnvelope()
  const signer = {
    envelope_id: id,
    workspace_id: team.workspaceId,
    name: 'Ines',
    email: outsider.email.toUpperCase(),
    order_index: 1,
  }
  const { data } = await client.from('inkvalor_envelope_signers').insert(signer).select('id').single().throwOnError()
  const { data: envelope } = await client
    .from('inkvalor_envelopes')
    .select('fields')
    .eq('id', id)
    .single()
    .throwOnError()
  const fields = [...(envelope.fields as object[]), signature(data.id)] as never
  await client.from('inkvalor_envelopes').update({ fields }).eq('id', id).throwOnError()
  await send()
  const link = (who: typeof client) => callFunction(who, 'my-signing-token', { signerId: data.id })
  expect(await link(client)).toEqual({ refused: 403 })
  expect(await link(outsider.client)).toEqual({ address: (await sentTo(signer.email))[0]!.link.href })
  // The same leads to their copy later, also where they belong to no workspace.
  const signed = { status: 'signed', signed_at: new Date().toISOString() }
  await backendItself().from('inkvalor_envelope_signers').update(signed).eq('id', data.id).throwOnError()
  expect((await outsider.client.rpc('my_signed_papers')).data).toMatchObject([{ signer_id: data.id }])
  expect((await client.rpc('my_signed_papers')).data).toEqual([])
  expect(await link(outsider.client)).toHaveProperty('address')
})

it('ends signing with the day until which something is offered', async () => {
  const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
  const offer = await newEnvelope({ last_day: day(5) })
  await offer.send()
  expect((await offer.read()).expires_at?.slice(0, 10)).toBe(day(5))
  const old = await newEnvelope({ last_day: day(-2) })
  expect(await old.send()).toEqual({ refused: 422 })
})

it('reminds once for each of the chosen days, and ends what nobody signs in time', async () => {
  const { id, signers, send, read } = await newEnvelope()
  await send()
  const backend = backendItself()
  const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000 - 60_000).toISOString()
  const tomorrow = new Date(Date.now() + 86_400_000)
  const first = backend.from('inkvalor_envelope_signers').update({ notified_at: daysAgo(3) })
  await first.eq('id', signers[0]!.id).throwOnError()
  await runJobs('remind-signers', tomorrow)
  await runJobs('remind-signers', tomorrow)
  expect(await sentTo(signers[0]!.email!)).toHaveLength(2)
  expect(await sentTo(signers[1]!.email!)).toHaveLength(0)

  await backend
    .from('inkvalor_envelopes')
    .update({ expires_at: daysAgo(0) })
    .eq('id', id)
    .throwOnError()
  await runJobs('end-envelopes', tomorrow)
  expect((await read()).status).toBe('expired')
  const { data } = await team.people.editor.client.from('notifications').select('title').eq('related_entity_id', id)
  expect(data).toEqual([{ title: 'Not signed in time: Supply agreement' }])
})

it('tells whoever manages signatures once the sender has left', async () => {
  const { id, send } = await newEnvelope()
  await send()
  const backend = backendItself()
  const access_ends_at = new Date(Date.now() - 1000).toISOString()
  const { owner, editor, viewer } = team.people
  await backend.from('memberships').update({ access_ends_at }).eq('user_id', editor.userId).throwOnError()
  await backend.from('inkvalor_envelopes').update({ expires_at: access_ends_at }).eq('id', id).throwOnError()
  await runJobs('end-envelopes')
  const told = backend.from('notifications').select('user_id').eq('related_entity_id', id).eq('type', 'envelope')
  const people = (await told.throwOnError()).data.map(({ user_id }) => user_id)
  expect(people).toContain(owner.userId)
  expect(people).not.toContain(editor.userId)
  expect(people).not.toContain(viewer.userId)
})
