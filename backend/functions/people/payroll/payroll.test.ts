import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, sentTo } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner', 'editor')
const { owner, editor } = people
const backend = backendItself()
const newRow = () => ({ id: crypto.randomUUID(), workspace_id: workspaceId })

const company = {
  ...newRow(),
  entity_name: '悉尼陶窑',
  currency: 'AUD',
  address: { country: 'AU' },
  email: 'all@kiln.example',
}
// The first one is the workspace's own.
await backend
  .from('equity_entities')
  .insert({ ...newRow(), entity_name: 'Kiln' })
  .throwOnError()
await backend.from('equity_entities').insert(company).throwOnError()
const address = `${crypto.randomUUID()}@people.example`
const employees = ['Zoë Łuk', 'Owen Tran', 'Ada Lim'].map((legal_name, index) => ({
  ...newRow(),
  legal_name,
  email: index === 0 ? address : null,
  country: 'AU',
  salary_amount: 60_000,
  salary_frequency: 'annual',
  salary_currency: 'AUD',
  start_date: '2020-01-01',
  entity_id: company.id,
}))
await backend.from('employees').insert(employees).throwOnError()
await owner.client
  .from('payroll_tax_jurisdictions')
  .insert({
    ...newRow(),
    name: 'Table',
    country_code: 'AU',
    tax_year: 2026,
    brackets: [{ min: 0, max: null, rate: 20 }],
  })
  .throwOnError()
const run = {
  ...newRow(),
  entity_id: company.id,
  pay_period_start: '2026-06-01',
  pay_period_end: '2026-06-30',
  payment_date: '2026-06-30',
  pay_frequency: 'monthly',
}
await owner.client.from('pay_runs').insert(run).throwOnError()
await callFunction(owner.client, 'calculate-pay-run', { payRunId: run.id })
await owner.client.from('pay_runs').update({ status: 'approved' }).eq('id', run.id).throwOnError()

it('writes the file for the bank once all accounts are right, and names who lacks one', async () => {
  const file = () => callFunction(owner.client, 'direct-entry-file', { payRunId: run.id })
  const account = { workspaceId, accountNumber: '12345678', branchCode: '062-000', accountName: 'Łuk' }
  const keep = (owner_: string, ownerId: string, more: object = {}) =>
    callFunction(owner.client, 'save-payroll-account', { ...account, owner: owner_, ownerId, ...more })
  await keep('entity', company.id, { bankMnemonic: 'WBC', apcaUserId: '3071' })
  for (const { id } of employees.slice(0, 2)) await keep('employee', id)
  expect(await file()).toMatchObject({ person: 'Ada Lim', problem: expect.stringContaining('payments[0].bsb') })
  await keep('employee', employees[2]!.id)
  const { text, name } = await file()
  expect([name, text.split('\r\n').length]).toEqual(['payroll-2026-06-30.aba', 6])
  expect(text).toContain('1062-000 12345678 530000400000Luk')
  const { data } = await owner.client.rpc('list_payroll_bank_details', { p_workspace_id: workspaceId }).throwOnError()
  expect(JSON.stringify(data)).not.toContain('12345678')
  expect(await callFunction(editor.client, 'direct-entry-file', { payRunId: run.id })).toEqual({ refused: 404 })
})

it('mails a payslip as a file, which its person then reads', async () => {
  const { data } = await owner.client
    .from('payslips')
    .select('id')
    .eq('employee_id', employees[0]!.id)
    .single()
    .throwOnError()
  const wish = { payslipId: data.id, personalMessage: 'Thank you!' }
  expect(await callFunction(owner.client, 'send-payslip', wish)).toEqual({ recipient_email: address })
  const [mail] = await sentTo(address)
  expect(mail).toMatchObject({ subject: 'Your payslip for June 2026', text: expect.stringContaining('Thank you!') })
  // Not everybody who reads the mail of the company reads what people answer about their pay.
  expect(mail?.headers?.['reply-to']).toBe(owner.email)
  const sent = await owner.client
    .from('payslips')
    .select('sent_to, is_released, file_path')
    .eq('id', data.id)
    .single()
    .throwOnError()
  expect(sent.data).toMatchObject({ sent_to: address, is_released: true })
  const fileFor = (person: typeof owner) => person.client.storage.from('payslips').download(sent.data.file_path ?? '')
  expect((await fileFor(owner)).data?.type).toBe('application/pdf')
  expect((await fileFor(editor)).error).toBeTruthy()
  const payer = async () => (await editor.client.rpc('my_payer', { p_payslip_id: data.id }).throwOnError()).data
  expect(await payer()).toBeNull()
  await backend.from('employees').update({ user_id: editor.userId }).eq('id', employees[0]!.id).throwOnError()
  expect(await payer()).toMatchObject({ entityName: company.entity_name, address: company.address })
})

it('pays only the superannuation that was chosen, after the right code, and once', async () => {
  const payer = `${crypto.randomUUID()}@people.example`
  const registration = {
    workspace_id: workspaceId,
    business_number: '1',
    authoriser_email: payer,
    bank_account_number: '99887766',
    viewed_documents: ['payments', 'authority'],
  }
  const waiting = async () =>
    (await owner.client.from('super_accruals').select('id').eq('status', 'pending').throwOnError()).data.map(
      ({ id }) => id,
    )
  const create = (ids: string[]) =>
    owner.client.rpc('create_super_remittance', { p_workspace_id: workspaceId, p_accrual_ids: ids })
  const [first = '', second = '', third = ''] = await waiting()
  await owner.client.from('super_payment_registrations').insert(registration).throwOnError()
  expect((await create([first])).error?.message).toContain('Registration must be active')
  await owner.client
    .rpc('declare_super_registration', { p_workspace_id: workspaceId, p_declaration: 'Yes' })
    .throwOnError()
  const { data: batch_id } = await create([first, second]).throwOnError()
  expect(await waiting()).toEqual([third])
  expect((await create([first])).data).toBeNull()

  const ask = (wish: object) => callFunction(owner.client, 'super-payment-authorisation', { batch_id, ...wish })
  expect(await callFunction(owner.client, 'submit-super-remittance', { batch_id })).toEqual({ refused: 409 })
  await ask({ action: 'send' })
  const code = (await sentTo(payer))[0]?.code ?? ''
  expect(await ask({ action: 'verify', code: code === '111111' ? '222222' : '111111' })).toMatchObject({
    error: 'This code is not right',
  })
  expect(await ask({ action: 'verify', code })).toEqual({ approved: true })
  const withdraw = () => owner.client.rpc('withdraw_super_remittance', { p_batch_id: batch_id })
  expect((await withdraw()).data).toBe(true)
  expect((await waiting()).length).toBe(3)

  const { data: again } = await create([first]).throwOnError()
  const wish = { batch_id: again }
  await ask({ action: 'send', ...wish })
  await ask({ action: 'verify', code: (await sentTo(payer))[0]?.code, ...wish })
  await callFunction(owner.client, 'submit-super-remittance', wish)
  expect((await owner.client.rpc('withdraw_super_remittance', { p_batch_id: again })).data).toBe(false)
  expect((await waiting()).length).toBe(2)
})

it('pays superannuation of each currency on its own', async () => {
  const abroad = { ...newRow(), legal_name: 'Bo Ek', country: 'AU', salary_amount: 60_000, salary_frequency: 'annual' }
  const more = { salary_currency: 'USD', start_date: '2020-01-01', entity_id: company.id }
  await backend
    .from('employees')
    .insert({ ...abroad, ...more })
    .throwOnError()
  const { id } = newRow()
  await owner.client
    .from('pay_runs')
    .insert({ ...run, id, currency: 'USD' })
    .throwOnError()
  await callFunction(owner.client, 'calculate-pay-run', { payRunId: id })
  await owner.client.from('pay_runs').update({ status: 'approved' }).eq('id', id).throwOnError()
  const { data } = await owner.client.from('super_accruals').select('id, pay_run_id').eq('status', 'pending')
  const create = (ids: string[]) =>
    owner.client.rpc('create_super_remittance', { p_workspace_id: workspaceId, p_accrual_ids: ids })
  const ids = (data ?? []).map((accrual) => accrual.id)
  expect((await create(ids)).error?.message).toBe('Pay contributions of each currency on their own')
  const own = (data ?? []).filter((accrual) => accrual.pay_run_id === id).map((accrual) => accrual.id)
  expect(own).toHaveLength(1)
  const { data: batch_id } = await create(own).throwOnError()
  // Whoever registers chooses the number, and each text costs the platform money.
  const mobile = { authoriser_mobile: `+4799${Math.floor(Math.random() * 900_000 + 100_000)}` }
  await owner.client.from('super_payment_registrations').update(mobile).eq('workspace_id', workspaceId).throwOnError()
  const sent = []
  for (const action of Array(7).fill('send')) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    sent.push(await callFunction(owner.client, 'super-payment-authorisation', { batch_id, action }))
  }
  expect(sent).toEqual([...Array(6).fill({ sent_to: mobile.authoriser_mobile }), { refused: 429 }])
})

it('names who began within the days of a paid run and was entered after it', async () => {
  const known = { country: 'AU', salary_currency: 'AUD', salary_frequency: 'monthly', entity_id: company.id }
  const enter = async (legal_name: string, start_date: string) => {
    const person = { ...newRow(), ...known, legal_name, start_date, salary_amount: 4400 }
    await owner.client.from('employees').insert(person).throwOnError()
  }
  await enter('Late Lee', '2026-06-15')
  // Whoever came before was paid elsewhere.
  await enter('Old Oz', '2019-01-01')
  const { id } = newRow()
  const july = { pay_period_start: '2026-07-01', pay_period_end: '2026-07-31', payment_date: '2026-07-31' }
  await owner.client
    .from('pay_runs')
    .insert({ ...run, ...july, id })
    .throwOnError()
  await callFunction(owner.client, 'calculate-pay-run', { payRunId: id })
  const { data } = await owner.client.from('pay_runs').select('differences').eq('id', id).single().throwOnError()
  expect(data.differences).toMatchObject([{ name: 'Late Lee', pay_period_start: '2026-06-01', amount: 2400 }])
})
