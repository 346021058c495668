import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const waiting = `
  select q.id from hub_email_sequences q join contact_segments l on l.id = q.list_id and l.is_dynamic
  where q.status = 'active' and q.trigger_type = 'list_added'`

/** Begins sequences for whoever has come to meet the conditions of their list: each on its own, so that a long one holds up no other. */
export default repeatedJob(5, (call) =>
  forEachCompany(call, waiting, (sql, id) => sql.query('select internal.follow_list($1, true)', [id])),
)
