import { repeatedJob } from '~/backend/server/jobs/job'

/** Closes documents that were not signed until their last day, which ends where the workspace is. */
export default repeatedJob(60, ({ finish }) =>
  finish((sql) =>
    sql.query(
      // No place is more than a day ahead of UTC, so only few ask for the clock of their workspace.
      `update signable_requests r set status = 'expired'
       where status in ('sent', 'viewed') and valid_until <= (now() at time zone 'UTC')::date and internal.is_signable_over(r)`,
    ),
  ),
)
