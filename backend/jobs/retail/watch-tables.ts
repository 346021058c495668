import { repeatedJob } from '~/backend/server/jobs/job'

/** Tells the floor of guests who wait too long. */
export default repeatedJob(1, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.watch_tables()')
  }),
)
