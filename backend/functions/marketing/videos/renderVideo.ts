import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'

type Transaction = <T>(work: (sql: Sql) => Promise<T>) => Promise<T>
type Job = {
  id: string
  composition_id: string | null
  composition: unknown
  input_props: Record<string, unknown>
  keyword: string | null
  variant_label: string | null
  target_platform: string | null
}

/** Once, however often it is asked: what is under way is not begun again. */
const take = `
  update video_render_jobs j set status = 'rendering', started_at = now(), failure = null, render_id = null, output_url = null
  where id = $1 and (status in ('queued', 'failed', 'finished') or started_at < now() - interval '2 hours')
  returning id, composition_id, input_props, keyword, variant_label, target_platform,
    (select to_jsonb(p) from video_projects p where p.id = j.composition_id) as composition`

const end = 'update video_render_jobs set status = $2, render_id = $3, failure = $4 where id = $1'

const answered = v.object({ render_id: v.pipe(v.string(), v.nonEmpty()) })

/** The renderer in the cloud that this copy has an account with, if any. */
export function renderer() {
  const { VIDEO_RENDERER_ADDRESS: address, VIDEO_RENDERER_KEY: key = '' } = process.env
  if (!address) return undefined
  return (path: string, body?: object) =>
    fetch(`${address.replace(/\/$/, '')}/${path}`, {
      method: body ? 'POST' : 'GET',
      headers: { authorization: `Bearer ${key}`, 'content-type': 'application/json' },
      body: body && JSON.stringify(body),
      signal: AbortSignal.timeout(30_000),
    })
}

/** Has one video made. Without a renderer it waits again, and no id is answered. */
export async function startRender(asService: Transaction, id: string): Promise<string | null> {
  const [job] = await asService((sql) => sql.query<Job>(take, [id]))
  if (!job) return null
  const ask = renderer()
  if (!ask) {
    await asService((sql) => sql.query(end, [id, 'queued', null, null]))
    return null
  }
  try {
    const { _renderSettings: settings, ...input_props } = job.input_props
    const answer = await ask('renders', { ...job, input_props, settings })
    if (!answer.ok) throw new Error(`The renderer answered with ${answer.status}`)
    const { render_id } = v.parse(answered, await answer.json())
    await asService((sql) => sql.query(end, [id, 'rendering', render_id, null]))
    return render_id
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error)
    await asService((sql) => sql.query(end, [id, 'failed', null, reason]))
    throw error
  }
}
