import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Reminds people of certificates, policies and contracts by the rules that HR has set. Nobody hears twice in a day. */
export default repeatedJob(4 * 60, (call) =>
  forEachCompany(call, 'select id from workspaces where deleted_at is null', (sql, id) =>
    sql.query('select internal.remind_hr($1)', [id]),
  ),
)
