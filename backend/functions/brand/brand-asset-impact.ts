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

type Wearing = { id: string; kind: 'template' | 'design'; has_design: boolean }
type Known = {
  id: string
  name: string
  thumbnail_url: string | null
  updated_at: string
  folder_id: string | null
  can_edit: boolean
}

const wearing = `
  select coalesce(u.design_id, u.template_id) as id, u.design_id is not null as has_design,
    case when u.template_id is not null or d.book_type = 'template' then 'template' else 'design' end as kind
  from brand_asset_uses u left join workspace_design_projects d on d.id = u.design_id left join design_templates t on t.id = u.template_id
  where u.workspace_id = $1 and d.trashed_at is null and t.status is distinct from 'binned' and u.uses && $2::text[] limit 5000`
const known = `
  select id, name, thumbnail_url, updated_at, folder_id, may_edit_project(id) as can_edit
  from workspace_design_projects where id = any ($1)
  union all
  select id, coalesce(title_en, name), thumbnail_url, updated_at, null, workspace_id in (select my_workspaces('create', 'contribute'))
  from design_templates where id = any ($2)`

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
  const idsOf = (hasDesign: boolean) => found.filter((one) => one.has_design === hasDesign).map(({ id }) => id)
  const rows = await asCaller((sql) => sql.query<Known>(known, [idsOf(true), idsOf(false)]))
  const byId = new Map(rows.map((row) => [row.id, row]))
  const unknown = { name: '', thumbnail_url: null, updated_at: '', folder_id: null, can_edit: false }
  const designs = found.map(({ id, kind }) => ({ ...unknown, id, kind, ...byId.get(id), can_open: byId.has(id) }))
  return {
    designs: designs.toSorted((one, other) => other.updated_at.localeCompare(one.updated_at)),
    truncated: waiting !== undefined,
  }
})
