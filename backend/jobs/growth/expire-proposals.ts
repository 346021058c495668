import { repeatedJob } from '~/backend/server/jobs/job'

/** Closes proposals that nobody has accepted in time. */
export default repeatedJob(60, ({ finish }) =>
  finish((sql) =>
    sql.query(`update hub_proposals set status = 'expired' where status in ('sent', 'opened') and valid_until < now()`),
  ),
)
