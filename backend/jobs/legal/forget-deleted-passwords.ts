import { repeatedJob } from '~/backend/server/jobs/job'

/** Whoever deletes a password can take that back at once. A day later nothing of it is left. */
export default repeatedJob(60, ({ finish }) =>
  finish((sql) => sql.query(`delete from vault_items where deleted_at < now() - interval '1 day'`)),
)
