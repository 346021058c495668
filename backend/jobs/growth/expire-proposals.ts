import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const atATime = 100
const late = `status in ('sent', 'opened') and valid_until < now()`
const expire = `
  update hub_proposals set status = 'expired'
  where id in (select id from hub_proposals where workspace_id = $1 and ${late} limit ${atATime}) returning id`

/** Closes proposals that nobody has accepted in time. */
export default repeatedJob(60, (call) =>
  forEachCompany(
    call,
    `select distinct workspace_id as id from hub_proposals where ${late}`,
    async (sql, id) => (await sql.query(expire, [id])).length === atATime,
  ),
)
