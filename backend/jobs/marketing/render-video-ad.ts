import * as v from 'valibot'
import { startRender } from '~/backend/functions/marketing/videos/renderVideo'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

/** Has a video of a new campaign made. What fails stands on the board, where somebody starts it again. */
export default job(v.object({ job_id: v.string() }), async ({ job_id }, { asService, finish }) => {
  const render_id = await startRender(asService, job_id).catch(() => null)
  if (!render_id) return
  const at = new Date(Date.now() + 20_000)
  await finish((sql) => runLater(sql, 'follow-video-ad', { job_id }, { at, key: job_id }))
})
