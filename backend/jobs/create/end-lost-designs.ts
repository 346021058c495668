import { repeatedJob } from '~/backend/server/jobs/job'

/** A page that makes a design for each row of a table says every minute that it goes on. One that is silent was closed. */
const end = `
  update background_jobs set status = 'failed', progress = null
  where kind = 'design' and status = 'running' and updated_at < now() - interval '5 minutes'`

export default repeatedJob(5, ({ finish }) => finish((sql) => sql.query(end)))
