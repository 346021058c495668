import * as v from 'valibot'
import { renderer } from '~/backend/functions/marketing/videos/renderVideo'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

const state = v.object({
  status: v.picklist(['rendering', 'finished', 'failed']),
  output_url: v.nullish(v.string()),
  error: v.nullish(v.string()),
})

/** Asks the renderer how far a video is, until it is made or has failed. */
export default job(v.object({ job_id: v.string() }), async ({ job_id }, { asService, finish }) => {
  const read = `select render_id from video_render_jobs where id = $1 and status = 'rendering' and render_id is not null`
  const [row] = await asService((sql) => sql.query<{ render_id: string }>(read, [job_id]))
  const ask = renderer()
  if (!row || !ask) return
  const answer = await ask(`renders/${encodeURIComponent(row.render_id)}`)
  if (!answer.ok) throw new Error(`The renderer answered with ${answer.status}`)
  const { status, output_url, error } = v.parse(state, await answer.json())
  await finish(async (sql) => {
    if (status === 'rendering') {
      await runLater(sql, 'follow-video-ad', { job_id }, { at: new Date(Date.now() + 20_000), key: job_id })
      return
    }
    await sql.query('update video_render_jobs set status = $2, output_url = $3, failure = $4 where id = $1', [
      job_id,
      status,
      output_url ?? null,
      error ?? null,
    ])
  })
})
