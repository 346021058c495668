import * as v from 'valibot'
import { startRender } from '~/backend/functions/marketing/videos/renderVideo'
import { job } from '~/backend/server/jobs/job'

/** Has a video of a new campaign made. What fails stands on the board, where somebody starts it again. */
export default job(v.object({ job_id: v.string() }), ({ job_id }, { asService }) =>
  startRender(asService, job_id).catch(() => null),
)
