import { repeatedJob } from '~/backend/server/jobs/job'

/** Whose last day is over has left: in lists, on the roster and for the workspace. Whose first one has come works here. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.end_employments()')
    await sql.query('select internal.follow_ended_access()')
    await sql.query('select internal.begin_employments()')
  }),
)
