import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'
import { salesTaxOf, summariseSalesTax } from '~/packages/core/reports/salesTax'
import { translations } from '~/packages/core/translations'
import { salesTaxTable } from '~/packages/core/reports/salesTaxTable'
import { sheetRows } from '~/packages/core/reports/sheet'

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
  expect(summariseSalesTax({ currency: 'EUR', from, to, sales, purchases })).toEqual({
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

it('names the currency in a file where there are amounts, not over the rates', () => {
  const sums = { sales: [{ currency: 'JPY', rate: 10, net: 1000, tax: 100 }], purchases: [], settled: [] }
  const tax = salesTaxOf('JPY', { from: '2026-04-01', to: '2026-06-30' }, sums)
  const [head, line] = sheetRows([salesTaxTable({ t: translations.t, tag: 'en', day: String }, tax)])
  expect(head?.slice(0, 3)).toEqual(['Rate', 'Sales without tax (JPY)', 'Tax (JPY)'])
  expect(line?.slice(0, 3)).toEqual(['10%', '1000', '100'])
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

it('takes the tax of what is voided later back on that day, and leaves the days before as they were reported', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const line = (unit_price: number) => [{ description: 'Chair', quantity: 1, unit_price }]
  const paper = { workspace_id, currency: 'NOK', issue_date: '2026-02-10', tax_rate: 25, items: line(1000) }
  const [invoice, bill] = [crypto.randomUUID(), crypto.randomUUID()]
  await client
    .from('invoices')
    .insert({ ...paper, id: invoice, status: 'sent' })
    .throwOnError()
  await client
    .from('credit_notes')
    .insert({ ...paper, invoice_id: invoice, items: line(100) })
    .throwOnError()
  await client
    .from('bills')
    .insert({ ...paper, id: bill })
    .throwOnError()
  await client.rpc('approve_bill', { p_bill_id: bill }).throwOnError()
  const taxed = async (p_from: string, p_to: string) => {
    const wish = { p_workspace_id: workspace_id, p_from, p_to }
    const found = ['sale', 'purchase'].map((p_kind) => client.rpc('get_taxed_documents', { ...wish, p_kind }))
    return (await Promise.all(found)).map(({ data }) => data?.map(({ net, tax }) => [net, tax]))
  }
  const reported = [[[900, 225]], [[1000, 250]]]
  expect(await taxed('2026-02-01', '2026-02-28')).toEqual(reported)
  await client.from('invoices').update({ status: 'voided' }).eq('id', invoice).throwOnError()
  await client.rpc('void_bill', { p_bill_id: bill }).throwOnError()
  expect(await taxed('2026-02-01', '2026-02-28')).toEqual(reported)
  expect(await taxed('2026-03-01', '2999-12-31')).toEqual([[[-900, -225]], [[-1000, -250]]])
  expect(await taxed('2026-01-01', '2999-12-31')).toEqual([[], []])
})

it('counts what is corrected later on that day, and leaves the days before as they were reported', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const items = (unit_price: number) => [{ description: 'Chair', quantity: 1, unit_price }]
  const id = crypto.randomUUID()
  const paper = { id, workspace_id, currency: 'NOK', issue_date: '2026-02-10', tax_rate: 25, items: items(1000) }
  await client.from('invoices').insert(paper).throwOnError()
  await client.rpc('approve_invoice', { p_invoice_id: id }).throwOnError()
  await client
    .from('invoices')
    .update({ items: items(800) })
    .eq('id', id)
    .throwOnError()
  const taxed = async (p_from: string, p_to: string) => {
    const wish = { p_workspace_id: workspace_id, p_kind: 'sale', p_from, p_to }
    return (await client.rpc('get_taxed_documents', wish).throwOnError()).data.map(({ net, tax }) => [net, tax])
  }
  expect(await taxed('2026-02-01', '2026-02-28')).toEqual([[1000, 250]])
  expect(await taxed('2026-03-01', '2999-12-31')).toEqual([[-200, -50]])
  expect(await taxed('2026-01-01', '2999-12-31')).toEqual([[800, 200]])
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

it('counts the tax of entries without an invoice or a bill, and tells what only settled it', async () => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const company = { workspace_id: p_workspace_id, entity_name: 'Vik', currency: 'NOK' }
  await client.from('equity_entities').insert(company).throwOnError()
  await client.rpc('ensure_default_chart_of_accounts', { p_workspace_id, p_region: 'NO' }).throwOnError()
  const { data: accounts } = await client.from('chart_of_accounts').select('id, code').throwOnError()
  const linesOf = (amounts: Record<string, number>) =>
    Object.entries(amounts).map(([code, amount]) => ({
      account_id: accounts.find((one) => one.code === code)!.id,
      debit_amount: Math.max(amount, 0),
      credit_amount: Math.max(-amount, 0),
    }))
  const wish = { p_workspace_id, p_description: 'By hand' }
  const post = async (amounts: Record<string, number>, p_entry_date = '2026-05-14') =>
    (await client.rpc('post_journal_entry', { ...wish, p_entry_date, p_lines: linesOf(amounts) }).throwOnError()).data
  const read = async (p_kind: string, p_to = '2026-05-31') => {
    const asked = { p_workspace_id, p_kind, p_from: '2026-05-01', p_to }
    const { data } = await client.rpc('get_taxed_documents', asked).order('rate').throwOnError()
    return data.map(({ rate, net, tax }) => [rate, net, tax])
  }

  await post({ 1920: 115, 3000: -100, 2700: -15 })
  const typo = await post({ 1920: 1150, 3000: -1000, 2700: -150 })
  await client.rpc('reverse_journal_entry', { p_entry_id: typo, p_reversal_date: '2026-06-01' }).throwOnError()
  // Of several rates nobody knows which.
  await post({ 1920: 325, 3000: -300, 2700: -25 })
  await post({ 1200: 1000, 2710: 250, 1920: -1250 })
  // Bought abroad: the tax is owed, and paid.
  await post({ 6700: 400, 2710: 48, 2700: -48, 1920: -400 })
  await post({ 2700: 322.5, 2710: -100, 8150: 10, 1920: -232.5 })
  await post({ 1920: 50, 3000: -50 })
  const opening = { ...wish, p_entity_id: null as unknown as string, p_date: '2026-05-01' }
  await client.rpc('post_opening_balances', { ...opening, p_lines: linesOf({ 1920: 900, 2700: -900 }) }).throwOnError()

  expect(await read('sale')).toEqual([
    [12, 0, 48],
    [15, 1100, 165],
    [null, 300, 25],
  ])
  expect(await read('sale', '2026-06-30')).toContainEqual([15, 100, 15])
  expect(await read('purchase')).toEqual([
    [12, 400, 48],
    [25, 1000, 250],
  ])
  expect(await read('settled')).toEqual([[null, 0, 222.5]])
})
