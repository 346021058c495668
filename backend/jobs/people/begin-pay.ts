import { repeatedJob } from '~/backend/server/jobs/job'

/** A change of pay that was entered ahead holds from its day on. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.apply_pay()')
  }),
)
