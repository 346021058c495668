import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

type Done = { kind: string; title: string; changed: number; unchanged: number; waiting: string[] }

/** What became of a change, and the published pages whose visitors still see the brand as it was. Of one that was taken back they may have seen nothing. */
const done = `
  select j.kind, j.title, count(o ->> 'after')::int as changed, (count(*) - count(o ->> 'after'))::int as unchanged,
    coalesce(array_agg(o ->> 'name' order by place) filter (where o ->> 'left' = 'unpublished'
      or w.published_version < (o ->> 'after')::int and (j.kind <> 'brand_undo' or w.published_version >= v.version_number)
      or o ? 'after' and f.shared_film_at < j.created_at and (j.kind <> 'brand_undo' or f.shared_film_at >= v.created_at)), '{}') as waiting
  from background_jobs j cross join jsonb_array_elements(j.result) with ordinality one (o, place)
    left join websites w on w.canvas_design_id = (o ->> 'id')::uuid and w.publication is not null
    left join video_projects f on f.id = (o ->> 'id')::uuid and f.shared_film is not null
    left join design_versions v on (v.workspace_id, v.design_id, v.version_number) = (j.workspace_id, (o ->> 'id')::uuid, (o ->> 'before')::int)
  where j.id = $1 group by j.id`
const tell = `
  insert into notifications (user_id, workspace_id, type, title, message, link, dedupe_key)
  select user_id, workspace_id, 'brand_change', $2, $3, href, 'brand ' || id from background_jobs where id = $1 on conflict do nothing`

/** Tells whoever changed the brand how far it has come. */
export default job(v.object({ id: v.string() }), ({ id }, { finish }) =>
  finish(async (sql) => {
    const [found] = await sql.query<Done>(done, [id])
    if (!found) return
    const { kind, title, changed, unchanged, waiting } = found
    const what =
      kind === 'brand_undo' ? `The change of “${title}” was taken back` : `“${title}” was changed in your designs`
    const rest = waiting.length > 0 ? `. Still to be published: ${waiting.join(', ')}` : ''
    const left = unchanged > 0 && !rest ? `, ${unchanged} left as they were` : ''
    await sql.query(tell, [id, what, `${changed} updated${left}${rest}`])
  }),
)
