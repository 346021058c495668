import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { nameThings } from './portals/namedThings'
import { blocksIn, readDraft } from './portals/readDraft'

const body = v.object({ portal_id: v.pipe(v.string(), v.uuid()), publish: v.optional(v.boolean(), true) })

/** What the caller may show to everybody, as it stands now. */
const readCopy = (call: FunctionCall, id: string) =>
  call.asCaller(async (sql) => {
    const [mine] = await sql.query(
      `select from portals where id = $1 and workspace_id in (select my_workspaces('assets', 'contribute'))`,
      [id],
    )
    const draft = mine && (await readDraft(sql, id))
    if (!draft) throw new FunctionProblem(403, 'You may not publish this portal')
    const { portal, zones, kit } = draft
    const { things } = await nameThings(sql, portal.workspace_id, kit.id, blocksIn(zones))
    return { portal, things, content: { portal, zones, kit } }
  })

/** Shows visitors a portal as it stands now, or takes it offline. */
export default edgeFunction(async (call) => {
  const { portal_id: id, publish } = await readBody(call.request, body)
  const { portal, things, content } = await readCopy(call, id)
  if (publish && !portal.slug) throw new FunctionProblem(400, 'Portal slug is required before publishing.')
  return call.asService(async (sql) => {
    const [changed] = await sql.query<{ status: string; slug: string | null; published_at: string; updated_at: string }>(
      `update portals set status = $3, published_at = case when $3 = 'published' then now() end,
         settings = settings || '{"has_unpublished_changes": false}'
       where id = $1 and updated_at = $2::timestamptz
       returning status, slug, published_at::text, updated_at::text`,
      [id, portal.updated_at, publish ? 'published' : 'draft'],
    )
    if (!changed) throw new FunctionProblem(409, 'Somebody has just changed this portal. Try again')
    if (publish) {
      await sql.query(
        `insert into portal_publications (portal_id, workspace_id, content, things) values ($1, $2, $3, $4)
         on conflict (portal_id) do update set content = excluded.content, things = excluded.things`,
        [id, portal.workspace_id, JSON.stringify(content), JSON.stringify(things)],
      )
    }
    return { portal: changed }
  })
})
