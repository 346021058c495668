import { keepNextSteps } from '~/backend/functions/growth/health/keepNextStep'
import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const asked = `
  select id from workspaces where deleted_at is null and id in (select workspace_id from hub_customer_states)`

/** Looks every day at the customers of those workspaces that have asked for it once. */
export default repeatedJob(24 * 60, (call) =>
  forEachCompany(call, asked, async (sql, id) => {
    await sql.query('select internal.assess_customers($1)', [id])
    await keepNextSteps(sql, id)
  }),
)
