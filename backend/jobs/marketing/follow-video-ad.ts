import * as v from 'valibot'
import { followLater, renderer } from '~/backend/functions/marketing/videos/renderVideo'
import { job } from '~/backend/server/jobs/job'

const state = v.object({
  status: v.picklist(['rendering', 'finished', 'failed']),
  output_url: v.nullish(v.string()),
  error: v.nullish(v.string()),
})
type State = v.InferOutput<typeof state>

type Rendering = { render_id: string | null; is_silent: boolean; is_over: boolean }
const read = `
  select render_id, started_at < now() - interval '2 minutes' as is_silent, started_at < now() - interval '2 hours' as is_over
  from video_render_jobs where id = $1 and status = 'rendering'`

/** How far the renderer is. One that does not answer for two hours has lost it. */
async function stateOf({ render_id, is_silent, is_over }: Rendering): Promise<State> {
  const ask = renderer()
  if (is_over || !ask) return { status: 'failed', error: 'The renderer ran out of time' }
  if (!render_id) {
    return is_silent ? { status: 'failed', error: 'The renderer did not take this video' } : { status: 'rendering' }
  }
  const answer = await ask(`renders/${encodeURIComponent(render_id)}`)
  if (answer.status === 404) return { status: 'failed', error: 'The renderer does not know this video any more' }
  if (!answer.ok) throw new Error(`The renderer answered with ${answer.status}`)
  const found = v.parse(state, await answer.json())
  const isEmpty = found.status === 'finished' && !found.output_url
  return isEmpty ? { status: 'failed', error: 'The renderer gave no video back' } : found
}

/** Asks the renderer how far a video is, until it is made or has failed. */
export default job(v.object({ job_id: v.string() }), async ({ job_id }, { asService, finish }) => {
  const [row] = await asService((sql) => sql.query<Rendering>(read, [job_id]))
  if (!row) return
  const { status, output_url, error } = await stateOf(row)
  await finish(async (sql) => {
    if (status === 'rendering') return followLater(sql, job_id)
    await sql.query(
      `update video_render_jobs set status = $2, output_url = $3, failure = $4
       where id = $1 and status = 'rendering' and render_id is not distinct from $5`,
      [job_id, status, output_url ?? null, error ?? null, row.render_id],
    )
    return undefined
  })
})
