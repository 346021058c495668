import { createHash } from 'node:crypto'
import { expect, it } from 'vitest'
import { pdfOf } from '~/backend/sample/files/assets/manuals'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
const { client } = people.owner
const ask = (name: string, body: object, who: 'owner' | 'viewer' = 'owner') =>
  callFunction(people[who].client, name, { workspace_id, ...body })

async function newWiseAccount(currency: string) {
  const row = {
    workspace_id,
    account_name: `Wise ${currency}`,
    provider: 'wise',
    currency,
    metadata: { profile_id: '71' },
  }
  return (await client.from('bank_accounts').insert(row).select('id').single().throwOnError()).data.id
}
const readAccount = async (id: string) =>
  (
    await client
      .from('bank_accounts')
      .select('sync_status, sync_error, current_balance')
      .eq('id', id)
      .single()
      .throwOnError()
  ).data

it('lists the profiles of a key, and takes their lines once', async () => {
  const profiles = { action: 'profiles', api_key: 'wise-good-kiln' }
  expect(await ask('wise-accounts', profiles, 'viewer')).toEqual({ refused: 403 })
  expect(await ask('wise-accounts', { ...profiles, api_key: 'wrong' })).toEqual({ refused: 422 })
  expect((await ask('wise-accounts', profiles)).profiles[0]).toEqual({
    id: '71',
    type: 'business',
    name: 'Halden Ceramics AS',
    currencies: ['EUR', 'GBP'],
  })
  const credentials = { api_key: 'wise-good-kiln', profile_id: '71' }
  const key = { scope: 'secrets', action: 'save', tenant_id: workspace_id, integration_type: 'wise', credentials }
  await callFunction(client, 'omnar-sdk-connections', key)
  const account_id = await newWiseAccount('EUR')
  expect(await ask('wise-accounts', { action: 'import', account_id })).toEqual({ imported: 3 })
  expect(await ask('wise-accounts', { action: 'import', account_id })).toEqual({ imported: 0 })
  expect(await readAccount(account_id)).toMatchObject({ sync_status: 'synced', current_balance: 4310.5 })
  const pounds = await newWiseAccount('GBP')
  expect(await ask('wise-accounts', { action: 'import', account_id: pounds })).toEqual({ refused: 409 })
  expect(await readAccount(pounds)).toMatchObject({
    sync_status: 'error',
    sync_error: expect.stringContaining('further approval'),
  })
})

it('brings accounts and lines over from Xero page by page, each once', async () => {
  const start = { action: 'start', entities: ['bank_accounts', 'bank_transactions'], options: {} }
  expect(await ask('xero-data-sync', start)).toEqual({ refused: 409 })
  const browser = 'a secret of this browser'
  const place = { workspaceId: workspace_id, owner: 'workspace', browser }
  const { authUrl } = await callFunction(client, 'xero-oauth', { action: 'get-auth-url', ...place })
  const answer = await fetch(`${authUrl}&account=kiln@xero.example&answer=yes`, { redirect: 'manual' })
  const { code, state } = Object.fromEntries(new URL(answer.headers.get('location')!).searchParams)
  await callFunction(client, 'xero-oauth', { action: 'exchange-code', code, state, browser })

  for (const subtitle of ['129 new', '0 new']) {
    // oxlint-disable no-await-in-loop -- one run after the other
    const { id } = await ask('xero-data-sync', start)
    await runJobs('sync-xero-bank')
    const news = client.from('notifications').select('message').eq('dedupe_key', `import ${id}`)
    expect((await news.single().throwOnError()).data.message).toBe(subtitle)
    const deleted = client.from('bank_transactions').select('id').eq('external_id', 'line 3')
    expect((await deleted.throwOnError()).data).toEqual([])
    // As if it were deleted there before the next run.
    const { data: account } = await client
      .from('bank_accounts')
      .select('id')
      .eq('provider', 'xero')
      .single()
      .throwOnError()
    const line = { workspace_id, bank_account_id: account.id, external_id: 'line 3' }
    await backendItself()
      .from('bank_transactions')
      .insert({ ...line, transaction_date: '2026-05-14', amount: -3 })
      .throwOnError()
    // oxlint-enable no-await-in-loop
  }
  const accounts = client.from('bank_accounts').select('id, account_name, sync_status').eq('provider', 'xero')
  expect((await accounts.throwOnError()).data).toEqual([
    { id: expect.any(String), account_name: 'Everyday', sync_status: 'synced' },
  ])
})

it('fetches the rates of the currencies in use, so that an invoice that waited for one can be posted', async () => {
  const rows = ['NOK', 'XAU'].map((code) => ({ workspace_id, code }))
  await client.from('currencies').insert(rows).throwOnError()
  const items = [{ description: 'Plates', quantity: 10, unit_price: 10 }]
  const invoice = client.from('invoices').insert({ workspace_id, currency: 'NOK', items }).select('id')
  const wish = { p_invoice_id: (await invoice.single().throwOnError()).data.id }
  await client.rpc('approve_invoice', wish).throwOnError()
  expect((await client.rpc('post_invoice_to_gl', wish)).error?.hint).toMatch('no_rate NOK')
  expect(await ask('exchange-rates', { action: 'fetch' })).toMatchObject({ count: 1 })
  const { data } = await client.from('currency_exchange_rates').select('target_currency, rate, source').throwOnError()
  expect(data).toEqual([{ target_currency: 'NOK', rate: 10, source: 'frankfurter' }])
  const { data: posted } = await client.rpc('post_invoice_to_gl', wish).throwOnError()
  const entry = client.from('journal_entries').select('total_debit, currency').eq('id', posted)
  expect((await entry.single().throwOnError()).data).toEqual({ total_debit: 10, currency: 'USD' })
})

it('reads the paper of a supplier, makes one bill of it, and knows the same file again', async () => {
  const lines = ['Invoice no: L-2041', 'Date: 14.05.2026', 'Due date: 28.05.2026', 'VAT 25% 250,00', 'VAT 15% 60,00']
  const paper = pdfOf([{ title: 'Leirverket AS', lines: [...lines, 'Total EUR 1 710,00'] }])
  const file_path = `${workspace_id}/inbox/${crypto.randomUUID()}`
  await client.storage.from('transaction-attachments').upload(file_path, paper, { contentType: 'application/pdf' })
  const content_hash = createHash('sha256').update(paper).digest('hex')
  const row = { workspace_id, file_path, file_name: 'clay.pdf', content_hash }
  const { data: item } = await client.from('finance_inbox_items').insert(row).select('id').single().throwOnError()
  expect((await client.from('finance_inbox_items').insert(row)).error?.code).toBe('23505')
  const foreign = { ...row, content_hash: 'x', file_path: `${crypto.randomUUID()}/inbox/bill.pdf` }
  expect((await client.from('finance_inbox_items').insert(foreign)).error?.code).toBe('42501')
  await runJobs('read-inbox-item')
  const read = await client
    .from('finance_inbox_items')
    .select('status, fields')
    .eq('id', item.id)
    .single()
    .throwOnError()
  expect(read.data).toMatchObject({
    status: 'ready',
    fields: { supplier: 'Leirverket AS', bill_number: 'L-2041', issue_date: '2026-05-14', total: 1710, tax: 310 },
  })
  const make = async () => (await client.rpc('create_bill_from_inbox', { p_item_id: item.id }).throwOnError()).data
  const id = await make()
  expect(await make()).toBe(id)
  const bill = await client.from('bills').select().eq('id', id).single().throwOnError()
  expect(bill.data).toMatchObject({
    total: 1710,
    items: [
      { tax_rate: 25, unit_price: 1000 },
      { tax_rate: 15, unit_price: 400 },
    ],
    currency: 'EUR',
    due_date: '2026-05-28',
    document_path: file_path,
  })
})

it('takes the files of mail to the inbox address in, and of no mailbox that is a person’s own', async () => {
  const backend = backendItself()
  const newMailbox = async (mailbox_type: string, user_id: string | null) => {
    const email_address = `${crypto.randomUUID()}@halden.example`
    const row = { workspace_id, email_address, mailbox_type, user_id }
    return (await backend.from('mail_mailboxes').insert(row).select('id').single().throwOnError()).data.id
  }
  const mailboxes = [await newMailbox('shared', null), await newMailbox('personal', people.viewer.userId)]
  for (const [index, mailbox_id] of mailboxes.entries()) {
    // oxlint-disable no-await-in-loop -- one after the other
    await client
      .from('finance_inbox_config')
      .upsert({ workspace_id, mailbox_id }, { onConflict: 'workspace_id' })
      .throwOnError()
    const storage_path = `${people.owner.userId}/${crypto.randomUUID()}`
    const paper = pdfOf([{ title: `Glasurhuset ${index}`, lines: ['Total EUR 80,00'] }])
    await backend.storage.from('mail_assets').upload(storage_path, paper, { contentType: 'application/pdf' })
    const mail = { workspace_id, mailbox_id, folder: 'archive', from_address: 'post@glasurhuset.example' }
    const { data: message } = await backend.from('mail_messages').insert(mail).select('id').single().throwOnError()
    const file = { workspace_id, message_id: message.id, name: `${index}.pdf`, type: 'application/pdf', storage_path }
    await backend
      .from('mail_attachments')
      .insert({ ...file, size_bytes: paper.length })
      .throwOnError()
    for (const folder of ['inbox', 'archive', 'inbox'])
      await backend.from('mail_messages').update({ folder }).eq('id', message.id).throwOnError()
    await runJobs('take-finance-mail')
    // oxlint-enable no-await-in-loop
  }
  const taken = client.from('finance_inbox_items').select('file_name, sender').not('sender', 'is', null)
  expect((await taken.throwOnError()).data).toEqual([{ file_name: '0.pdf', sender: 'post@glasurhuset.example' }])
})
