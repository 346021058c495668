import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const carrying = 'select distinct workspace_id as id from leave_policies where carry_over_max > 0'

/** New people, terms and years change what is brought along, too. */
export default repeatedJob(24 * 60, (call) =>
  forEachCompany(call, carrying, (sql, id) => sql.query('select internal.carry_leave($1)', [id])),
)
