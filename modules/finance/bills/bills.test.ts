import { beforeAll, expect, it } from 'vitest'
import { addDays } from '~/packages/core/time/days'
import { backendItself, newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'admin')
const { workspaceId: elsewhere, people: others } = await newTeam('owner')
const { client } = people.owner
const company_id = crypto.randomUUID()

beforeAll(async () => {
  await client.from('hub_companies').insert({ id: company_id, workspace_id, name: 'Leire & Co' }).throwOnError()
})

const line = (unit_price: number, quantity = 1) => ({ description: 'Clay', quantity, unit_price })

async function newBill(fields: object = {}, isApproved = true) {
  const id = crypto.randomUUID()
  const row = {
    id,
    workspace_id,
    company_id,
    currency: 'USD',
    items: [line(1000)],
    issue_date: '2026-01-05',
    ...fields,
  }
  await client.from('bills').insert(row).throwOnError()
  if (isApproved) await client.rpc('approve_bill', { p_bill_id: id }).throwOnError()
  return id
}

const readBill = async (id: string) => (await client.from('bills').select().eq('id', id).single().throwOnError()).data
const pay = (p_bill_id: string, p_amount: number, p_payment_id = crypto.randomUUID()) =>
  client.rpc('post_bill_to_gl', { p_bill_id, p_amount, p_payment_id })

it('numbers bills, makes their company a supplier, and keeps dates in order', async () => {
  const bill = await readBill(await newBill({ tax_rate: 25 }, false))
  expect(bill).toMatchObject({ bill_number: 'BILL-00001', total: 1250, amount_due: 1250, status: 'draft' })
  expect(bill.supplier_id).toBeTruthy()
  await expect(newBill({ due_date: '2026-01-04' })).rejects.toMatchObject({ code: '23514' })
  await expect(newBill({ bill_number: ' BILL-00001 ' })).rejects.toMatchObject({ code: '23505' })
})

it('adds up all that was spent with a supplier, in each currency by itself', async () => {
  const customer = { id: crypto.randomUUID(), workspace_id, name: 'Kaolin Works' }
  await client.from('hub_companies').insert(customer).throwOnError()
  const of = { company_id: customer.id }
  const first = await newBill({ ...of, items: [line(200)] })
  await newBill({ ...of, items: [line(50)] })
  await newBill({ ...of, items: [line(900)], currency: 'SEK' })
  await newBill({ ...of, items: [line(500)] }, false)
  const voided = await newBill({ ...of, items: [line(70)] })
  await client.rpc('void_bill', { p_bill_id: voided }).throwOnError()
  const asked = { p_supplier_id: (await readBill(first)).supplier_id! }
  const { data } = await client.rpc('get_supplier_spend', asked).throwOnError()
  expect(data).toEqual([
    { currency: 'SEK', total: 900 },
    { currency: 'USD', total: 250 },
  ])
  const { client: stranger } = others.owner
  expect((await stranger.rpc('get_supplier_spend', asked).throwOnError()).data).toEqual([])
})

it('keeps the approval of a bill until its amounts change', async () => {
  const id = await newBill()
  const { bill_number } = await readBill(id)
  await client
    .from('bills')
    .update({ bill_number: null, notes: 'Call them', items: [line(1000)] })
    .eq('id', id)
    .throwOnError()
  expect(await readBill(id)).toMatchObject({ bill_number, status: 'approved', approved_by: people.owner.userId })
  await client
    .from('bills')
    .update({ items: [line(1001)] })
    .eq('id', id)
    .throwOnError()
  expect(await readBill(id)).toMatchObject({ status: 'draft', approved_by: null, amount_due: 1001 })
  const bare = await newBill({ items: [], total: 10 })
  await client.from('bills').update({ total: 9000 }).eq('id', bare).throwOnError()
  expect(await readBill(bare)).toMatchObject({ status: 'draft', amount_due: 9000 })
})

it('closes a bill to the cent, with one entry for each payment, also after a lost answer', async () => {
  const id = await newBill({ items: [line(0.8)] })
  const first = crypto.randomUUID()
  await pay(id, 0.1, first).throwOnError()
  await pay(id, 0.1, first).throwOnError()
  expect(await readBill(id)).toMatchObject({ status: 'awaiting_payment', amount_due: 0.7, amount_paid: 0.1 })
  const { data } = await pay(id, 0.7).throwOnError()
  expect(data).toMatchObject({ amount_paid: 0.8, total: 0.8, is_posted: true })
  expect(await readBill(id)).toMatchObject({ status: 'paid', amount_due: 0, paid_at: expect.any(String) })
  const entries = () => client.from('journal_entries').select('total_debit, is_reversed').eq('source_id', id)
  expect((await entries().order('total_debit').throwOnError()).data).toEqual([
    { total_debit: 0.1, is_reversed: false },
    { total_debit: 0.7, is_reversed: false },
  ])
  await client.rpc('void_bill', { p_bill_id: id }).throwOnError()
  expect((await entries().throwOnError()).data.every((entry) => entry.is_reversed)).toBe(true)
})

it('books each line on its own account, and begins the next bill of a supplier with the last one', async () => {
  const { data: accounts } = await client
    .from('chart_of_accounts')
    .select('id, name')
    .in('name', ['Rent', 'Software'])
    .order('name')
    .throwOnError()
  const [rent, software] = accounts.map(({ id }) => id)
  const company = { id: crypto.randomUUID(), workspace_id, name: 'Two Accounts' }
  await client.from('hub_companies').insert(company).throwOnError()
  const items = [
    { ...line(100), account_id: rent },
    { ...line(33.33), account_id: software },
  ]
  const id = await newBill({ company_id: company.id, tax_rate: 25, items })
  await pay(id, (await readBill(id)).total).throwOnError()
  const lines = client
    .from('journal_entry_lines')
    .select('debit_amount, account_id, entry:journal_entries!inner(source_id)')
  const { data: booked } = await lines.eq('entry.source_id', id).gt('debit_amount', 0).throwOnError()
  expect(Object.fromEntries(booked.map((one) => [one.account_id, one.debit_amount]))).toMatchObject({
    [rent!]: 100,
    [software!]: 33.33,
  })
  const next = await newBill({ company_id: company.id }, false)
  expect((await readBill(next)).items).toMatchObject([{ account_id: rent }])
})

it('records one payment of two colleagues who saw the same amount', async () => {
  const id = await newBill()
  const half = { p_bill_id: id, p_amount: 500, p_owed: 1000 }
  const tries = await Promise.all([1, 2].map(() => client.rpc('post_bill_to_gl', half)))
  expect(tries.map(({ error }) => error?.hint).toSorted()).toEqual(['changed', undefined])
  expect(await readBill(id)).toMatchObject({ amount_paid: 500 })
})

it('owes again what was taken back in the books', async () => {
  const id = await newBill()
  for (const part of [400, 600]) await pay(id, part).throwOnError()
  const posted = client.from('journal_entries').select('id').eq('source_id', id).eq('total_debit', 600)
  const reversal = { p_entry_id: (await posted.single().throwOnError()).data.id, p_reversal_date: '2026-02-01' }
  await client.rpc('reverse_journal_entry', reversal).throwOnError()
  expect(await readBill(id)).toMatchObject({ status: 'awaiting_payment', amount_paid: 400, amount_due: 600 })
  await pay(id, 600).throwOnError()
  expect(await readBill(id)).toMatchObject({ status: 'paid', amount_paid: 1000 })
})

it('records payments that the books refuse, and posts them with the rate that was missing', async () => {
  const id = await newBill({ currency: 'NOK' })
  const payment = crypto.randomUUID()
  const refused = await pay(id, 1000, payment).throwOnError()
  expect(refused.data).toMatchObject({ is_posted: false, problem: expect.stringContaining('no_rate NOK') })
  expect(await readBill(id)).toMatchObject({ status: 'paid' })
  const notPosted = async () => {
    const wish = {
      p_workspace_id: workspace_id,
      p_today: '2026-01-05',
      p_criteria: JSON.stringify({ ledger: ['missing'] }),
    }
    return (await client.rpc('filter_bills', wish, { get: true }).select('id').throwOnError()).data
  }
  expect(await notPosted()).toEqual([{ id }])
  const effective_date = new Date().toISOString().slice(0, 10)
  const rate = { workspace_id, base_currency: 'USD', target_currency: 'NOK', rate: 10, effective_date }
  const items = [{ description: 'Plates', quantity: 1, unit_price: 500 }]
  const invoice = { id: crypto.randomUUID(), workspace_id, currency: 'NOK', items }
  await client.from('invoices').insert(invoice).throwOnError()
  await client.rpc('approve_invoice', { p_invoice_id: invoice.id }).throwOnError()
  await client.rpc('pay_invoice', { p_invoice_id: invoice.id }).throwOnError()
  const { data: paid } = await client.from('bill_payments').select('paid_on').eq('id', payment).single().throwOnError()
  await client
    .from('currency_exchange_rates')
    .insert({ ...rate, effective_date: paid.paid_on })
    .throwOnError()
  await runJobs('post-waiting-payments')
  const entries = client.from('journal_entries').select('total_debit').in('source_id', [id, invoice.id])
  expect((await entries.order('total_debit').throwOnError()).data).toEqual([{ total_debit: 50 }, { total_debit: 100 }])
  expect((await pay(id, 1000, payment).throwOnError()).data).toMatchObject({ is_posted: true, amount_paid: 1000 })
  expect(await notPosted()).toEqual([])
})

it('makes one run for each currency, each bill in one open run, and pays all or none', async () => {
  const bills = [await newBill(), await newBill({ items: [line(250.5)] }), await newBill({ currency: 'EUR' })]
  const wish = {
    p_workspace_id: workspace_id,
    p_bill_ids: bills,
    p_run_date: '2026-02-06',
    p_request_id: crypto.randomUUID(),
  }
  await client.rpc('create_payment_run', wish).throwOnError()
  const { data: runs } = await client.rpc('create_payment_run', wish).throwOnError()
  expect(runs.map((run) => [run.currency, run.total_amount])).toEqual([
    ['EUR', 1000],
    ['USD', 1250.5],
  ])
  const again = await client.rpc('create_payment_run', { ...wish, p_request_id: crypto.randomUUID() })
  expect(again.error).toMatchObject({ hint: expect.stringContaining('not_payable BILL-') })
  // Paid from its own page: the run goes on without it.
  await pay(bills[0]!, 1000).throwOnError()
  const run = runs[1]!
  await client.rpc('pay_run', { p_run_id: run.id }).throwOnError()
  await client.rpc('pay_run', { p_run_id: run.id }).throwOnError()
  expect(await readBill(bills[1]!)).toMatchObject({ status: 'paid', amount_paid: 250.5 })
  const { data: paid } = await client.from('payment_runs').select('status').eq('id', run.id).single().throwOnError()
  expect(paid.status).toBe('paid')
  // What is taken back in the books is to be paid again, by the same run.
  const entry = client.from('journal_entries').select('id').eq('source_id', bills[1]!).eq('is_reversed', false)
  const taken = { p_entry_id: (await entry.single().throwOnError()).data.id, p_reversal_date: '2026-02-07' }
  await client.rpc('reverse_journal_entry', taken).throwOnError()
  const { data: open } = await client.from('payment_runs').select().eq('id', run.id).single().throwOnError()
  expect(open).toMatchObject({ status: 'draft', paid_amount: 1000 })
  await client.rpc('pay_run', { p_run_id: run.id }).throwOnError()
  expect(await readBill(bills[1]!)).toMatchObject({ status: 'paid', amount_paid: 250.5 })
  await client.from('payment_runs').delete().in('id', [run.id, runs[0]!.id]).throwOnError()
  const { data: left } = await client.from('payment_runs').select('id').throwOnError()
  expect(left).toEqual([{ id: run.id }])
})

it('holds a bill back until colleagues agree to its amount, at every door', async () => {
  const ask = async (entity_id: string) => {
    const question = {
      workspace_id,
      entity_type: 'bill',
      entity_id,
      approval_type: 'bill',
      approver_ids: [boss.userId],
    }
    return (await client.from('workflow_approvals').insert(question).select('id').single().throwOnError()).data.id
  }
  const answer = async (person: typeof boss, action: string, approval_id: string) => {
    const { error } = await person.client.functions.invoke('workflow-approval-action', {
      body: { action, approval_id },
    })
    expect(error).toBeNull()
  }
  const boss = people.admin
  const id = await newBill({}, false)
  const approve = async () => (await client.rpc('approve_bill', { p_bill_id: id })).error?.hint
  const stranger = { workspace_id, entity_type: 'bill', entity_id: id, approval_type: 'bill' }
  expect((await people.editor.client.from('workflow_approvals').insert(stranger)).error).toMatchObject({
    code: '42501',
  })
  const taken = await ask(id)
  expect(await approve()).toBe('held_asked')
  await answer(people.owner, 'cancel', taken)
  const refused = await ask(id)
  await answer(boss, 'reject', refused)
  expect(await approve()).toBe('held_refused')
  // Whoever asked can take the question back after a no, too, and nothing from before it comes back.
  await answer(people.owner, 'cancel', refused)
  await answer(boss, 'reject', await ask(id))
  await answer(people.owner, 'cancel', await ask(id))
  const { data: held } = await client.rpc('get_held_bills', { p_workspace_id: workspace_id }).throwOnError()
  expect(held.filter(({ bill_id }) => bill_id === id)).toEqual([])
  await answer(boss, 'approve', await ask(id))
  expect(await readBill(id)).toMatchObject({ status: 'approved', approved_by: boss.userId })
  await client
    .from('bills')
    .update({ items: [line(1200)] })
    .eq('id', id)
    .throwOnError()
  expect(await approve()).toBe('held_changed')
  await answer(boss, 'approve', await ask(id))
  const other = await newBill()
  const wish = { p_workspace_id: workspace_id, p_bill_ids: [id, other], p_run_date: '2026-02-06' }
  const { data: runs } = await client.rpc('create_payment_run', wish).throwOnError()
  await ask(id)
  expect((await pay(id, 1200)).error).toMatchObject({ hint: 'held_asked' })
  await client.rpc('pay_run', { p_run_id: runs[0]!.id }).throwOnError()
  expect([(await readBill(id)).status, (await readBill(other)).status]).toEqual(['approved', 'paid'])
  // Recorded later, it was paid on the day of the run all the same.
  const { data: paid } = await client.from('bill_payments').select('paid_on').eq('bill_id', other).throwOnError()
  expect(paid).toEqual([{ paid_on: '2026-02-06' }])
})

it('sees that a bill comes every month, and drafts the next ones on their day', async () => {
  const rent = { id: crypto.randomUUID(), workspace_id, name: 'Kiln hall' }
  await client.from('suppliers').insert(rent).throwOnError()
  const months = ['2019-10-31', '2019-11-30', '2019-12-31', '2020-01-31']
  const costs = client
    .from('chart_of_accounts')
    .select('id')
    .eq('workspace_id', workspace_id)
    .eq('account_type', 'expense')
  const accounts = (await costs.order('code').limit(2).throwOnError()).data.map(({ id }) => id)
  const items = [
    { ...line(400), account_id: accounts[0] },
    { ...line(500), tax_rate: 0, account_id: accounts[1] },
  ]
  const made = []
  for (const issue_date of months) {
    // oxlint-disable-next-line no-await-in-loop -- bills come one after the other
    made.push(
      await newBill({
        supplier_id: rent.id,
        company_id: null,
        issue_date,
        due_date: addDays(issue_date, 14),
        items,
        tax_rate: 25,
      }),
    )
    // oxlint-disable-next-line no-await-in-loop
    await runJobs('issue-recurring-bills')
  }
  const last = made.at(-1)!
  expect(await readBill(last)).toMatchObject({ recurring_match_meta: { cadence: 'monthly', mean_total: 1000 } })
  // Asked once for all of them.
  expect(await readBill(made.at(-2)!)).toMatchObject({ recurring_match_meta: null })
  expect((await client.rpc('accept_recurring_bill', { p_bill_id: last }).throwOnError()).data).toBe(true)
  expect((await client.rpc('accept_recurring_bill', { p_bill_id: last }).throwOnError()).data).toBe(false)
  await runJobs('issue-recurring-bills')
  const drafts = client
    .from('bills')
    .select('issue_date, due_date, tax_amount, total, items')
    .eq('supplier_id', rent.id)
    .eq('status', 'draft')
  expect((await drafts.order('issue_date').limit(3).throwOnError()).data).toEqual(
    ['2020-02-29', '2020-03-31', '2020-04-30'].map((issue_date) => ({
      issue_date,
      due_date: addDays(issue_date, 14),
      tax_amount: 100,
      total: 1000,
      items: accounts.map((account_id) => expect.objectContaining({ account_id })),
    })),
  )
  // What was due while it rested is not made up for.
  const change = (fields: { is_active: boolean; next_run_date?: string }) =>
    client.from('recurring_bills').update(fields).eq('supplier_id', rent.id).select('next_run_date').single()
  await change({ is_active: false, next_run_date: '2020-03-31' }).throwOnError()
  const { data: resumed } = await change({ is_active: true }).throwOnError()
  expect(resumed.next_run_date > addDays(new Date().toISOString().slice(0, 10), -2)).toBe(true)
  // Nobody who is gone sends bills.
  const plan = client.from('recurring_bills').select('is_active, supplier_id')
  await client.from('suppliers').delete().eq('id', rent.id).throwOnError()
  expect((await plan.throwOnError()).data).toEqual([{ is_active: false, supplier_id: null }])
})

it('makes one bill of what a plan drafts and the paper for it, whichever comes first', async () => {
  const supplier = { id: crypto.randomUUID(), workspace_id, name: 'Landlord' }
  await client.from('suppliers').insert(supplier).throwOnError()
  const before = (days: number) => addDays(new Date().toISOString().slice(0, 10), -days)
  const { data: costs } = await client
    .from('chart_of_accounts')
    .select('id')
    .eq('workspace_id', workspace_id)
    .eq('name', 'Rent')
    .single()
    .throwOnError()
  const taxes = [{ rate: 25, part: 0.8, account_id: costs.id }]
  const plan = {
    id: crypto.randomUUID(),
    workspace_id,
    supplier_id: supplier.id,
    cadence: 'weekly',
    start_date: before(10),
    next_run_date: before(10),
    template: { amount: 1000, currency: 'USD', taxes },
  }
  await client.from('recurring_bills').insert(plan).throwOnError()
  const bills = async () => {
    const facts = 'bill_number, issue_date, total, status, items, document_path'
    const rows = client.from('bills').select(facts).eq('supplier_id', supplier.id).order('issue_date').order('total')
    return (await rows.throwOnError()).data
  }
  const take = async (issue_date: string, total: number, decision = {}) => {
    const id = crypto.randomUUID()
    const fields = {
      supplier: 'landlord',
      bill_number: `L-${issue_date}-${total}`,
      issue_date,
      currency: 'USD',
      total,
      tax: total / 5,
    }
    const file = { file_path: `${workspace_id}/${id}.pdf`, file_name: 'rent.pdf', content_hash: id }
    await client
      .from('finance_inbox_items')
      .insert({ id, workspace_id, status: 'ready', ...file, fields })
      .throwOnError()
    return (await client.rpc('create_bill_from_inbox', { p_item_id: id, ...decision })).error?.hint
  }
  // The first paper comes before its draft, and a repair beside it.
  expect(await take(before(9), 90)).toBe('planned')
  expect(await take(before(9), 90, { p_is_another: true })).toBeUndefined()
  expect(await take(before(11), 1000)).toBeUndefined()
  await runJobs('issue-recurring-bills')
  expect(await take(before(2), 1050)).toBeUndefined()
  expect(await bills()).toMatchObject([
    { issue_date: before(11), total: 1000 },
    { total: 90 },
    { bill_number: `L-${before(2)}-1050`, total: 1050, status: 'draft', items: [{ account_id: costs.id }] },
  ])
})

it('rates a supplier by the last review, and gives the end of a contract to its owners', async () => {
  const supplier = {
    id: crypto.randomUUID(),
    workspace_id,
    name: 'Glasurverket',
    owner_user_ids: [people.editor.userId],
  }
  await client.from('suppliers').insert(supplier).throwOnError()
  for (const overall_score of [4.5, 6]) {
    // oxlint-disable-next-line no-await-in-loop -- the last one counts
    await client
      .from('vendor_performance_reviews')
      .insert({ workspace_id, supplier_id: supplier.id, overall_score })
      .throwOnError()
  }
  for (const contract_end_date of ['2090-06-30', '2091-06-30']) {
    // oxlint-disable-next-line no-await-in-loop -- the contract is prolonged
    await client.from('suppliers').update({ contract_end_date }).eq('id', supplier.id).throwOnError()
  }
  const { data } = await client.from('suppliers').select('rating').eq('id', supplier.id).single().throwOnError()
  expect(data.rating).toBe(5)
  const tasks = async () => {
    const rows = people.editor.client.from('hub_tasks').select('title, due_date, assigned_to')
    return (await rows.is('deleted_at', null).throwOnError()).data
  }
  await expect.poll(tasks).toEqual([
    {
      title: 'Contract with Glasurverket ends on 30 June 2091',
      due_date: '2091-05-31',
      assigned_to: people.editor.userId,
    },
  ])
  await client.from('suppliers').delete().eq('id', supplier.id).throwOnError()
  expect(await tasks()).toEqual([])
})

it('keeps bills from colleagues without finance and from strangers, and their steps from plain writing', async () => {
  const id = await newBill()
  for (const stranger of [people.editor, others.owner]) {
    // oxlint-disable-next-line no-await-in-loop -- two people, one after the other
    expect((await stranger.client.from('bills').select('id').throwOnError()).data).toEqual([])
    // oxlint-disable-next-line no-await-in-loop
    const { error } = await stranger.client.rpc('post_bill_to_gl', { p_bill_id: id, p_amount: 1 })
    expect(error).toMatchObject({ code: '42501' })
  }
  const run = { p_workspace_id: elsewhere, p_bill_ids: [id] }
  expect((await others.owner.client.rpc('create_payment_run', run)).error).toMatchObject({ code: '23514' })
  const { error } = await client.from('bills').update({ status: 'paid' }).eq('id', id)
  expect(error).toMatchObject({ code: '42501' })
})

it('leaves the paper of a deleted draft to the next bill', async () => {
  const id = crypto.randomUUID()
  const fields = { supplier: 'Clay Works', issue_date: '2026-05-04', currency: 'EUR', total: 120 }
  const item = { id, workspace_id, status: 'ready', file_path: `${workspace_id}/a.pdf`, file_name: 'a.pdf' }
  await client
    .from('finance_inbox_items')
    .insert({ ...item, content_hash: id, fields })
    .throwOnError()
  const make = async () => (await client.rpc('create_bill_from_inbox', { p_item_id: id }).throwOnError()).data
  const first = await make()
  await client.from('bills').delete().eq('id', first).throwOnError()
  const second = await make()
  expect(second).not.toBe(first)
  // The paper of a voided bill can come again.
  const again = { ...item, id: crypto.randomUUID(), content_hash: id, fields }
  const enter = () => client.from('finance_inbox_items').insert(again)
  expect((await enter()).error).toMatchObject({ code: '23505' })
  await client.rpc('void_bill', { p_bill_id: second }).throwOnError()
  await enter().throwOnError()
})

it('keeps a paper as long as a bill or an expense names it', async () => {
  const storage = backendItself().storage.from('transaction-attachments')
  const path = `${workspace_id}/bills/${crypto.randomUUID()}-train.pdf`
  await storage.upload(path, new Blob(['%PDF-1.7 ticket']), { contentType: 'application/pdf' })
  const isThere = async () => {
    await runJobs('remove-files')
    return (await storage.download(path)).error === null
  }
  const [bill, expense] = [await newBill({ document_path: path }), crypto.randomUUID()]
  const cost = {
    id: expense,
    workspace_id,
    expense_date: '2026-01-05',
    amount: 12,
    currency: 'EUR',
    receipt_path: path,
  }
  await client.from('expenses').insert(cost).throwOnError()
  await client.from('expenses').delete().eq('id', expense).throwOnError()
  expect(await isThere()).toBe(true)
  await client.from('bills').update({ document_path: null }).eq('id', bill).throwOnError()
  expect(await isThere()).toBe(false)
})
