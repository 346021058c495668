import { repeatedJob } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

/** Reminds of invoices that come back, and makes those whose day has come. Each is mailed by a job of its own. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.remind_of_recurring_invoices()')
    const made = await sql.query<{ invoice_id: string; auto_send: boolean }>(
      'select * from internal.issue_recurring_invoices()',
    )
    for (const { invoice_id, auto_send } of made) {
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      if (auto_send) await runLater(sql, 'send-recurring-invoice', { invoice_id })
    }
  }),
)
