import { repeatedJob } from '~/backend/server/jobs/job'

/** New people, terms and years change what is brought along, too. */
export default repeatedJob(24 * 60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query(
      'select internal.carry_leave(workspace_id) from (select distinct workspace_id from leave_policies where carry_over_max > 0) rules',
    )
  }),
)
