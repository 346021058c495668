import { repeatedJob } from '~/backend/server/jobs/job'

/** Tells operators when mail does not leave. */
export default repeatedJob(5, ({ finish }) => finish((sql) => sql.query('select internal.watch_mail()')))
