import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const atATime = 50
const due = `
  select distinct workspace_id as id from recurring_bills where is_active and next_run_date <= internal.today_of(created_by)
    and workspace_id in (select id from workspaces where deleted_at is null and is_suspended is not true)`
const fresh = `select distinct workspace_id as id from bills where not is_compared and status <> 'voided'`

/** Drafts the bills whose day has come, and finds new ones that look like one of a series. */
export default repeatedJob(60, async (call) => {
  await forEachCompany(call, due, async (sql, id) => {
    const [row] = await sql.query<{ made: number }>('select internal.issue_recurring_bills($1, $2) as made', [
      id,
      atATime,
    ])
    return row?.made === atATime
  })
  await forEachCompany(call, fresh, (sql, id) => sql.query('select internal.mark_bill_series($1)', [id]))
})
