import { repeatedJob } from '~/backend/server/jobs/job'

/** An import goes on as long as its page is open. One that no longer moves has lost it. */
const end = `
  update import_runs set status = 'failed', problem = 'closed'
  where status = 'running' and updated_at < now() - interval '5 minutes'`

export default repeatedJob(5, ({ finish }) => finish((sql) => sql.query(end)))
