import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { copyPortal, keepPublication } from './portals/publication'

const body = v.object({ portal_id: v.pipe(v.string(), v.uuid()), publish: v.optional(v.boolean(), true) })

/** What the caller may show to everybody, as it stands now. */
const readCopy = (call: FunctionCall, id: string) =>
  call.asCaller(async (sql) => {
    const [mine] = await sql.query(
      `select from portals where id = $1 and workspace_id in (select my_workspaces('assets', 'contribute'))`,
      [id],
    )
    const copy = mine && (await copyPortal(sql, id))
    if (!copy) throw new FunctionProblem(403, 'You may not publish this portal')
    return copy
  })

const change = `
  update portals set status = case when $3 then 'published' else 'draft' end, published_at = case when $3 then now() end,
    settings = settings || '{"has_unpublished_changes": false}',
    slug = case when $3 then coalesce(next_entrance ->> 'slug', slug) else slug end,
    audience_mode = case when $3 then coalesce(next_entrance ->> 'audience_mode', audience_mode) else audience_mode end,
    next_entrance = case when $3 then '{}' else next_entrance end
  where id = $1 and updated_at = $2::timestamptz
  returning status, slug, published_at::text, updated_at::text`

const isTaken = `select from portals where id = $1 and not check_portal_slug_available(next_entrance ->> 'slug', id)`

type Changed = { status: string; slug: string | null; published_at: string; updated_at: string }

/** Shows visitors a portal as it stands now, or takes it offline. */
export default edgeFunction(async (call) => {
  const { portal_id: id, publish } = await readBody(call.request, body)
  const copy = await readCopy(call, id)
  const { portal } = copy.content
  if (publish && !portal.slug) throw new FunctionProblem(400, 'Portal slug is required before publishing.')
  return call.asService(async (sql) => {
    if (publish && (await sql.query(isTaken, [id])).length > 0) throw new FunctionProblem(409, 'This address is taken')
    const [changed] = await sql.query<Changed>(change, [id, portal.updated_at, publish])
    if (!changed) throw new FunctionProblem(409, 'Somebody has just changed this portal. Try again')
    if (publish) await keepPublication(sql, copy)
    return { portal: changed }
  })
})
