import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const due = `
  select workspace_id as id from vesting_events where status = 'scheduled' and vesting_date <= internal.equity_today()
  union select workspace_id from equity_grants
  where expiration_date < internal.equity_today() and shares_exercised + shares_forfeited < shares_granted`

/** Lets the shares vest whose day has come, and ends options that nobody exercised in time. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, due, (sql, id) =>
    sql.query('select internal.vest_shares(company => $1), internal.lapse_options($1)', [id]),
  ),
)
