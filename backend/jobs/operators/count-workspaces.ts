import { countWorkspaces } from '~/backend/functions/operators/directory/countWorkspaces'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Says every night how much there is in each workspace, and which of them invites or stores far more than the others. */
export default repeatedJob(24 * 60, async ({ asService, finish }) => {
  await countWorkspaces(asService)
  await finish((sql) => sql.query('select internal.flag_limits()'))
})
