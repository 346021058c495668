import { beforeAll, expect, it } from 'vitest'
import { insertInvoice } from '~/modules/finance/invoices/invoicesData'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { creditableLines, creditOfLines, creditOfSum, creditSums } from './creditLines'
import { applyCredit, insertCredit, refundCredit } from './creditsData'

const { workspaceId: p_workspace_id, people } = await newTeam('owner')
const backend = backendItself()
const company_id = crypto.randomUUID()
const today = new Date().toISOString().slice(0, 10)

beforeAll(async () => {
  const customer = { id: company_id, workspace_id: p_workspace_id, name: 'Elbe Books' }
  await backend.from('hub_companies').insert(customer).throwOnError()
  const seller = { workspace_id: p_workspace_id, entity_name: 'Alster Regale', currency: 'EUR' }
  await backend.from('equity_entities').insert(seller).throwOnError()
  await backendClient.auth.signInWithPassword(people.owner)
})

/** A shelf with 19 % tax and three books with 7 %: 270.07 in all. */
async function bill() {
  const id = crypto.randomUUID()
  const items = [
    { description: 'Shelf', quantity: 1, unit_price: 200 },
    { description: 'Book', quantity: 3, unit_price: 9.99, tax_rate: 7 },
  ]
  await insertInvoice(p_workspace_id, id, { company_id, currency: 'EUR', tax_rate: 19, items, issue_date: today })
  await backend.from('invoices').update({ status: 'sent' }).eq('id', id).throwOnError()
  return (await backend.from('invoices').select().eq('id', id).single().throwOnError()).data
}

async function credit(invoice: Awaited<ReturnType<typeof bill>>, quantities: Record<number, number>) {
  const { data: earlier } = await backend.from('credit_notes').select().eq('invoice_id', invoice.id).throwOnError()
  const paper = creditOfLines(invoice, creditableLines(invoice.items, earlier), quantities)
  const wish = { id: crypto.randomUUID(), invoiceId: invoice.id, paper, reason: '', notes: '' }
  const note = await insertCredit(p_workspace_id, wish)
  expect(note.total).toBe(creditSums(paper, invoice, earlier).total)
  return note
}

const taxes = async () => {
  const wish = { p_workspace_id, p_kind: 'sale', p_from: today, p_to: today }
  const { data } = await backendClient.rpc('get_taxed_documents', wish).order('rate').throwOnError()
  return Object.fromEntries(data.map(({ rate, net, tax }) => [rate, [net, tax]]))
}
const inBooks = async () => {
  const { data } = await backendClient.rpc('get_trial_balance', { p_workspace_id, p_as_of_date: today }).throwOnError()
  return Object.fromEntries(data.map(({ name, debit, credit: given }) => [name, Number((debit - given).toFixed(2))]))
}

it('takes a returned book off the tax and the books by its own rate, and pays it back once', async () => {
  const invoice = await bill()
  await backendClient.rpc('pay_invoice', { p_invoice_id: invoice.id }).throwOnError()
  expect(await taxes()).toEqual({ 7: [29.97, 2.1], 19: [200, 38] })
  const note = await credit(invoice, { 1: 1 })
  expect(note.total).toBe(10.69)
  expect(await taxes()).toEqual({ 7: [19.98, 1.4], 19: [200, 38] })

  const account = { id: crypto.randomUUID(), workspace_id: p_workspace_id, account_name: 'Main', currency: 'EUR' }
  await backendClient.from('bank_accounts').insert(account).throwOnError()
  const lines = [{ date: today, amount: -10.69, description: `Elbe Books ${note.credit_number}` }]
  const file = { p_account_id: account.id, p_import_id: crypto.randomUUID(), p_source_kind: 'csv', p_lines: lines }
  await backendClient.rpc('import_bank_transactions', file).throwOnError()
  const { data: came } = await backendClient.from('bank_transactions').select('id').single().throwOnError()
  const proposed = async () =>
    (await backendClient.rpc('propose_open_documents', { p_transaction_ids: [came.id] }).throwOnError()).data
  expect(await proposed()).toMatchObject([{ kind: 'credit', document_id: note.id, is_named: true }])
  const p_parts = [{ id: crypto.randomUUID(), document_id: note.id, amount: 10.69 }]
  await backendClient.rpc('pay_from_bank', { p_transaction_id: came.id, p_parts }).throwOnError()
  expect(await inBooks()).toMatchObject({ Sales: -219.98, 'Tax collected': -39.4 })
  await expect(
    applyCredit({ id: crypto.randomUUID(), creditId: note.id, invoiceId: (await bill()).id }),
  ).rejects.toMatchObject({ hint: 'no_credit' })
})

it('notes what was paid back once, and no more than is left', async () => {
  const note = await credit(await bill(), { 1: 2 })
  const before = await inBooks()
  const refund = { creditId: note.id, amount: 20, paymentId: crypto.randomUUID(), paidOn: today }
  await refundCredit(refund)
  await refundCredit(refund)
  await expect(refundCredit({ ...refund, paymentId: crypto.randomUUID() })).rejects.toMatchObject({ hint: 'no_credit' })
  const { data } = await backend.from('credit_notes').select('remaining_credit').eq('id', note.id).single()
  expect(data?.remaining_credit).toBeCloseTo(note.total - 20)
  const moved = Object.entries(await inBooks()).map(([name, sum]) => sum - (before[name] ?? 0))
  expect(Math.min(...moved)).toBeCloseTo(-20)
})

it('settles an invoice by what was paid and what came back, in either order', async () => {
  const before = await inBooks()
  const pay = (id: string, amount?: number) =>
    backendClient.rpc('pay_invoice', { p_invoice_id: id, ...(amount && { p_amount: amount }) }).throwOnError()
  const [one, other] = [await bill(), await bill()]
  const apply = async (invoice: typeof one) =>
    applyCredit({ id: crypto.randomUUID(), creditId: (await credit(invoice, { 1: 1 })).id, invoiceId: invoice.id })
  await apply(one)
  await pay(one.id)
  await pay(other.id, 259.38)
  await apply(other)
  const after = await inBooks()
  const grown = (name: string) => Number((after[name]! - before[name]!).toFixed(2))
  expect([grown('Sales'), grown('Tax collected')]).toEqual([-2 * 219.98, -2 * 39.4])
})

it('credits the last of an invoice to the cent, and no more of a line than was sold', async () => {
  const invoice = await bill()
  const books = [await credit(invoice, { 1: 1 }), await credit(invoice, { 1: 1 })]
  const { data: earlier } = await backend.from('credit_notes').select().eq('invoice_id', invoice.id).throwOnError()
  expect(creditableLines(invoice.items, earlier).map(({ most }) => most)).toEqual([1, 1])
  const rest = await credit(invoice, { 0: 1, 1: 1 })
  expect([...books, rest].map(({ total }) => total)).toEqual([10.69, 10.69, 248.69])
  const more = { id: crypto.randomUUID(), invoiceId: invoice.id, reason: '', notes: '' }
  const paper = creditOfSum(0.01, 19, 'More', 'EUR')
  await expect(insertCredit(p_workspace_id, { ...more, paper })).rejects.toMatchObject({ hint: 'too_much' })
})

it('takes back what was paid back of an invoice, once that is voided', async () => {
  const before = await inBooks()
  const invoice = await bill()
  await backendClient.rpc('pay_invoice', { p_invoice_id: invoice.id }).throwOnError()
  const note = await credit(invoice, { 1: 1 })
  const { data: account } = await backendClient.from('bank_accounts').select('id').single().throwOnError()
  const lines = [{ date: today, amount: -10.69, description: `Back by ${note.credit_number}` }]
  const file = { p_account_id: account.id, p_import_id: crypto.randomUUID(), p_source_kind: 'csv', p_lines: lines }
  await backendClient.rpc('import_bank_transactions', file).throwOnError()
  const came = backendClient.from('bank_transactions').select('id').eq('import_id', file.p_import_id)
  const p_transaction_id = (await came.single().throwOnError()).data.id
  const p_parts = [{ id: crypto.randomUUID(), document_id: note.id, amount: 10.69 }]
  await backendClient.rpc('pay_from_bank', { p_transaction_id, p_parts }).throwOnError()
  await backendClient.rpc('void_invoice', { p_invoice_id: invoice.id }).throwOnError()
  const after = await inBooks()
  expect([after.Sales, after['Tax collected']]).toEqual([before.Sales, before['Tax collected']])
})
