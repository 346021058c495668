import { repeatedJob } from '~/backend/server/jobs/job'

/** Reminds people of certificates, policies and contracts by the rules that HR has set. Nobody hears twice in a day. */
export default repeatedJob(4 * 60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.remind_hr()')
  }),
)
