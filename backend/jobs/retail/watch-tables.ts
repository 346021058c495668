/*
 * Finds the workspaces with a table occupied, or a table order still new or in preparation, since
 * this time yesterday, and has the database check the tables of each.
 */
import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

/**
 * The union lists a workspace once, even if both halves find it.
 */
const serving = `
  select workspace_id as id from epos_tables where status = 'occupied' and occupied_at > now() - interval '1 day'
  union select workspace_id from epos_orders
  where kitchen_state in ('new', 'preparing') and table_id is not null and created_at > now() - interval '1 day'`

/** Tells the floor of guests who wait too long. */
export default repeatedJob(1, (call) =>
  forEachCompany(call, serving, (sql, id) => sql.query('select internal.watch_tables($1)', [id])),
)
