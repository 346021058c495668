import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

/** A company and its day together, since each day is a transaction of its own. */
const days = `select concat(workspace_id, ' ', day) as id from internal.days_to_sum_up()`

/** Sums up for Insights the days that are over, in the first hours after the midnight of each workspace. */
export default repeatedJob(4 * 60, (call) =>
  forEachCompany(call, days, (sql, id) => sql.query('select internal.take_snapshots($1, $2)', id.split(' '))),
)
