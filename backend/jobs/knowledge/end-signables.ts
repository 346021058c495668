import { repeatedJob } from '~/backend/server/jobs/job'

/** Closes documents that were not signed until their last day, which ends where the workspace is. */
export default repeatedJob(60, ({ finish }) =>
  finish((sql) =>
    sql.query(
      `update signable_requests r set status = 'expired' where status in ('sent', 'viewed') and internal.is_signable_over(r)`,
    ),
  ),
)
