import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Where it is another day than here, people may have begun or left already. */
const changing = `
  select workspace_id as id from employees
  where employment_status = 'onboarding' and start_date <= current_date + 1 or employment_status is distinct from 'terminated' and end_date <= current_date
  union select workspace_id from lifecycle_journeys where journey_type = 'offboarding' and status = 'active'
  union select workspace_id from memberships where access_ends_at between now() - interval '30 days' and now()`

/** Whose last day is over has left: in lists, on the roster and for the workspace. Whose first one has come works here. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, changing, async (sql, id) => {
    await sql.query('select internal.end_employments($1)', [id])
    await sql.query('select internal.follow_ended_access($1)', [id])
    await sql.query('select internal.begin_employments(company => $1)', [id])
  }),
)
