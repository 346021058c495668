import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

const atATime = 50
const due = `
  select distinct workspace_id as id from recurring_invoices where is_active and next_issue_date <= internal.today_of(created_by)
    and workspace_id in (select id from workspaces where deleted_at is null and is_suspended is not true)`
const issue = 'select * from internal.issue_recurring_invoices($1, $2)'

/**
 * Reminds of invoices that come back, and makes those whose day has come. Each is mailed by a job of its own. A company that is deleted
 * or suspended writes none; once it is open again, what was due meanwhile follows.
 */
export default repeatedJob(60, async (call) => {
  await call.asService((sql) => sql.query('select internal.remind_of_recurring_invoices()'))
  await forEachCompany(call, due, async (sql, id) => {
    const made = await sql.query<{ invoice_id: string; auto_send: boolean }>(issue, [id, atATime])
    for (const { invoice_id, auto_send } of made) {
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      if (auto_send) await runLater(sql, 'send-recurring-invoice', { invoice_id })
    }
    return made.length === atATime
  })
})
