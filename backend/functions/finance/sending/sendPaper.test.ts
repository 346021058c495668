import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, sentTo } from '~/tools/testPeople'

it('sends papers from the mailbox of the department, else of the sender, and keeps what its customer has', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const backend = backendItself()
  const newRow = () => ({ id: crypto.randomUUID(), workspace_id })
  const email = `${crypto.randomUUID()}@wood.example`
  const company = { ...newRow(), name: 'Holz' }
  await owner.client.from('hub_companies').insert(company).throwOnError()
  const order = { company_id: company.id, currency: 'EUR', order_date: '2026-06-01' }
  const lines = [{ description: 'Boards', quantity: 2, unit_cost: 25, tax_rate: 0 }]
  const p_id = crypto.randomUUID()
  await owner.client
    .rpc('save_purchase_order', { p_workspace_id: workspace_id, p_id, p_order: order, p_lines: lines })
    .throwOnError()
  const paper = { name: 'PO/1', to: [email], subject: 'Our order', message: 'Hi there', paper: btoa('%PDF-1.4 ') }
  const send = (client = owner.client, more = {}) =>
    callFunction(client, 'send-paper', { ...paper, kind: 'purchase_order', id: p_id, ...more })
  const senderOf = async () => (await sentTo(email))[0]?.headers?.from

  expect(await send(viewer.client)).toEqual({ refused: 403 })
  // Tried again after a lost answer it is the same mail.
  const request_id = crypto.randomUUID()
  expect(await Promise.all([send(undefined, { request_id }), send(undefined, { request_id })])).toEqual([
    { email },
    { email },
  ])
  expect(await sentTo(email)).toHaveLength(1)
  const { data: sent } = await owner.client.from('erp_purchase_orders').select('status').eq('id', p_id).throwOnError()
  expect(sent).toEqual([{ status: 'sent' }])
  const { data: known } = await owner.client.from('hub_companies').select('email').eq('id', company.id).throwOnError()
  expect(known).toEqual([{ email }])
  // Nobody has a mailbox yet: the company writes.
  const { data: none } = await owner.client.from('mail_messages').select('id').eq('workspace_id', workspace_id)
  expect(none).toEqual([])

  const host = `${crypto.randomUUID()}.example`
  const own = { ...newRow(), user_id: owner.userId, mailbox_type: 'personal', email_address: `ase@${host}` }
  const shared = { ...newRow(), user_id: null, mailbox_type: 'shared', email_address: `buying@${host}` }
  await backend.from('mail_mailboxes').insert([own, shared]).throwOnError()
  await send()
  expect(await senderOf()).toContain(`<${own.email_address}>`)
  const department = { ...newRow(), department: 'operations', mailbox_id: shared.id, is_primary: true }
  await backend.from('workspace_department_mailboxes').insert(department).throwOnError()
  await send()
  expect(await senderOf()).toContain(`<${shared.email_address}>`)
  const { data: mails } = await owner.client
    .from('mail_messages')
    .select('folder, mailbox_id, files:mail_attachments(name)')
    .eq('workspace_id', workspace_id)
    .order('created_at')
    .throwOnError()
  expect(mails).toEqual(
    [own, shared].map(({ id }) => ({ folder: 'sent', mailbox_id: id, files: [{ name: 'PO-1.pdf' }] })),
  )
  const told = owner.client.from('hub_crm_activities').select('id').eq('company_id', company.id)
  expect((await told.throwOnError()).data).toHaveLength(3)

  const items = [{ description: 'Plates', quantity: 1, unit_price: 40 }]
  const invoice = { ...newRow(), company_id: company.id, currency: 'EUR', items, status: 'sent' }
  await owner.client.from('invoices').insert(invoice).throwOnError()
  const credit = { ...newRow(), invoice_id: invoice.id, items, tax_rate: 0 }
  await owner.client.from('credit_notes').insert(credit).throwOnError()
  await callFunction(owner.client, 'send-paper', { ...paper, paper: undefined, kind: 'credit_note', id: credit.id })
  const gone = await owner.client.from('credit_notes').delete().eq('id', credit.id).select('id').throwOnError()
  expect(gone.data).toEqual([])
})
