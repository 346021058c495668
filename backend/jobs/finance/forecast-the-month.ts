import { repeatedJob } from '~/backend/server/jobs/job'

/** On the first day of a month: what each company may expect of it. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.make_rolling_forecasts()')
  }),
)
