import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const wish = v.variant('action', [
  v.object({ action: v.literal('list'), workspace_id: id }),
  v.object({ action: v.literal('set_default'), workspace_id: id, id }),
  v.object({ action: v.literal('list_refs'), workspace_id: id, brand_kit_id: id }),
])

/** The kits of a workspace's brand, as far as the caller may see and change them. */
export default edgeFunction(async ({ request, asCaller }) => {
  const wanted = await readBody(request, wish)
  const { workspace_id } = wanted
  if (wanted.action === 'list') {
    const kits = 'select * from brand_kits where workspace_id = $1 order by created_at, id'
    return { data: await asCaller((sql) => sql.query(kits, [workspace_id])) }
  }
  if (wanted.action === 'list_refs') {
    const assets = `
      select id, asset_class, name, file_url, mime_type, data from brand_assets
      where workspace_id = $1 and brand_kit_id = $2 order by sort_order, created_at, id`
    return { data: { assets: await asCaller((sql) => sql.query(assets, [workspace_id, wanted.brand_kit_id])) } }
  }
  const change = 'update brand_kits set is_default = true where workspace_id = $1 and id = $2 returning *'
  const [kit] = await asCaller((sql) => sql.query(change, [workspace_id, wanted.id]))
  if (!kit) throw new FunctionProblem(403, 'You may not change the brand kits of this workspace')
  return { data: kit }
})
