import { repeatedJob } from '~/backend/server/jobs/job'

/** Whose last day is over has left: in lists, on the roster and for the workspace. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.end_employments()')
  }),
)
