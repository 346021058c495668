import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const idle = `type = 'webchat' and status = 'in-progress' and updated_at < now() - interval '12 hours'`

/** Ends chats on websites in which nobody has written for half a day. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, `select distinct workspace_id as id from hub_communication_logs where ${idle}`, (sql, id) =>
    sql.query(`update hub_communication_logs set status = 'completed' where workspace_id = $1 and ${idle}`, [id]),
  ),
)
