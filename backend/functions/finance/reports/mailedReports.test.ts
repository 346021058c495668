import { expect, it, vi } from 'vitest'
import { mailedReports } from '~/packages/core/reports/mailedReports'
import { backendItself, newTeam, runJobs, sentTo } from '~/tools/testPeople'

it('mails each report of the last month once its day has come, and plans the next one', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const invoice = { id: crypto.randomUUID(), workspace_id, currency: 'USD', tax_rate: 25, status: 'sent' }
  const items = [{ description: 'Plates', quantity: 1, unit_price: 1234 }]
  const dates = { issue_date: '2026-02-10', due_date: '2026-02-20' }
  await owner.client
    .from('invoices')
    .insert({ ...invoice, ...dates, items })
    .throwOnError()
  const payment = { p_invoice_id: invoice.id, p_paid_at: '2026-02-12T12:00:00Z' }
  await owner.client.rpc('post_invoice_to_gl', payment).throwOnError()

  const email = `${crypto.randomUUID()}@board.example`
  const schedule = { workspace_id, email_to: [email], day_of_month: 5 }
  const insert = (client: typeof owner.client) =>
    client.from('report_schedules').insert({ ...schedule, report_type: 'board' })
  expect((await insert(viewer.client)).error).toMatchObject({ code: '42501' })
  // Whoever plans one can't have it mailed at once.
  const { data: own } = await insert(owner.client).select('id, next_run_date').single().throwOnError()
  expect(own.next_run_date > new Date().toISOString().slice(0, 10)).toBe(true)
  await owner.client.from('report_schedules').delete().eq('id', own.id).throwOnError()

  const due = { ...schedule, created_by: owner.userId, next_run_date: '2026-03-05' }
  const all = mailedReports.map((report_type) => ({ ...due, report_type, format: 'csv' }))
  await backendItself()
    .from('report_schedules')
    .insert([...all, { ...due, report_type: 'profit_loss', format: 'pdf' }])
    .throwOnError()
  // What falls due while a company is suspended leaves once it is open again.
  const suspend = (is_suspended: boolean) =>
    backendItself().from('workspaces').update({ is_suspended }).eq('id', workspace_id).throwOnError()
  await suspend(true)
  await runJobs('plan-reports')
  await runJobs('plan-reports')
  await runJobs('send-report')
  expect(await sentTo(email)).toEqual([])
  await suspend(false)
  await runJobs('send-report')
  // Other tests may have begun some of them.
  const mails = await vi.waitFor(async () => {
    const sent = await sentTo(email)
    expect(sent).toHaveLength(mailedReports.length + 1)
    return sent
  }, 10_000)
  const files = await Promise.all(
    mails.map(async ({ attachments: [file] }) => {
      const { data } = await backendItself().storage.from('mail_assets').download(file!.path)
      return [file!.name, await data!.text()] as const
    }),
  )
  const written = Object.fromEntries(files)
  expect(written['Profit & Loss, Feb 2026.pdf']).toMatch(/^%PDF/)
  for (const [name, sum] of [
    ['Profit & Loss, Feb 2026.csv', 'Net Income,1234.00'],
    ['Balance Sheet, As of 28 February 2026.csv', 'Result of this year,1234.00'],
    ['General Ledger, Feb 2026.csv', '1234.00'],
    ['Trial Balance, As of 28 February 2026.csv', '1542.50'],
    ['Sales Tax, Feb 2026.csv', '25%,1234.00,308.50'],
    ['Board Report, As of 28 February 2026.csv', 'Net Income,1234.00'],
    ['Board Report, As of 28 February 2026.csv', 'Q1 2026,1234.00'],
  ]) {
    expect(written[name!], name).toContain(sum)
  }
})
