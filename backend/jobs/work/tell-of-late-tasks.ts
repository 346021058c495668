import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const asked = `
  select id from workspaces where deleted_at is null and id in (
    select workspace_id from memberships m where notification_escalation_enabled and reports_to is not null and is_live(m))`

/** Tells managers of the tasks that their people are late with, where the team has asked for it. */
export default repeatedJob(15, (call) =>
  forEachCompany(call, asked, (sql, id) => sql.query('select internal.tell_of_late_tasks($1)', [id])),
)
