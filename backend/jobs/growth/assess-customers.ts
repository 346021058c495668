import { keepNextSteps } from '~/backend/functions/growth/health/keepNextStep'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Looks every day at the customers of those workspaces that have asked for it once. */
export default repeatedJob(24 * 60, ({ finish }) =>
  finish(async (sql) => {
    const asked = await sql.query<{ id: string }>(`select id, internal.assess_customers(id) from workspaces
      where deleted_at is null and id in (select workspace_id from hub_customer_states)`)
    for (const { id } of asked) await keepNextSteps(sql, id)
  }),
)
