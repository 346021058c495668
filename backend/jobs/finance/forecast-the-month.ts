import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const waiting = `
  select distinct workspace_id as id from equity_entities c
  where not exists (select from rolling_forecasts where entity_id = c.id and forecast_date = date_trunc('month', current_date)::date)`

/** On the first day of a month: what each company may expect of it. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, waiting, (sql, id) => sql.query('select internal.make_rolling_forecasts($1)', [id])),
)
