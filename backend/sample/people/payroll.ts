/*
 * Loads pay runs without amounts, together with tax tables, hours, extra pay, invoices and
 * deductions, and then has the real payroll code calculate them. The runs of past months are also
 * marked as paid and posted, while this month's run is only calculated. Tax filings, super
 * accruals and log dates are set last, because they read what the finished runs have left behind.
 * Runs are found by ids built from texts such as 'Pay run 1 months ago', so rows and the later
 * steps must spell them alike.
 */
import { calculateRun } from '~/backend/functions/people/payroll/calculateRun'
import { quarterIsPaid, since } from '~/backend/sample/finance/books'
import type { Sql } from '~/backend/server/database/database'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { monthAt } from './payroll/months'

const yearOf = (start: SampleStart) => Number(start.day(0).slice(0, 4))

/** Invented scales, which say so on each payslip. */
const scale = {
  brackets: [
    { min: 0, max: 8000, rate: 0 },
    { min: 8000, max: 36_000, rate: 17.5 },
    { min: 36_000, max: 68_000, rate: 29 },
    { min: 68_000, max: null, rate: 38 },
  ],
  employee_contributions: [{ name: 'Social insurance', rate: 7.7 }],
  employer_contributions: [{ name: 'Employer tax', rate: 14.1 }],
}
/** Where contributions are no part of the tax. */
const plain = { employee_contributions: [], employer_contributions: [] }
/**
 * For 'AU' the two empty lists overwrite the contributions. For other codes the spread gets false,
 * which adds nothing, so 'NO' keeps both.
 */
const scaleOf = (code: string) => ({ ...scale, ...(code === 'AU' && plain) })

/** Her hours of last month were typed into its run, and the weeks were approved later: they come to four hours more. */
function lateWeeks(start: SampleStart) {
  const { pay_period_start, pay_period_end } = monthAt(start, -1)
  const dayAt = (time: number) => new Date(time).toISOString().slice(0, 10)
  const ends: number[] = []
  // Collects the Sundays of last month. Dates without a time are parsed as UTC and the weekday is
  // read in UTC, so steps of 24 hours never slip at a change of clocks.
  for (let time = Date.parse(pay_period_start); time <= Date.parse(pay_period_end); time += 86_400_000) {
    if (new Date(time).getUTCDay() === 0) ends.push(time)
  }
  // Each Sunday closes a week that began six days before, possibly in the month before. The 140.5
  // hours are split evenly, so their sum holds for any number of weeks: four Sundays give 35.125
  // hours or 126,450 seconds each, five give 28.1 hours. That is four more than the 136.5 typed
  // into the run.
  return ends.map((end, index) => ({
    id: sampleId(`Week ${index} of Ida Solheim`),
    workspace_id: halden,
    user_id: sampleId('Ida Solheim'),
    period_start: dayAt(end - 6 * 86_400_000),
    period_end: dayAt(end),
    total_seconds: (140.5 / ends.length) * 3600,
    status: 'approved',
    reviewed_at: start.at(-1, '16:00'),
    ready_to_pay: true,
  }))
}

/** So many months ago. The last one comes first: a run looks through all that were paid before it, which takes its time. */
const paidMonths = Array.from({ length: since.pay }, (_, index) => index + 1)

const regular = { workspace_id: halden, run_type: 'regular', pay_frequency: 'monthly' }

async function payMonths(sql: Sql, start: SampleStart) {
  // The employees are loaded by another sample, so the two in Melbourne are linked to the fund by
  // an update.
  await sql.query('update employees set super_fund_id = $1 where entity_id = $2', [
    sampleId('Sample Super'),
    sampleId('Halden Ceramics Pty Ltd'),
  ])
  // Calculates one run on behalf of Leila. Without a status it ends there; with one, the run is
  // also approved, moved on to that status and posted.
  const finish = async (name: string, status?: string) => {
    const id = sampleId(name)
    await calculateRun(sql, id, sampleId('Leila Hassan'))
    if (!status) return
    // The run goes through 'approved' in a statement of its own before it gets its last status, so
    // the table sees both changes one after the other.
    await sql.query(`update pay_runs set status = 'approved' where id = $1`, [id])
    await sql.query(`update pay_runs set status = $2, approved_by = $3, processed_by = $3 where id = $1`, [
      id,
      status,
      sampleId('Maya Okafor'),
    ])
    // Posting follows the calculation and the last status, so it finds the run with its amounts
    // and as paid.
    await sql.query('select internal.post_pay_run($1)', [id])
  }
  for (const months of paidMonths) {
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    await finish(`Pay run ${months} months ago`, 'paid')
    // oxlint-disable-next-line no-await-in-loop
    await finish(`Pay run of Melbourne ${months} months ago`, 'paid')
  }
  // No status is given, so this month's run stays unpaid and unposted. Melbourne has no run for
  // this month, as its rows are made from paidMonths only.
  await finish('Pay run 0 months ago')
  // Makes one filing for each Melbourne run, declared at the time it was processed. It has to
  // follow the loop, because processed_at is copied from the runs.
  await sql.query(
    `insert into stp_filings (workspace_id, pay_run_id, declared_by, declared_at)
     select workspace_id, id, $2, processed_at from pay_runs where entity_id = $1`,
    [sampleId('Halden Ceramics Pty Ltd'), sampleId('Leila Hassan')],
  )
  // A quarter counts as remitted once its first day plus the quarterIsPaid interval lies before
  // today. A payment on 31 May is thus counted from 1 April, not from its own date. Accruals of
  // later quarters keep their status.
  await sql.query(
    `update super_accruals a set status = 'remitted', remitted_via = 'manual', remitted_at = date_trunc('quarter', r.payment_date) + $2::interval
     from pay_runs r where r.id = a.pay_run_id and date_trunc('quarter', r.payment_date) + $2::interval < $1::date`,
    [start.day(0), quarterIsPaid],
  )
  // Moves log entries of paid runs to the time when the run was processed. Entries of the run that
  // is only calculated keep their date.
  await sql.query(
    `update activity_log a set created_at = r.processed_at from pay_runs r where a.details ->> 'entity_id' = r.id::text and r.status = 'paid'`,
  )
  // Only Piotr's invoice is posted, the one loaded as paid; Signe's is still submitted.
  await sql.query('select internal.post_contractor_invoice($1)', [sampleId('Work of Piotr Łuk')])
}

export default sample({
  // Tax tables cover last year, this one and the next, since paid months can reach back over New
  // Year. Ida's hours are 136.5 for last month (132.5 + 1 × 4) and 132.5 for this one. The bonus
  // of Tomas is never calculated in payMonths, so its totals of 450 are typed in and have to match
  // his bonus_amount. Invoices count up from 21 and go back 20 days each, so Piotr's is issued 26
  // days ago, before its payment 12 days ago.
  rows: (start) => ({
    payroll_tax_jurisdictions: ['NO', 'AU'].flatMap((code) =>
      [-1, 0, 1].map((offset) => ({
        id: sampleId(`Tax table ${code} ${yearOf(start) + offset}`),
        workspace_id: halden,
        name: 'Sample table',
        country_code: code,
        tax_year: yearOf(start) + offset,
        ...scaleOf(code),
      })),
    ),
    super_funds: [{ id: sampleId('Sample Super'), workspace_id: halden, fund_name: 'Sample Super' }],
    pay_runs: [
      ...[0, ...paidMonths].map((months) => ({
        ...regular,
        ...monthAt(start, -months),
        id: sampleId(`Pay run ${months} months ago`),
        entity_id: sampleId('Halden Ceramics AS'),
        currency: 'EUR',
        created_at: start.at(-months * 30 - 3, '09:00'),
      })),
      ...paidMonths.map((months) => ({
        ...regular,
        ...monthAt(start, -months),
        id: sampleId(`Pay run of Melbourne ${months} months ago`),
        entity_id: sampleId('Halden Ceramics Pty Ltd'),
        currency: 'AUD',
        created_at: start.at(-months * 30 - 3, '10:00'),
      })),
      {
        workspace_id: halden,
        id: sampleId('Bonus of Tomas'),
        entity_id: sampleId('Halden Ceramics AS'),
        employee_id: sampleId('Employee Tomas Novak'),
        run_type: 'bonus',
        pay_frequency: 'off-cycle',
        pay_period_start: start.day(0),
        pay_period_end: start.day(0),
        payment_date: start.day(0),
        currency: 'EUR',
        total_gross: 450,
        total_net: 450,
        employee_count: 1,
        notes: JSON.stringify({ employeeName: 'Tomas Novak', reason: 'Night shifts during the repair' }),
      },
    ],
    timesheet_submissions: lateWeeks(start),
    pay_run_variable_pay: [
      ...[1, 0].map((months) => ({
        run: `Pay run ${months} months ago`,
        name: 'Ida Solheim',
        hours: 132.5 + months * 4,
      })),
      { run: 'Pay run 0 months ago', name: 'Jonas Lind', commission_amount: 640 },
      { run: 'Pay run 0 months ago', name: 'Priya Raman', commission_amount: 210.5 },
      { run: 'Bonus of Tomas', name: 'Tomas Novak', bonus_amount: 450 },
    ].map(({ run, name, ...pay }) => ({
      id: sampleId(`Extra pay of ${name} in ${run}`),
      workspace_id: halden,
      pay_run_id: sampleId(run),
      employee_id: sampleId(`Employee ${name}`),
      ...pay,
    })),
    contractor_invoices: [
      {
        contractor_name: 'Signe Dahl',
        description: 'Photos of the autumn glazes',
        amount: 1280.5,
        status: 'submitted',
      },
      { contractor_name: 'Piotr Łuk', description: 'New bricks for kiln two', amount: 2140, status: 'paid' },
    ].map((invoice, index) => ({
      ...invoice,
      id: sampleId(`Work of ${invoice.contractor_name}`),
      workspace_id: halden,
      invoice_number: `${index + 21}`,
      currency: 'EUR',
      net_amount: invoice.amount,
      issue_date: start.day(-6 - index * 20),
      paid_at: invoice.status === 'paid' ? start.at(-12, '10:00') : null,
    })),
    employee_deductions: [
      {
        id: sampleId('Loan of Tomas'),
        workspace_id: halden,
        employee_id: sampleId('Employee Tomas Novak'),
        deduction_type: 'loan',
        name: 'Loan for the move',
        amount: 45,
        total_amount: 900,
        effective_date: start.day(-200),
      },
    ],
  }),
  afterwards: payMonths,
})
