import { repeatedJob } from '~/backend/server/jobs/job'

/** Lets the shares vest whose day has come. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.vest_shares()')
  }),
)
