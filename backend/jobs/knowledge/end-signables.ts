import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

/** No place is more than a day ahead of UTC, so only few ask for the clock of their workspace. */
const late = `status in ('sent', 'viewed') and valid_until <= (now() at time zone 'UTC')::date`
const end = `
  update signable_requests r set status = 'expired' where workspace_id = $1 and ${late} and internal.is_signable_over(r)`

/** Closes documents that were not signed until their last day, which ends where the workspace is. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, `select distinct workspace_id as id from signable_requests where ${late}`, (sql, id) =>
    sql.query(end, [id]),
  ),
)
