/*
 * Takes pay runs from draft to approved to paid and back again, and checks the figures, what each
 * step refuses and what payroll is told. A typical test inserts rows that bear on pay, calculates,
 * compares the payslips and the run's left_out or differences, and moves the status on. When
 * something behind the figures changes after a calculation, approval is refused until the run is
 * calculated again. The tests share a company, its employees and the tax tables that the first
 * test adds, and what they change stays changed, so they have to run in order.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner', 'admin', 'viewer')
const { owner, admin, viewer } = people
const backend = backendItself()
const newRow = () => ({ id: crypto.randomUUID(), workspace_id: workspaceId })

const company = { ...newRow(), entity_name: 'Kiln AS', currency: 'EUR', address: { country: 'Norway' } }
await backend.from('equity_entities').insert(company).throwOnError()
/**
 * Everybody starts in 2020, long before the periods paid here, so a full month is due unless leave
 * or a last day cuts it. The given values are spread last and replace the usual ones.
 */
const employee = async (values: object) => {
  const usual = {
    legal_name: 'Åse',
    country: 'NO',
    salary_currency: 'EUR',
    entity_id: company.id,
    start_date: '2020-01-01',
  }
  const row = { ...newRow(), ...usual, ...values }
  await backend.from('employees').insert(row).throwOnError()
  return row.id
}
const salaried = await employee({
  legal_name: 'Kari',
  salary_amount: 60_000.5,
  salary_frequency: 'annual',
  user_id: viewer.userId,
})
const hourly = await employee({ legal_name: 'Ola', salary_amount: 20, salary_frequency: 'hourly' })
// Works for the same company but in SE, so a tax table for NO is not enough to pay this person.
await employee({ legal_name: 'Svea', salary_amount: 50_000, salary_frequency: 'annual', country: 'SE' })

/**
 * One bracket without an upper limit: tax is a flat 25 percent of gross, so a gross of 8000 gives
 * 2000. The table is entered for 2026 alone.
 */
const addTable = (country_code: string) =>
  owner.client
    .from('payroll_tax_jurisdictions')
    .insert({ ...newRow(), name: 'Table', country_code, tax_year: 2026, brackets: [{ min: 0, max: null, rate: 25 }] })
    .throwOnError()
const newRun = async (values: object = {}) => {
  const run = {
    ...newRow(),
    entity_id: company.id,
    pay_period_start: '2026-06-01',
    pay_period_end: '2026-06-30',
    payment_date: '2026-06-30',
    pay_frequency: 'monthly',
    ...values,
  }
  await owner.client.from('pay_runs').insert(run).throwOnError()
  return run.id
}
const calculate = (payRunId: string) => callFunction(owner.client, 'calculate-pay-run', { payRunId })
/**
 * A refusal comes back as an error and isn't thrown, so tests can read the reason. Where a step
 * must succeed, add throwOnError or compare the data, or a refusal goes unnoticed.
 */
const move = (id: string, status: string) =>
  owner.client.from('pay_runs').update({ status }).eq('id', id).select().single()
const slipsOf = async (id: string) =>
  (await owner.client.from('payslips').select().eq('pay_run_id', id).order('employee_name').throwOnError()).data

it('pays a month once: calculated twice at the same time, approved only when whole, and closed from then on', async () => {
  const id = await newRun()
  expect((await move(id, 'approved')).error).toBeTruthy()
  await addTable('NO')
  // Both calculations start together, and there must still be one payslip. 60,000.50 / 12 rounds
  // to 5000.04; a quarter of it, 1250.01, is tax, which leaves 3750.03.
  await Promise.all([calculate(id), calculate(id)])
  expect(await slipsOf(id)).toMatchObject([
    { employee_name: 'Kari', gross_pay: 5000.04, tax: 1250.01, net_pay: 3750.03 },
  ])
  const { data: run } = await owner.client.from('pay_runs').select().eq('id', id).single().throwOnError()
  expect(run.left_out).toMatchObject([
    { name: 'Ola', reason: 'no_hours' },
    { name: 'Svea', reason: 'no_tax_table', detail: 'SE 2026' },
  ])
  expect((await move(id, 'approved')).error?.message).toContain('tax table')

  await addTable('SE')
  await owner.client
    .from('pay_run_variable_pay')
    .insert([
      { workspace_id: workspaceId, pay_run_id: id, employee_id: salaried, bonus_amount: 100, hours: null },
      { workspace_id: workspaceId, pay_run_id: id, employee_id: hourly, bonus_amount: 0, hours: 10.5 },
    ])
    .throwOnError()
  // Svea has a table now and there is variable pay, but the payslips are older than both.
  expect((await move(id, 'approved')).error?.message).toContain('Calculate')
  // Kari gets 5000.04 + 100 = 5100.04, Ola 10.5 × 20 = 210 and Svea 50,000 / 12 = 4166.67, which
  // makes 9476.71. Their taxes of 1275.01, 52.50 and 1041.67 leave 7107.53.
  expect(await calculate(id)).toEqual({ totalGross: 9476.71, totalNet: 7107.53, employeeCount: 3 })
  expect((await move(id, 'approved')).data).toMatchObject({ status: 'approved', approved_by: owner.userId })

  // From now on no figure changes, whatever an old page sends.
  expect(await calculate(id)).toEqual({ refused: 409 })
  // There are two kinds of refusal here: this update comes back with an error, while the one of
  // total_net below succeeds and leaves the stored figure as it was. A caller can't tell the
  // second from a change by looking for an error.
  const late = owner.client.from('pay_run_variable_pay').update({ bonus_amount: 9 }).eq('pay_run_id', id)
  expect((await late).error).toBeTruthy()
  const forged = await owner.client
    .from('pay_runs')
    .update({ total_net: 1 })
    .eq('id', id)
    .select()
    .single()
    .throwOnError()
  expect(forged.data.total_net).toBe(7107.53)
  // The viewer is Kari, who sees no payslip while the run is merely approved, and just her own
  // once it is paid.
  const slips = () => viewer.client.from('payslips').select('employee_name').throwOnError()
  expect((await slips()).data).toEqual([])
  expect((await move(id, 'paid')).data).toMatchObject({ status: 'paid', processed_by: owner.userId })
  expect((await slips()).data).toEqual([{ employee_name: 'Kari' }])
  expect((await move(id, 'approved')).error).toBeTruthy()

  // It stands in the books, until it is taken back.
  await runJobs('post-pay-run')
  const entries = () =>
    owner.client
      .from('journal_entries')
      .select('total_debit, is_reversed')
      .eq('source_type', 'pay_run')
      .eq('source_id', id)
  expect((await entries()).data).toEqual([{ total_debit: 9476.71, is_reversed: false }])
  // A second run for the same June finds everybody paid already, so it gets no payslips.
  const again = await newRun()
  await calculate(again)
  expect(await slipsOf(again)).toEqual([])
  // Taking the run back keeps the entry in the books and marks it as reversed; the payslips
  // disappear from the run as payroll sees it.
  await move(id, 'draft').throwOnError()
  expect((await entries()).data).toEqual([{ total_debit: 9476.71, is_reversed: true }])
  expect(await slipsOf(id)).toEqual([])
  // What people could read stays theirs, until the run is paid anew.
  expect((await slips()).data).toEqual([{ employee_name: 'Kari' }])
  await calculate(id)
  await move(id, 'approved').throwOnError()
  await move(id, 'paid').throwOnError()
  expect((await slips()).data).toEqual([{ employee_name: 'Kari' }])
  // The year's sum counts June once, 5100.04, although the run was paid, taken back and paid anew.
  // The empty objects only say that Ola and Svea have payslips too.
  expect(await slipsOf(id)).toMatchObject([{ year_gross: 5100.04 }, {}, {}])
  await move(id, 'draft').throwOnError()
})

it('pays the commissions of invoices with the run, once', async () => {
  const invoice = { ...newRow(), status: 'paid', currency: 'EUR' }
  await backend.from('invoices').insert(invoice).throwOnError()
  const commission = { ...newRow(), invoice_id: invoice.id, employee_id: salaried, amount: 50, allocation_percent: 10 }
  await backend.from('invoice_commissions').insert(commission).throwOnError()
  // Nobody earns at what was credited, in full or in part.
  for (const total of [300, 120]) {
    const credited = { ...newRow(), status: 'paid', currency: 'EUR', total: 300 }
    const credit = { ...newRow(), invoice_id: credited.id, subtotal: total, total }
    await backend.from('invoices').insert(credited).throwOnError()
    await backend.from('credit_notes').insert(credit).throwOnError()
    await backend
      .from('invoice_commissions')
      .insert({ ...commission, ...newRow(), invoice_id: credited.id })
      .throwOnError()
  }
  const id = await newRun({ pay_period_start: '2026-07-01', pay_period_end: '2026-07-31', payment_date: '2026-07-31' })
  await calculate(id)
  // The invoice without a credit note gives its full 50. Of the others, 300 credited of 300 leaves
  // nothing, and 120 of 300 is 40 percent, which leaves 30: 50 + 0 + 30 = 80. The amount is not
  // cut by allocation_percent again.
  expect((await slipsOf(id)).find(({ employee_id }) => employee_id === salaried)?.variable_pay).toBe(80)
  // The money went back before anybody approved it.
  const turn = (status: string) => backend.from('invoices').update({ status }).eq('id', invoice.id).throwOnError()
  // The payslip still holds the commission of an invoice that is no longer paid, so it must not be
  // approved as it stands.
  await turn('sent')
  expect((await move(id, 'approved')).error?.message).toMatch(/^Calculate this pay run/)
  await turn('paid')
  await calculate(id)
  await move(id, 'approved').throwOnError()
  const change = () => owner.client.from('invoice_commissions').update({ amount: 90 }).eq('id', commission.id)
  expect((await change()).error).toBeTruthy()
  await move(id, 'paid').throwOnError()
  const { data } = await backend
    .from('invoice_commissions')
    .select('status')
    .eq('id', commission.id)
    .single()
    .throwOnError()
  expect(data.status).toBe('paid')
})

it('pays commissions in another currency at the rate of the day, and names what waits for one and who is on long leave', async () => {
  const invoice = { ...newRow(), status: 'paid', currency: 'USD' }
  await backend.from('invoices').insert(invoice).throwOnError()
  const commission = { ...newRow(), invoice_id: invoice.id, employee_id: salaried, amount: 50, allocation_percent: 10 }
  await backend.from('invoice_commissions').insert(commission).throwOnError()
  const id = await newRun({ pay_period_start: '2026-08-01', pay_period_end: '2026-08-31', payment_date: '2026-08-31' })
  const commissions = async () => {
    await calculate(id)
    const run = owner.client.from('pay_runs').select('left_out').eq('id', id).single().throwOnError()
    const waits = JSON.stringify((await run).data.left_out).includes('"no_rate"')
    return [(await slipsOf(id)).find(({ employee_id }) => employee_id === salaried)?.variable_pay, waits]
  }
  expect(await commissions()).toEqual([0, true])
  const rate = { base_currency: 'EUR', target_currency: 'USD', rate: 1.1, effective_date: '2026-08-31' }
  await owner.client
    .from('currency_exchange_rates')
    .insert({ ...newRow(), ...rate })
    .throwOnError()
  expect((await move(id, 'approved')).error?.message).toContain('Calculate')
  // The rate says that 1 EUR is 1.1 USD, so the amount is divided: 50 / 1.1 = 45.45. Until there
  // was a rate, the commission counted as 0 and the run named it under no_rate.
  expect(await commissions()).toEqual([45.45, false])
  await backend.from('employees').update({ employment_status: 'on_leave' }).eq('id', salaried).throwOnError()
  await commissions()
  const { data } = await owner.client.from('pay_runs').select('left_out').eq('id', id).single().throwOnError()
  expect(data.left_out).toContainEqual({ employee_id: salaried, name: 'Kari', reason: 'on_leave' })
  await backend.from('employees').update({ employment_status: 'active' }).eq('id', salaried).throwOnError()
  // What others have paid the same people counts, and a rate that is known later changes nothing of it.
  const next = await newRun({
    pay_period_start: '2026-12-01',
    pay_period_end: '2026-12-31',
    payment_date: '2026-12-31',
  })
  // December is calculated before August is approved. The approval changes what December has to
  // count as paid earlier in the year, so December must be calculated again.
  await calculate(next)
  await move(id, 'approved').throwOnError()
  expect((await move(next, 'approved')).error?.message).toContain('Calculate')
  await owner.client
    .from('currency_exchange_rates')
    .insert({ ...newRow(), ...rate, rate: 1.2 })
    .throwOnError()
  await calculate(next)
  // Deletes the run and reads its differences in one step, which leaves December free for a later
  // test. The second rate for 31 August came after that run was approved and must not turn up as a
  // difference.
  const found = await backend.from('pay_runs').delete().eq('id', next).select('differences').single().throwOnError()
  expect(found.data.differences).toEqual([])
})

it('takes unpaid leave off the pay, and settles the timesheets that typed hours replace', async () => {
  const id = await newRun({ pay_period_start: '2026-09-01', pay_period_end: '2026-09-30', payment_date: '2026-09-30' })
  await calculate(id)
  const away = { user_id: viewer.userId, leave_type: 'unpaid', start_date: '2026-09-28', end_date: '2026-10-02' }
  // Home office is work, whatever HR has ticked there.
  const atHome = { ...away, leave_type: 'wfh', start_date: '2026-09-01' }
  await backend
    .from('leave_policies')
    .insert({ ...newRow(), name: 'Home office', leave_type: 'wfh', is_paid: false })
    .throwOnError()
  await backend
    .from('leave_requests')
    .insert([away, atHome].map((days) => ({ ...newRow(), ...days, status: 'approved' })))
    .throwOnError()
  expect((await move(id, 'approved')).error?.message).toContain('Calculate')
  const week = { user_id: owner.userId, period_start: '2026-09-07', period_end: '2026-09-13', total_seconds: 36_000 }
  const sheet = { ...newRow(), ...week, status: 'approved', ready_to_pay: true }
  await backend.from('timesheet_submissions').insert(sheet).throwOnError()
  await backend.from('employees').update({ user_id: owner.userId }).eq('id', hourly).throwOnError()
  await owner.client
    .from('pay_run_variable_pay')
    .insert({ workspace_id: workspaceId, pay_run_id: id, employee_id: hourly, hours: 12 })
    .throwOnError()
  await calculate(id)
  const slips = await slipsOf(id)
  // September 2026 has 22 working days, and the leave from Monday the 28th takes 3 of them; its
  // days in October don't count here. 5000.04 × 19 / 22 = 4318.22.
  expect(slips.find(({ employee_id }) => employee_id === salaried)?.gross_pay).toBe(4318.22)
  // The 12 typed hours replace the 10 of the timesheet and are not added to them: 12 × 20 = 240.
  // The sheet is tied to this run all the same, so its hours don't stay open.
  expect(slips.find(({ employee_id }) => employee_id === hourly)?.gross_pay).toBe(240)
  const { data } = await backend.from('timesheet_submissions').select('pay_run_id').eq('id', sheet.id).single()
  expect(data).toEqual({ pay_run_id: id })
})

it('pays whoever has left until their last day, which is today where nobody says another', async () => {
  const id = await newRun({ pay_period_start: '2026-10-01', pay_period_end: '2026-10-31', payment_date: '2026-10-31' })
  const leaver = await employee({ legal_name: 'Per', salary_amount: 44_000, salary_frequency: 'annual' })
  const change = (values: object) =>
    owner.client.from('employees').update(values).eq('id', leaver).select('end_date').single().throwOnError()
  // Leaving without a day fills in end_date, and coming back clears it. The pattern only proves
  // that there is a date, not which one.
  expect((await change({ employment_status: 'terminated' })).data.end_date).toMatch(/^\d{4}-/)
  expect((await change({ employment_status: 'active' })).data.end_date).toBeNull()
  await change({ employment_status: 'terminated', end_date: '2026-10-15' })
  await calculate(id)
  // October 2026 has 22 working days, 11 of them up to the 15th: 44,000 / 12 × 11 / 22 = 1833.33.
  expect((await slipsOf(id)).find(({ employee_id }) => employee_id === leaver)?.gross_pay).toBe(1833.33)
  // A raise that was entered ahead, for a day within the period.
  const raise = { p_employee_id: salaried, p_amount: 70_000, p_currency: 'EUR', p_frequency: 'annual' }
  await owner.client.rpc('change_pay', { ...raise, p_id: crypto.randomUUID(), p_from: '2026-10-20' }).throwOnError()
  expect((await move(id, 'approved')).error?.message).toContain('Calculate')
})

it('pays the last week of somebody by the hour with the month after', async () => {
  const gone = { user_id: owner.userId, employment_status: 'terminated', end_date: '2026-10-30' }
  await backend.from('employees').update(gone).eq('id', hourly).throwOnError()
  // The last day is Friday, 30 October, but the week ends on Sunday, 1 November, and so falls to
  // the November run. The sheet is approved without ready_to_pay, and at first that run leaves its
  // 8 hours out and names the week.
  const week = { user_id: owner.userId, period_start: '2026-10-26', period_end: '2026-11-01', total_seconds: 28_800 }
  const sheet = { ...newRow(), ...week, status: 'approved' }
  await backend.from('timesheet_submissions').insert(sheet).throwOnError()
  const id = await newRun({ pay_period_start: '2026-11-01', pay_period_end: '2026-11-30', payment_date: '2026-11-30' })
  await calculate(id)
  expect((await slipsOf(id)).find(({ employee_id }) => employee_id === hourly)).toBeUndefined()
  const { data: open } = await owner.client.from('pay_runs').select('left_out').eq('id', id).single().throwOnError()
  const waiting = { employee_id: hourly, name: 'Ola', reason: 'no_hours', detail: '2026-10-26/2026-11-01' }
  expect(open.left_out).toContainEqual(waiting)
  // Whoever runs payroll pays them all the same, and the open run hears of it.
  const wish = { p_pay_run_id: id, p_employee_id: hourly }
  // Somebody who doesn't run payroll gets 0 and no error, and nothing is taken in. After the
  // owner's call the 8 hours are paid: 8 × 20 = 160.
  expect((await viewer.client.rpc('take_in_hours', wish).throwOnError()).data).toBe(0)
  expect((await owner.client.rpc('take_in_hours', wish).throwOnError()).data).toBe(1)
  expect((await move(id, 'approved')).error?.message).toContain('Calculate')
  await calculate(id)
  expect((await slipsOf(id)).find(({ employee_id }) => employee_id === hourly)?.gross_pay).toBe(160)
  // Hours that come once it is paid are neither paid by themselves nor forgotten: payroll is told.
  await move(id, 'approved').throwOnError()
  await backend.from('timesheet_submissions').update({ total_seconds: 36_000 }).eq('id', sheet.id).throwOnError()
  const again = { p_id: sheet.id, p_status: 'approved', p_ready_to_pay: true }
  // The sheet has grown from 8 to 10 hours since November was approved. December doesn't pay the
  // rest but reports it: 2 × 20 = 40.
  await admin.client.rpc('review_timesheet', again).throwOnError()
  const next = await newRun({
    pay_period_start: '2026-12-01',
    pay_period_end: '2026-12-31',
    payment_date: '2026-12-31',
  })
  await calculate(next)
  const { data: run } = await owner.client.from('pay_runs').select('differences').eq('id', next).single().throwOnError()
  expect(run.differences).toEqual([expect.objectContaining({ run_id: id, approved: 10, paid: 8, amount: 40 })])
})

it('declares an Australian run, which then stays as it is, and owes superannuation once', async () => {
  const melbourne = { ...newRow(), entity_name: 'Kiln Pty', currency: 'AUD', address: { country: 'AU' } }
  await backend.from('equity_entities').insert(melbourne).throwOnError()
  await employee({
    legal_name: 'Zoë',
    country: 'AU',
    salary_currency: 'AUD',
    salary_amount: 96_000,
    salary_frequency: 'annual',
    entity_id: melbourne.id,
  })
  await addTable('AU')
  const id = await newRun({ entity_id: melbourne.id })
  await calculate(id)
  await calculate(id)
  const accruals = await owner.client.from('super_accruals').select().eq('pay_run_id', id).throwOnError()
  // 96,000 / 12 = 8000, and 12 percent of that is 960. The run was calculated twice, so a single
  // row shows that calculating again doesn't add a second accrual.
  expect(accruals.data).toMatchObject([{ gross_pay: 8000, super_rate: 12, super_amount: 960, status: 'pending' }])
  await move(id, 'approved').throwOnError()
  await move(id, 'paid').throwOnError()
  // Status and gateway are not for the client to decide: what it sends is replaced by pending and
  // not_configured, and declared_by is filled in with the owner who sent it.
  const filing = { workspace_id: workspaceId, pay_run_id: id, status: 'filed', gateway: 'mine' }
  const filed = await owner.client.from('stp_filings').insert(filing).select().single().throwOnError()
  expect(filed.data).toMatchObject({ status: 'pending', gateway: 'not_configured', declared_by: owner.userId })
  expect((await move(id, 'draft')).error?.message).toContain('Filed through STP')
  // The Australian year ends with June, and so does its tax table.
  const month = async (first: string, last: string) => {
    const days = { pay_period_start: first, pay_period_end: last, payment_date: last }
    const next = await newRun({ entity_id: melbourne.id, ...days })
    await calculate(next)
    await move(next, 'approved')
    return (await slipsOf(next)).map(({ year_gross, tax }) => [year_gross, tax])
  }
  // July doesn't count June's 8000, because a new year has begun, while January adds its own to
  // July's: 16,000. Tax stays a quarter of the month's 8000.
  expect(await month('2026-07-01', '2026-07-31')).toEqual([[8000, 2000]])
  expect(await month('2027-01-01', '2027-01-31')).toEqual([[16_000, 2000]])
  expect(await month('2027-07-01', '2027-07-31')).toEqual([])
})

it('waits with the books for a rate of exchange, says so, and keeps whoever was paid', async () => {
  const zurich = { ...newRow(), entity_name: 'Kiln GmbH', currency: 'EUR', address: { country: 'CH' } }
  await backend.from('equity_entities').insert(zurich).throwOnError()
  // The salary is in CHF and the company's books are in EUR, so posting needs a rate, while
  // calculating and paying do not.
  const pay = { salary_currency: 'CHF', salary_amount: 7000, salary_frequency: 'monthly', entity_id: zurich.id }
  const paid = await employee({ legal_name: 'Urs', country: 'CH', ...pay })
  await addTable('CH')
  const id = await newRun({ entity_id: zurich.id, currency: 'CHF' })
  await calculate(id)
  // What somebody is taxed by has changed since.
  await owner.client.from('employees').update({ salary_amount: 8000 }).eq('id', paid).throwOnError()
  expect((await move(id, 'approved')).error?.message).toContain('Calculate')
  await calculate(id)
  await move(id, 'approved').throwOnError()
  await move(id, 'paid').throwOnError()
  // Without a rate the job posts nothing and writes the currencies and the day into books_problem.
  // The run stays paid, and the next job after the rate is entered posts it once and clears the
  // field.
  await runJobs('post-pay-run')
  const problem = async () =>
    (await owner.client.from('pay_runs').select('books_problem').eq('id', id).single().throwOnError()).data
  expect(await problem()).toEqual({ books_problem: 'no_rate CHF 2026-06-30 EUR' })
  const rate = { base_currency: 'CHF', target_currency: 'EUR', rate: 2 }
  await owner.client
    .from('currency_exchange_rates')
    .insert({ ...newRow(), ...rate, effective_date: '2026-06-30' })
    .throwOnError()
  await runJobs('post-pay-run')
  expect(await problem()).toEqual({ books_problem: null })
  const entries = owner.client.from('journal_entries').select('source_id').eq('source_id', id).throwOnError()
  expect((await entries).data).toHaveLength(1)
  expect((await owner.client.from('employees').delete().eq('id', paid)).error?.message).toContain('payslips')
})

it('puts a true tax table in the place of an invented one, and one payslip in that of a deleted run', async () => {
  const invented = [
    { min: 0, max: 8000, rate: 0 },
    { min: 8000, max: 36_000, rate: 17.5 },
    { min: 36_000, max: 68_000, rate: 29 },
    { min: 68_000, max: null, rate: 38 },
  ]
  const table = { name: 'Sample table, Iceland', country_code: 'IS', tax_year: 2026 }
  const former = { ...newRow(), ...table, brackets: invented, is_active: false }
  await owner.client.from('payroll_tax_jurisdictions').insert(former).throwOnError()
  const offered = { ...table, name: 'Iceland', brackets: [{ min: 0, max: null, rate: 31 }], is_active: true }
  const checked = { ...offered, checked_on: '2026-01-02' }
  // A day of checking alone is refused: the same table is accepted below once it names its source
  // as well.
  expect((await backend.from('platform_tax_jurisdictions').insert(checked)).error).toBeTruthy()
  await backend
    .from('platform_tax_jurisdictions')
    .insert({ ...checked, source: 'skatturinn.example' })
    .throwOnError()
  const wish = { p_workspace_id: workspaceId, p_country_code: 'IS' }
  expect((await owner.client.rpc('import_platform_tax_data', wish).throwOnError()).data).toBe(1)
  const own = owner.client.from('payroll_tax_jurisdictions').select('name, is_active').eq('country_code', 'IS')
  // A single row is left, so the import has taken the place of the inactive sample table and not
  // added a second one beside it.
  expect((await own.throwOnError()).data).toEqual([{ name: 'Iceland', is_active: true }])

  const period = { pay_period_start: '2026-02-01', pay_period_end: '2026-02-28', payment_date: '2026-02-28' }
  const pay = async () => {
    const id = await newRun(period)
    await calculate(id)
    await move(id, 'approved').throwOnError()
    await move(id, 'paid').throwOnError()
    return id
  }
  const first = await pay()
  await move(first, 'draft').throwOnError()
  await owner.client.from('pay_runs').delete().eq('id', first).throwOnError()
  // Searches by pay_day, because pay_run_id becomes null when the run is deleted. The payslip
  // outlives its run, and paying the same month again replaces it, so there is one for February
  // and not two.
  const slips = () => viewer.client.from('payslips').select('pay_run_id').eq('pay_day', '2026-02-28').throwOnError()
  expect((await slips()).data).toEqual([{ pay_run_id: null }])
  const next = await pay()
  expect((await slips()).data).toEqual([{ pay_run_id: next }])
})
