import { renderer } from '~/backend/functions/marketing/videos/renderVideo'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Videos that were planned before this copy had a renderer are made once it has one. */
export default repeatedJob(60, async ({ asService }) => {
  if (!renderer()) return
  await asService((sql) =>
    sql.query(`
      select internal.run_later('render-video-ad', jsonb_build_object('job_id', id), now(), id::text)
      from video_render_jobs where status = 'queued' and created_at < now() - interval '1 hour' limit 1000`),
  )
})
