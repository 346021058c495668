import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const atATime = 100
/** Where it is another day than here, their day may have come already. */
const due = `
  select workspace_id as id from plotvex_schedules where next_due <= current_date + 1
  union select workspace_id from plotvex_training_assignments where status = 'assigned' and due_date <= current_date
  union select workspace_id from plotvex_training_courses where requires_renewal`

/** Inspections that come back begin on their day. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, due, async (sql, id) => {
    const [row] = await sql.query<{ begun: number }>('select internal.plan_inspections($1, $2) as begun', [id, atATime])
    return row?.begun === atATime
  }),
)
