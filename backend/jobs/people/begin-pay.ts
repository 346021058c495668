import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Where it is another day than here, it may have begun already. */
const changing = `
  select distinct workspace_id as id from employee_compensation_history where effective_date between current_date - 8 and current_date + 1`

/** A change of pay that was entered ahead holds from its day on. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, changing, (sql, id) => sql.query('select internal.apply_pay(company => $1)', [id])),
)
