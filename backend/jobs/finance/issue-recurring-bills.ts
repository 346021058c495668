import { repeatedJob } from '~/backend/server/jobs/job'

/** Drafts the bills whose day has come, and finds new ones that look like one of a series. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.issue_recurring_bills()')
    await sql.query('select internal.mark_bill_series()')
  }),
)
