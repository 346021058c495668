import { repeatedJob } from '~/backend/server/jobs/job'

/** Lets the shares vest whose day has come, and ends options that nobody exercised in time. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.vest_shares(), internal.lapse_options()')
  }),
)
