import { expect, it, vi } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs, sentTo } from '~/tools/testPeople'
import { sumOf } from '~/packages/core/sumOf'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'billing_admin', 'viewer')
const { owner, billing_admin: accountant, viewer: buyer } = people
type Person = typeof owner

it('shows what each is paid to those who manage money, and to whoever enters bills the sums alone', async () => {
  const backend = backendItself()
  await backend
    .from('memberships')
    .update({ module_permissions: { finance: 'contribute' } })
    .match({ workspace_id, user_id: buyer.userId })
    .throwOnError()
  const newRow = () => ({ id: crypto.randomUUID(), workspace_id })
  const company = { ...newRow(), entity_name: 'Kiln AS', currency: 'EUR', address: { country: 'Norway' } }
  await backend.from('equity_entities').insert(company).throwOnError()
  const bank = { ...newRow(), entity_id: company.id, account_name: 'Main', currency: 'EUR' }
  await owner.client.from('bank_accounts').insert(bank).throwOnError()
  const paid = { salary_amount: 60_000, salary_frequency: 'annual', salary_currency: 'EUR', country: 'NO' }
  const kari = { ...newRow(), ...paid, legal_name: 'Kari', entity_id: company.id, start_date: '2020-01-01' }
  await backend.from('employees').insert(kari).throwOnError()
  const table = { name: 'Table', country_code: 'NO', tax_year: 2026, brackets: [{ min: 0, max: null, rate: 25 }] }
  await owner.client
    .from('payroll_tax_jurisdictions')
    .insert({ ...newRow(), ...table })
    .throwOnError()
  const days = { pay_period_start: '2026-06-01', pay_period_end: '2026-06-30', payment_date: '2026-06-30' }
  const run = { ...newRow(), ...days, entity_id: company.id, pay_frequency: 'monthly' }
  await owner.client.from('pay_runs').insert(run).throwOnError()
  await callFunction(owner.client, 'calculate-pay-run', { payRunId: run.id })
  for (const status of ['approved', 'paid']) {
    await owner.client.from('pay_runs').update({ status }).eq('id', run.id).throwOnError()
  }
  await runJobs('post-pay-run')
  const lines = [
    { date: '2026-06-30', amount: -3750, description: 'Salary Kari' },
    { date: '2026-06-29', amount: -80, description: 'Clay' },
  ]
  const statement = { p_account_id: bank.id, p_lines: lines, p_import_id: crypto.randomUUID(), p_source_kind: 'csv' }
  await buyer.client.rpc('import_bank_transactions', statement).throwOnError()

  const span = { p_workspace_id: workspace_id, p_start_date: '2026-06-01', p_end_date: '2026-06-30' }
  const seenBy = async ({ client }: Person) => {
    const [entries, ledger, moved] = await Promise.all([
      client.from('journal_entries').select('id, lines:journal_entry_lines(id)').throwOnError(),
      client.rpc('get_ledger_lines', span).throwOnError(),
      client.from('bank_transactions').select('id, description').order('amount').throwOnError(),
    ])
    return { entries: entries.data, ledger: ledger.data, moved: moved.data }
  }
  const sumsFor = async ({ client }: Person) => {
    const { p_workspace_id, p_end_date } = span
    const [balance, months, moves, stats, before, books] = await Promise.all([
      client.rpc('get_trial_balance', { p_workspace_id, p_as_of_date: p_end_date }).throwOnError(),
      client.rpc('get_finance_monthly_trend', span).throwOnError(),
      client.rpc('get_cash_moves', span).throwOnError(),
      client.rpc('bank_account_stats', { p_workspace_id }).throwOnError(),
      client.rpc('get_bank_sums_before', { p_workspace_id, p_day: '2026-07-01' }).throwOnError(),
      client.rpc('get_bank_books', { p_workspace_id }).throwOnError(),
    ])
    const held = stats.data.map((one) => one.balance)
    return [balance.data, months.data, sumOf(moves.data.map(({ amount }) => amount)), held, before.data, books.data]
  }
  const [open, closed] = [await seenBy(accountant), await seenBy(buyer)]
  const sums = await sumsFor(owner)
  const figures = [{ length: 3 }, [{ expenses: 5000 }], -3830, [-3830], [{ amount: -3830 }], [{ difference: 0 }]]
  expect(sums).toMatchObject(figures)
  expect(await sumsFor(accountant)).toEqual(sums)
  expect(await sumsFor(buyer)).toEqual(sums)
  expect(open).toMatchObject({ entries: [{ lines: { length: 3 } }], moved: [{ description: 'Salary Kari' }, {}] })
  expect(open.ledger.every(({ entry_id, description }) => entry_id && description.includes('June'))).toBe(true)
  expect(closed).toMatchObject({ entries: [], moved: [{ description: 'Clay' }] })
  expect(closed.ledger.map(({ entry_id, description }) => entry_id ?? description)).toEqual([null, null, null])

  const wish = { p_transaction_id: open.moved[0]!.id }
  expect((await buyer.client.rpc('find_ledger_entries', wish).throwOnError()).data).toEqual([])
  const match = { ...wish, p_entry_id: open.entries[0]!.id }
  await accountant.client.rpc('match_transaction', match).throwOnError()
  expect((await seenBy(buyer)).moved).toEqual(closed.moved)
  expect(await sumsFor(buyer)).toEqual(await sumsFor(owner))
  // An account stays with what is matched there, whoever sees that.
  await buyer.client.from('bank_accounts').delete().eq('id', bank.id).throwOnError()
  expect((await seenBy(accountant)).moved).toEqual(open.moved)
})

it('mails reports with the rights that their planner has by then', async () => {
  const backend = backendItself()
  const row = { workspace_id, report_type: 'cash_flow', format: 'csv', next_run_date: '2026-07-01' }
  const planned = [accountant, buyer].map(({ userId, email }) => ({ ...row, created_by: userId, email_to: [email] }))
  const send = async () => {
    await backend.from('report_schedules').upsert(planned).throwOnError()
    await runJobs('plan-reports')
    await runJobs('send-report')
  }
  const readBy = async ({ email }: Person) => {
    const files = (await sentTo(email)).flatMap(({ attachments }) => attachments ?? [])
    const read = files.map(async ({ path }) => (await backend.storage.from('mail_assets').download(path)).data!.text())
    return Promise.all(read)
  }
  await send()
  // Other tests may have begun to send them.
  const [[open], [closed]] = await vi.waitFor(async () => {
    const read = [await readBy(accountant), await readBy(buyer)] as const
    expect(read).toMatchObject([{ length: 1 }, { length: 1 }])
    return read
  }, 10_000)
  expect(open).toContain('Salary Kari')
  expect(closed).toContain('3750')
  expect(closed).not.toContain('Kari')

  const noBooks = { module_permissions: { finance: 'none' } }
  await backend.from('memberships').update(noBooks).match({ workspace_id, user_id: buyer.userId }).throwOnError()
  await send()
  await vi.waitFor(async () => {
    const told = owner.client.from('notifications').select('message').eq('type', 'report_not_sent')
    expect((await told.throwOnError()).data).toMatchObject([{ message: expect.stringContaining('plan it again') }])
  }, 10_000)
  expect(await readBy(buyer)).toHaveLength(1)
})
