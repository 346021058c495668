import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { marksOf } from './uses/wornBy'

const uuid = v.pipe(v.string(), v.uuid())
const value = v.pipe(v.string(), v.maxLength(200))
const wish = v.object({
  workspaceId: uuid,
  assetId: v.nullish(uuid),
  assetUrl: v.nullish(v.pipe(v.string(), v.maxLength(2000))),
  idField: v.optional(v.string()),
  colors: v.optional(v.pipe(v.array(value), v.maxLength(200))),
  fonts: v.optional(v.pipe(v.array(value), v.maxLength(200))),
})

type Wearing = { id: string; kind: 'template' | 'design' }
type Known = {
  id: string
  name: string
  thumbnail_url: string | null
  updated_at: string
  folder_id: string | null
  can_edit: boolean
}

const wearing = `
  select u.design_id as id, case when d.book_type = 'template' then 'template' else 'design' end as kind
  from brand_asset_uses u join workspace_design_projects d on d.id = u.design_id
  where d.workspace_id = $1 and d.trashed_at is null and u.uses && $2::text[] limit 5000`
const known = `
  select id, name, thumbnail_url, updated_at, folder_id, may_edit_project(id) as can_edit
  from workspace_design_projects where id = any ($1)`

/** The designs and templates that wear something of the brand. What is not the caller's to open has no name here. */
export default edgeFunction(async ({ request, asCaller, asService }) => {
  const { workspaceId, ...worn } = await readBody(request, wish)
  const marks = await asCaller(async (sql) => {
    const [isMember] = await sql.query(`select where $1 in (select my_workspaces('assets'))`, [workspaceId])
    if (!isMember) throw new FunctionProblem(403, 'You have no access to the brand here')
    return marksOf(sql, workspaceId, worn)
  })
  const [found, [waiting]] = await asService(async (sql) => [
    await sql.query<Wearing>(wearing, [workspaceId, marks]),
    await sql.query('select from brand_asset_uses where workspace_id = $1 and is_stale limit 1', [workspaceId]),
  ])
  const rows = await asCaller((sql) => sql.query<Known>(known, [found.map(({ id }) => id)]))
  const byId = new Map(rows.map((row) => [row.id, row]))
  const unknown = { name: '', thumbnail_url: null, updated_at: '', folder_id: null, can_edit: false }
  const designs = found.map((one) => ({ ...unknown, ...one, ...byId.get(one.id), can_open: byId.has(one.id) }))
  return {
    designs: designs.toSorted((one, other) => other.updated_at.localeCompare(one.updated_at)),
    truncated: waiting !== undefined,
  }
})
