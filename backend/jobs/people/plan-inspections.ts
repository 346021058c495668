import { repeatedJob } from '~/backend/server/jobs/job'

/** Inspections that come back begin on their day. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.plan_inspections()')
  }),
)
