import { beforeAll, expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
const ask = ({ link, ...body }: { link?: string; [field: string]: unknown }) =>
  callFunction(newVisitor(), `public-proposal?link=${link}`, body)
const items = [{ name: 'Dinner plate', quantity: 240, unit_price: 18.5 }]
const drawn = { signature_type: 'type', signature_data: 'Ingrid Solberg', signer_title: null }

beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'viewer')
})

async function newProposal() {
  const { client } = team.people.editor
  const id = crypto.randomUUID()
  const row = { id, workspace_id: team.workspaceId, title: 'Retail launch', items, tax_rate: 25, currency: 'EUR' }
  await client.from('hub_proposals').insert(row).throwOnError()
  const email = `${id}@customer.example`
  const read = async () => {
    const { data } = await client.from('hub_proposals').select().eq('id', id).single().throwOnError()
    return data
  }
  const send = (more: object = {}, who: 'owner' | 'editor' | 'viewer' = 'editor') =>
    callFunction(team.people[who].client, 'send-proposal', {
      id,
      html: '<p>An offer</p>',
      additionalRecipients: [email],
      ...more,
    })
  return { id, email, client, read, send }
}

const openedBy = (href: string) => {
  const { pathname, searchParams } = new URL(href)
  return { link: pathname.split('/').at(-1), ...Object.fromEntries(searchParams) }
}

it('sends a proposal once, and only for whoever may', async () => {
  const { send, read, email, client, id } = await newProposal()
  expect(await send({}, 'viewer')).toEqual({ refused: 403 })
  expect(await send({ additionalRecipients: [] })).toEqual({ refused: 422 })
  expect(await read()).toMatchObject({ status: 'draft', total: 5550 })
  await Promise.all([send(), send()])
  const [mail, ...others] = await sentTo(email)
  expect(others).toEqual([])
  // Where the company names no address, questions reach whoever wrote.
  const writer = team.people.editor.email
  expect(mail?.headers).toMatchObject({ 'reply-to': writer })
  expect(await ask({ ...openedBy(mail!.link.href), action: 'view' })).toMatchObject({ email: writer })
  expect(await read()).toMatchObject({ status: 'opened', page_html: '<p>An offer</p>' })
  const change = (fields: object) => client.from('hub_proposals').update(fields).eq('id', id)
  expect((await change({ title: 'Dearer' })).error?.hint).toBe('sent')
  expect((await change({ status: 'signed' })).error).not.toBeNull()
})

it('lets the customer prove an address once, sign, and nobody change it afterwards', async () => {
  const { send, read, email, client, id } = await newProposal()
  const contact = { id: crypto.randomUUID(), workspace_id: team.workspaceId, first_name: 'Ingrid', email }
  await client.from('hub_contacts').insert(contact).throwOnError()
  await client.from('hub_proposals').update({ contact_id: contact.id }).eq('id', id).throwOnError()
  await send()
  const link = openedBy((await sentTo(email))[0]!.link.href)
  const seen = await ask({ ...link, action: 'view' })
  expect(seen).toMatchObject({ title: 'Retail launch', total: 5550, identity_verified: false })
  expect((await read()).status).toBe('opened')
  expect(await ask({ ...link, action: 'request-verification' })).toMatchObject({ success: true })
  const proof = openedBy((await sentTo(email))[0]!.link.href)
  const proven = await ask({ ...proof, action: 'view' })
  expect(proven).toMatchObject({ identity_verified: true, verified_email: email })
  expect(await ask({ ...proof, action: 'view' })).toMatchObject({ identity_verified: false })
  const signature = {
    ...link,
    ...drawn,
    // A long one, drawn on a large screen.
    signature_type: 'draw',
    signature_data: `data:image/png;base64,${'A'.repeat(200_000)}`,
    action: 'sign',
    signer_name: 'Ingrid Solberg',
    verification_token_id: proven.verification_token_id,
  }
  expect(await ask({ ...signature, version: crypto.randomUUID() })).toEqual({ refused: 409 })
  expect(await ask({ ...signature, version: proven.version })).toEqual({ success: true })
  expect(await ask({ ...signature, version: proven.version })).toEqual({ refused: 409 })
  expect(await ask({ ...link, action: 'decline', reason: null })).toEqual({ refused: 409 })
  expect((await read()).status).toBe('signed')
  const { data: signer } = await client.from('hub_contacts').select('lead_status').eq('id', contact.id).single()
  expect(signer?.lead_status).toBe('customer')
  const change = await client.from('hub_proposals').update({ status: 'draft', title: 'Other' }).eq('id', id)
  expect(change.error?.hint).toBe('signed')
  const { data } = await client.from('hub_proposal_events').select().eq('proposal_id', id).eq('kind', 'signed').single()
  expect(data).toMatchObject({ person_name: 'Ingrid Solberg', email, details: { document: { total: 5550 } } })
  // Both sides have their copy, and the draft of the invoice is there.
  const [[copy], [own]] = await Promise.all([sentTo(email), sentTo(team.people.editor.email)])
  expect([copy?.subject, own?.subject]).toEqual(['Signed: “Retail launch”', 'Signed: “Retail launch”'])
  const signed = await ask({ ...openedBy(copy!.link.href), action: 'view' })
  expect(signed.answers).toMatchObject([{ name: 'Ingrid Solberg', signature_data: signature.signature_data }])
  const { data: source } = await client
    .from('invoice_sources')
    .select('invoice:invoices(total)')
    .eq('source_id', id)
    .single()
  expect(source).toEqual({ invoice: { total: 5550 } })
})

it('is signed once all have signed who were asked to, each by their own link', async () => {
  const { send, read, id } = await newProposal()
  const signers = [1, 2].map((number) => ({ name: `Signer ${number}`, email: `${number}-${id}@customer.example` }))
  expect(await send({ signers })).toEqual({ refused: 403 })
  await send({ signers }, 'owner')
  const [first, second] = await Promise.all(
    signers.map(async ({ email }) => openedBy((await sentTo(email))[0]!.link.href)),
  )
  const { version } = await ask({ ...first, action: 'view' })
  expect(await ask({ link: first!.link, action: 'view' })).toMatchObject({ is_for_signers: true, signer: null })
  const sign = (link: object) => ask({ ...link, ...drawn, action: 'sign', signer_name: 'Somebody', version })
  expect(await sign({ link: first!.link })).toEqual({ refused: 403 })
  expect(await sign(first!)).toEqual({ success: true })
  expect(await sign(first!)).toEqual({ refused: 409 })
  expect((await read()).status).toBe('opened')
  expect(await sign(second!)).toEqual({ success: true })
  expect((await read()).status).toBe('signed')
  const { data: envelopes } = await backendItself()
    .from('inkvalor_envelopes')
    .select('status')
    .eq('metadata->>proposal_id', id)
  expect(envelopes).toEqual([{ status: 'completed' }])
})

it('shows nothing of what is over, or was taken back', async () => {
  const { send, email, client, id, read } = await newProposal()
  await send()
  const link = openedBy((await sentTo(email))[0]!.link.href)
  const yesterday = new Date(Date.now() - 86_400_000).toISOString()
  await backendItself().from('hub_proposals').update({ valid_until: yesterday }).eq('id', id).throwOnError()
  expect(await ask({ ...link, action: 'view' })).toEqual({ refused: 404 })
  await runJobs('expire-proposals')
  expect((await read()).status).toBe('expired')
  await backendItself().from('hub_proposals').update({ status: 'sent', valid_until: null }).eq('id', id).throwOnError()
  expect(await ask({ ...link, action: 'view' })).toMatchObject({ title: 'Retail launch' })
  await client.from('hub_proposals').update({ status: 'draft' }).eq('id', id).throwOnError()
  expect(await ask({ ...link, action: 'view' })).toEqual({ refused: 404 })
})

it('proposes what the notes of a deal name, then what was offered last', async () => {
  const { client } = team.people.editor
  const common = { workspace_id: team.workspaceId }
  const dealId = crypto.randomUUID()
  await client.from('products').insert([
    { ...common, name: 'Dinner plate (27 cm)', price: 23, tax_rate: 15, tax_inclusive: true },
    { ...common, name: 'Planter', price: 50 },
  ])
  const description = '240 × dinner plate (27 cm), and nothing else'
  await client
    .from('hub_deals')
    .insert({ ...common, id: dealId, name: 'Launch', description })
    .throwOnError()
  const compose = () => callFunction(client, 'compose-deal-document', { dealId, mode: 'email' })
  expect((await compose()).suggested_line_items).toMatchObject([{ quantity: 240, unit_price: 20, tax_rate: 15 }])
  await client
    .from('hub_proposals')
    .insert({ ...common, title: 'First', deal_id: dealId, items })
    .throwOnError()
  expect((await compose()).suggested_line_items).toMatchObject(items)
})

it('writes a plain document without an AI provider, says so, and rewrites nothing', async () => {
  const { client } = team.people.editor
  const ask = (body: object) => callFunction(client, 'ai-document-draft', { documentType: 'proposal', ...body })
  const draft = await ask({ mode: 'draft', title: 'Cups <b>', context: { companyName: 'Café {{x}}' } })
  expect(draft.summary).toContain('AI is not available here yet')
  expect(draft.html).toContain('Cups &#60;b&#62;')
  expect(draft.html).not.toContain('{{x}}')
  expect(await ask({ mode: 'section', currentHtml: 'a', selectedText: 'a' })).toEqual({ refused: 503 })
  const wish = { prompt: 'For hotels', documentType: 'proposal' }
  expect(await callFunction(client, 'generate-template', wish)).toMatchObject({ is_plain: true })
  expect(await callFunction(newVisitor(), 'generate-template', wish)).toEqual({ refused: 401 })
})

it('sends a quote by a proposal, whose signature accepts it, wins its deal and drafts one invoice', async () => {
  const { client } = team.people.editor
  const [contact_id, deal_id, quoteId] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  const email = `${quoteId}@customer.example`
  const common = { workspace_id: team.workspaceId, contact_id, currency: 'EUR' }
  await client
    .from('hub_contacts')
    .insert({ id: contact_id, workspace_id: team.workspaceId, first_name: 'Ingrid', email })
    .throwOnError()
  await client
    .from('hub_deals')
    .insert({ ...common, id: deal_id, name: 'Launch', value: 10 })
    .throwOnError()
  const expiry_date = new Date(Date.now() + 9 * 86_400_000).toISOString().slice(0, 10)
  const written = { ...common, id: quoteId, deal_id, items, tax_rate: 25, discount_amount: 10, expiry_date }
  await client.from('quotes').insert(written).throwOnError()
  const read = async () => (await client.from('quotes').select().eq('id', quoteId).single().throwOnError()).data
  const offer = async (p_updated_at: string) => client.rpc('offer_quote', { p_quote_id: quoteId, p_updated_at })
  const send = async () => {
    const { data: id } = await offer((await read()).updated_at ?? '')
    expect(await callFunction(client, 'send-proposal', { id, html: '<p>A quote</p>' })).toMatchObject({ to: [email] })
    return id
  }
  expect((await offer('2026-01-01T00:00:00Z')).error?.hint).toBe('changed')
  const first = await send()
  const link = openedBy((await sentTo(email))[0]!.link.href)
  expect((await read()).status).toBe('sent')

  // Nobody signs what has changed since.
  await client.from('quotes').update({ title: 'With delivery' }).eq('id', quoteId).throwOnError()
  expect((await read()).status).toBe('draft')
  expect(await ask({ ...link, action: 'view' })).toEqual({ refused: 404 })
  expect(await send()).toBe(first)
  const { version } = await ask({ ...link, action: 'view' })
  const signature = { ...link, ...drawn, action: 'sign', signer_name: 'Ingrid Solberg', version }
  expect(await ask(signature)).toEqual({ success: true })

  expect((await read()).status).toBe('accepted')
  const { data: deal } = await client.from('hub_deals').select().eq('id', deal_id).single().throwOnError()
  expect(deal).toMatchObject({ stage: 'won', is_won: true, value: 3996 })
  const { data: contact } = await client.from('hub_contacts').select().eq('id', contact_id).single().throwOnError()
  expect(contact.lead_status).toBe('customer')
  const invoices = client.from('invoices').select('total, metadata->source_quote_id').eq('deal_id', deal_id)
  expect((await invoices.throwOnError()).data).toEqual([{ total: 4995, source_quote_id: quoteId }])
})

it('keeps the link of a quote when its customer becomes one with another, and has a draft again once that link is deleted', async () => {
  const { client } = team.people.editor
  const { workspaceId: workspace_id } = team
  const [kept, other] = [crypto.randomUUID(), crypto.randomUUID()]
  const companies = [kept, other].map((id) => ({ id, workspace_id, name: 'Nordhem Living' }))
  await client.from('hub_companies').insert(companies).throwOnError()
  const written = { workspace_id, company_id: other, currency: 'EUR', items, expiry_date: '2099-12-31' }
  const { data: quote } = await client.from('quotes').insert(written).select('id, updated_at').single().throwOnError()
  const wish = { p_quote_id: quote.id, p_updated_at: quote.updated_at! }
  const { data: id } = await client.rpc('offer_quote', wish).throwOnError()
  const additionalRecipients = [`${quote.id}@customer.example`]
  await callFunction(client, 'send-proposal', { id, html: '<p>A quote</p>', additionalRecipients })
  await client.rpc('merge_companies', { p_keep: kept, p_others: [other] }).throwOnError()
  const read = async () =>
    (await client.from('quotes').select('status, company_id').eq('id', quote.id).single().throwOnError()).data
  expect(await read()).toEqual({ status: 'sent', company_id: kept })
  await client.from('hub_proposals').delete().eq('id', id).throwOnError()
  expect((await read()).status).toBe('draft')
})

it('tells whoever manages sales what a customer answers once the seller has left', async () => {
  const { send, email } = await newProposal()
  await send()
  const link = openedBy((await sentTo(email))[0]!.link.href)
  const gone = { workspace_id: team.workspaceId, user_id: team.people.editor.userId }
  await backendItself().from('memberships').update({ archived: true }).match(gone).throwOnError()
  expect(await ask({ ...link, action: 'decline', reason: 'Too late' })).toEqual({ success: true })
  const news = team.people.owner.client.from('notifications').select('title').eq('type', 'proposal')
  expect((await news.throwOnError()).data).toContainEqual({ title: 'Proposal declined: Retail launch' })
})

it('makes whoever has the address of a company a customer, once its quote is accepted', async () => {
  const { client } = team.people.owner
  const [id, company_id] = [crypto.randomUUID(), crypto.randomUUID()]
  const common = { workspace_id: team.workspaceId, email: `${id}@customer.example` }
  const writer = { id, workspace_id: team.workspaceId, first_name: 'Ken', email: common.email.toUpperCase() }
  await client.from('hub_contacts').insert(writer).throwOnError()
  await client
    .from('hub_companies')
    .insert({ ...common, id: company_id, name: 'Café Kamo' })
    .throwOnError()
  const items = [{ description: 'Tea', quantity: 40, unit_price: 12 }]
  await client
    .from('quotes')
    .insert({ id, company_id, items, workspace_id: team.workspaceId, currency: 'EUR' })
    .throwOnError()
  await client.from('quotes').update({ status: 'accepted' }).eq('id', id).throwOnError()
  const { data } = await client.from('hub_contacts').select('lead_status').ilike('email', common.email).throwOnError()
  expect(data).toEqual([{ lead_status: 'customer' }])
})
