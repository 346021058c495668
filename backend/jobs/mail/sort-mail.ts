import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const sorting = `
  select distinct workspace_id as id from mail_action_rules where enabled and (match_older_than_minutes is not null or match_is_read)`

/** Runs the rules that wait until a mail has some age, or was read. */
export default repeatedJob(5, (call) =>
  forEachCompany(call, sorting, (sql, id) => sql.query('select internal.sort_older_mail($1)', [id])),
)
