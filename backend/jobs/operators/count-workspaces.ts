import { countWorkspaces } from '~/backend/functions/operators/directory/countWorkspaces'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Says every night how much there is in each workspace. */
export default repeatedJob(24 * 60, ({ asService }) => countWorkspaces(asService))
