import { beforeAll, expect, it, vi } from 'vitest'
import { callFunction, newTeam, newVisitor, runJobs } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner', 'viewer')
const { client } = people.owner
const pay = (url: string) => fetch(url, { method: 'POST' })
const shown = async (url: string) => (await fetch(url)).text()

const connect = (restricted_api_key: string) =>
  callFunction(client, 'omnar-sdk-connections', {
    scope: 'secrets',
    action: 'save',
    tenant_id: workspaceId,
    integration_type: 'stripe',
    credentials: { restricted_api_key },
  })

async function newInvoice(quantity: number, unit_price: number, currency = 'USD') {
  const items = [{ description: 'Plates', quantity, unit_price }]
  const invoice = { workspace_id: workspaceId, currency, items, tax_rate: 25, status: 'draft' }
  return (await client.from('invoices').insert(invoice).select('id, total').single().throwOnError()).data
}
const stateOf = async (id: string) =>
  (await client.from('invoices').select('status, amount_paid, amount_due').eq('id', id).single().throwOnError()).data
const entriesOf = async (id: string) =>
  (await client.from('journal_entries').select('total_debit, entry_date').eq('source_id', id).throwOnError()).data
/** Fourteen hours ahead of UTC. */
const zone = 'Pacific/Kiritimati'
const dayThere = () => new Intl.DateTimeFormat('en-CA', { timeZone: zone }).format()

beforeAll(async () => {
  const settings = { p_workspace_id: workspaceId, p_patch: { timezone: zone } }
  await client.rpc('patch_workspace_settings', settings).throwOnError()
  const link = { workspaceId, name: 'Course', amount: 10, currency: 'EUR' }
  expect(await callFunction(client, 'stripe-create-payment-link', link)).toEqual({ refused: 409 })
  await connect('rk_test_kilnkilnkiln4f2a')
})

it.each([
  ['EUR', 120.5, 12050],
  ['JPY', 5000, 5000],
  ['KWD', 1.234, 1230],
])('asks for exactly what a payment link says: %s %d', async (currency, amount, counted) => {
  const link = { workspaceId, id: crypto.randomUUID(), name: 'Course', amount, currency }
  const made = await callFunction(client, 'stripe-create-payment-link', link)
  expect(await callFunction(client, 'stripe-create-payment-link', link)).toEqual({ ...made, isNew: false })
  expect(await shown(made.url)).toContain(`${counted} ${currency.toLowerCase()}`)
  // Typed anew after an answer that got lost: the first one must not go on taking money unseen.
  expect(await callFunction(client, 'stripe-create-payment-link', { ...link, amount: 90 })).toEqual({ refused: 409 })
  const { data } = await client.from('payment_links').select('amount').eq('id', link.id).throwOnError()
  expect(data).toEqual([{ amount: currency === 'KWD' ? 1.23 : amount }])
  const off = { id: link.id, isActive: false }
  expect(await callFunction(people.viewer.client, 'stripe-switch-payment-link', off)).toEqual({ refused: 403 })
  expect(await callFunction(client, 'stripe-switch-payment-link', off)).toEqual({ isActive: false })
  expect(await shown(made.url)).toContain('no longer active')
})

it('keeps no link that was refused, and lets the amount be corrected', async () => {
  const link = { workspaceId, id: crypto.randomUUID(), name: 'Sticker', amount: 0.2, currency: 'EUR' }
  expect(await callFunction(client, 'stripe-create-payment-link', link)).toEqual({ refused: 422 })
  expect(await callFunction(client, 'stripe-create-payment-link', { ...link, amount: 2 })).toMatchObject({
    isNew: true,
  })
})

it('books a payment once, however often it is told', async () => {
  const { id, total } = await newInvoice(3, 33.33)
  const day = dayThere()
  const ask = () => callFunction(client, 'stripe-create-invoice', { workspaceId, invoiceId: id })
  const [first, second] = await Promise.all([ask(), ask()])
  expect(second).toEqual(first)
  expect(await shown(first.url)).toContain(`${Math.round(total! * 100)} usd`)
  await client.rpc('approve_invoice', { p_invoice_id: id }).throwOnError()
  await pay(first.url)
  // The call is on its way.
  await vi.waitFor(async () => {
    await runJobs('take-stripe-payment')
    expect(await stateOf(id)).toMatchObject({ status: 'paid', amount_paid: total })
  }, 10_000)
  await runJobs('ask-for-payments', new Date(Date.now() + 3_600_000))
  expect(await stateOf(id)).toMatchObject({ amount_paid: total, amount_due: 0 })
  const entries = await entriesOf(id)
  expect(entries).toEqual([{ total_debit: total, entry_date: expect.any(String) }])
  expect([day, dayThere()]).toContain(entries[0]?.entry_date)
  // The bank gets it with the money of others, and less a fee.
  const came = client
    .from('journal_entry_lines')
    .select('account:chart_of_accounts(role), entry:journal_entries!inner(id)')
  expect((await came.eq('entry.source_id', id).gt('debit_amount', 0).throwOnError()).data).toMatchObject([
    { account: { role: 'till_money' } },
  ])
})

it('settles an invoice in coins that Stripe does not count', async () => {
  const { id, total } = await newInvoice(1, 1.019, 'KWD')
  expect(total).toBe(1.274)
  const { url } = await callFunction(client, 'stripe-create-invoice', { workspaceId, invoiceId: id })
  expect(await shown(url)).toContain('1270 kwd')
  await pay(url)
  await vi.waitFor(async () => {
    await runJobs('take-stripe-payment')
    expect(await stateOf(id)).toEqual({ status: 'paid', amount_paid: 1.27, amount_due: 0 })
  }, 10_000)
})

it('asks for the rest of an invoice that grew after it was opened, and books both parts', async () => {
  const { id } = await newInvoice(1, 100)
  // Of an account that was connected before.
  await client.from('invoices').update({ stripe_invoice_id: 'in_elsewhere' }).eq('id', id).throwOnError()
  const ask = () => callFunction(client, 'stripe-create-invoice', { workspaceId, invoiceId: id })
  const first = await ask()
  await pay(first.url)
  const items = [{ description: 'Plates', quantity: 1, unit_price: 140 }]
  await client.from('invoices').update({ items }).eq('id', id).throwOnError()
  const second = await ask()
  expect(await shown(second.url)).toContain('5000 usd')
  expect(await stateOf(id)).toEqual({ status: 'partial', amount_paid: 125, amount_due: 50 })
  await pay(second.url)
  await runJobs('ask-for-payments', new Date(Date.now() + 7_200_000))
  expect(await stateOf(id)).toEqual({ status: 'paid', amount_paid: 175, amount_due: 0 })
  expect((await entriesOf(id)).map((entry) => entry.total_debit).toSorted()).toEqual([125, 50])
})

it('tells of a card that paid what was marked as paid meanwhile, and counts that money once', async () => {
  const { id, total } = await newInvoice(1, 80)
  const { url } = await callFunction(client, 'stripe-create-invoice', { workspaceId, invoiceId: id })
  await pay(url)
  await client.rpc('post_invoice_to_gl', { p_invoice_id: id }).throwOnError()
  await runJobs('end-stripe-invoice')
  await runJobs('take-stripe-payment')
  expect(await stateOf(id)).toEqual({ status: 'paid', amount_paid: total, amount_due: 0 })
  const { data } = await client.from('notifications').select('title').eq('type', 'invoice').throwOnError()
  expect(data).toHaveLength(1)
})

it('takes no card for what was paid in another way, and believes nobody who does not sign', async () => {
  const { id } = await newInvoice(1, 100)
  const { url, stripeInvoiceId } = await callFunction(client, 'stripe-create-invoice', { workspaceId, invoiceId: id })
  const object = {
    id: stripeInvoiceId,
    status: 'paid',
    currency: 'usd',
    total: 12500,
    amount_paid: 12500,
    hosted_invoice_url: url,
  }
  const forged = await fetch(`${process.env.TEST_BACKEND}/functions/v1/service-call/stripe/${workspaceId}`, {
    method: 'POST',
    headers: { 'stripe-signature': `t=${Math.floor(Date.now() / 1000)},v1=${'0'.repeat(64)}` },
    body: JSON.stringify({ id: 'evt_forged', type: 'invoice.paid', data: { object } }),
  })
  expect(forged.status).toBe(401)
  expect(await stateOf(id)).toMatchObject({ status: 'draft' })
  expect(await callFunction(newVisitor(), 'stripe-create-invoice', { workspaceId, invoiceId: id })).toEqual({
    refused: 403,
  })
  await client.rpc('post_invoice_to_gl', { p_invoice_id: id }).throwOnError()
  await runJobs('end-stripe-invoice')
  expect((await fetch(url)).status).toBe(404)
})
