import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { openPapersQuery } from './statementsData'

it('lists what was open at the end of a month that is over, also what was settled since', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  await backendClient.auth.signInWithPassword(people.owner)
  const paper = { workspace_id, currency: 'USD', tax_rate: 25, items: [{ quantity: 1, unit_price: 100 }] }
  const newInvoice = async (issue_date: string, paidOn?: string) => {
    const dates = { issue_date, due_date: issue_date }
    const made = backendClient.from('invoices').insert({ ...paper, ...dates, status: 'sent' })
    const { data } = await made.select('id, invoice_number').single().throwOnError()
    const wish = { p_invoice_id: data.id, p_paid_at: `${paidOn}T12:00:00Z` }
    if (paidOn) await backendClient.rpc('post_invoice_to_gl', wish).throwOnError()
    return data.invoice_number
  }
  const late = await newInvoice('2026-02-10', '2026-03-05')
  const open = await newInvoice('2026-02-11')
  await newInvoice('2026-02-12', '2026-02-20')
  await newInvoice('2026-03-01')

  const dates = { issue_date: '2026-02-01', due_date: '2026-02-15' }
  const bill = await backendClient
    .from('bills')
    .insert({ ...paper, ...dates })
    .select('id')
    .single()
    .throwOnError()
  await backendClient.rpc('approve_bill', { p_bill_id: bill.data.id }).throwOnError()
  for (const [p_amount, p_paid_on] of [[25, '2026-02-20'] as const, [100, '2026-03-02'] as const]) {
    await backendClient.rpc('post_bill_to_gl', { p_bill_id: bill.data.id, p_amount, p_paid_on }).throwOnError()
  }

  const read = async (side: 'receivables' | 'payables', day: string) => {
    const papers = await new QueryClient().fetchQuery(openPapersQuery(workspace_id, side, day, null))
    return papers.map(({ number, outstanding }) => [number, outstanding])
  }
  expect(await read('receivables', '2026-02-28')).toEqual([
    [late, 125],
    [open, 125],
  ])
  // Voided since, it was open that day all the same.
  await backendClient.from('invoices').update({ status: 'voided' }).eq('invoice_number', open!).throwOnError()
  expect(await read('receivables', '2026-02-28')).toHaveLength(2)
  expect(await read('payables', '2026-02-28')).toEqual([[expect.any(String), 100]])
  expect(await read('payables', '2026-03-31')).toEqual([])
})
