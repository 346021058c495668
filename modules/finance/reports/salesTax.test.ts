import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'
import { summariseSalesTax } from './salesTax'

it('adds up the tax of a quarter by its rates', () => {
  const [from, to] = ['2026-04-01', '2026-06-30']
  const sales = [
    { date: '2026-04-01', net: 100.1, taxAmount: 10.01, rate: 10 },
    { date: '2026-06-30', net: 200.2, taxAmount: 20.02, rate: 10 },
    { date: '2026-05-02', net: 50 },
    { date: '2026-07-01', net: 1000, taxAmount: 100, rate: 10 },
    { date: '', net: 1000, taxAmount: 100, rate: 10 },
  ]
  const purchases = [{ date: '2026-04-03', net: 30, taxAmount: 3, rate: 10 }]
  expect(summariseSalesTax({ from, to, sales, purchases })).toEqual({
    from: '2026-04-01',
    to: '2026-06-30',
    taxCollected: 30.03,
    taxPaid: 3,
    netPayable: 27.03,
    totalSales: 350.3,
    totalPurchases: 30,
    byRate: [
      { rate: 10, taxableSales: 300.3, taxCollected: 30.03, taxablePurchases: 30, taxPaid: 3 },
      { rate: 0, taxableSales: 50, taxCollected: 0, taxablePurchases: 0, taxPaid: 0 },
    ],
  })
})

it('names the tax of each rate, less what was credited', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const day = new Date().toISOString().slice(0, 10)
  const items = [
    { description: 'Chair', quantity: 1, unit_price: 1000 },
    { description: 'Jam', quantity: 10, unit_price: 40, tax_rate: 15 },
  ]
  const paper = { workspace_id, currency: 'NOK', issue_date: day, tax_rate: 25, items }
  const invoice = { ...paper, id: crypto.randomUUID(), status: 'sent' }
  await client.from('invoices').insert(invoice).throwOnError()
  const note = { id: crypto.randomUUID(), workspace_id, invoice_id: invoice.id, subtotal: 342, total: 342 }
  await client.from('credit_notes').insert(note).throwOnError()
  await client.rpc('apply_credit', { p_credit_note_id: note.id, p_invoice_id: invoice.id }).throwOnError()
  const taxed = async (p_kind: string) => {
    const found = client.rpc('get_taxed_documents', { p_workspace_id: workspace_id, p_kind, p_from: day, p_to: day })
    return (await found.order('rate', { ascending: false }).throwOnError()).data
  }
  // A fifth of 1,710 was credited.
  expect(await taxed('sale')).toEqual([
    { currency: 'NOK', rate: 25, net: 800, tax: 200 },
    { currency: 'NOK', rate: 15, net: 320, tax: 48 },
  ])
  expect(await taxed('purchase')).toEqual([])
})

it('shares out a discount and credits to the coin, so that what is credited in parts leaves nothing', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const day = new Date().toISOString().slice(0, 10)
  const line = (unit_price: number, tax_rate: number) => ({ description: 'Box', quantity: 1, unit_price, tax_rate })
  const items = [line(33.35, 25), line(33.35, 15), line(33.3, 12)]
  const invoice = {
    id: crypto.randomUUID(),
    workspace_id,
    currency: 'NOK',
    issue_date: day,
    discount_amount: 0.1,
    items,
  }
  await client
    .from('invoices')
    .insert({ ...invoice, status: 'sent' })
    .throwOnError()
  const taxed = async () => {
    const wish = { p_workspace_id: workspace_id, p_kind: 'sale', p_from: day, p_to: day }
    const found = client.rpc('get_taxed_documents', wish).order('rate', { ascending: false })
    return (await found.throwOnError()).data.map(({ net, tax }) => [net, tax])
  }
  expect(await taxed()).toEqual([
    [33.32, 8.33],
    [33.31, 5],
    [33.27, 3.99],
  ])
  for (const total of [0.02, 58.6, 58.6]) {
    const note = { id: crypto.randomUUID(), workspace_id, invoice_id: invoice.id, subtotal: total, total }
    // oxlint-disable-next-line no-await-in-loop -- one credit after the other
    await client.from('credit_notes').insert(note).throwOnError()
    // oxlint-disable-next-line no-await-in-loop
    await client.rpc('apply_credit', { p_credit_note_id: note.id, p_invoice_id: invoice.id }).throwOnError()
  }
  expect(await taxed()).toEqual([
    [0, 0],
    [0, 0],
    [0, 0],
  ])
})
