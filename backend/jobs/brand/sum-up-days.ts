import { repeatedJob } from '~/backend/server/jobs/job'

/** Sums up for Insights the days that are over, in the first hours after the midnight of each workspace. */
export default repeatedJob(4 * 60, async ({ asService }) => {
  const days = await asService((sql) =>
    sql.query<{ workspace_id: string; day: string }>(
      'select workspace_id, day::text as day from internal.days_to_sum_up()',
    ),
  )
  for (const { workspace_id, day } of days)
    // oxlint-disable-next-line no-await-in-loop -- each is a transaction of its own
    await asService((sql) => sql.query('select internal.take_snapshots($1, $2)', [workspace_id, day]))
})
