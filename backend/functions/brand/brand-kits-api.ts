import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Database } from '~/packages/db/database.types'

const id = v.pipe(v.string(), v.uuid())
/** As the editors keep them: a list of colours or fonts, or colours with their palettes. */
const parts = v.union([v.array(v.any()), v.record(v.string(), v.any())])
const content = {
  workspace_id: id,
  name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200)),
  colors: parts,
  fonts: parts,
}
const wish = v.variant('action', [
  v.object({ action: v.literal('create'), ...content }),
  v.object({ action: v.literal('update'), id, ...content }),
  v.object({ action: v.literal('list'), workspace_id: id }),
  v.object({ action: v.literal('set_default'), workspace_id: id, id }),
  v.object({ action: v.literal('list_refs'), workspace_id: id, brand_kit_id: id }),
  v.object({ action: v.literal('list_font_refs'), workspace_id: id, brand_kit_id: id }),
])

type Kit = Database['public']['Tables']['brand_kits']['Row']
type KitAsset = { id: string } & Pick<
  Database['public']['Views']['brand_assets']['Row'],
  'asset_class' | 'name' | 'file_url' | 'mime_type' | 'data'
>

const mayNot = 'You may not change the brand kits of this workspace'

/** The uploaded typefaces that a kit names, in its order. */
async function fontsOf(sql: Sql, workspaceId: string, kitId: string) {
  const named = `
    select f.id, f.name, coalesce(f.family_name, f.name) as family, f.name as display_name, 'workspace' as source,
      (min(n.place) - 1)::int as sort_order,
      (select coalesce(jsonb_agg(jsonb_build_object('weight', x.weight, 'style', x.style, 'url', x.file_url, 'is_archived', x.is_archived)
        order by x.weight, x.id), '[]') from font_variants x where x.family_id = f.id) as font_variants
    from brand_kits k
    cross join lateral jsonb_array_elements(case jsonb_typeof(k.fonts) when 'array' then k.fonts else '[]' end)
      with ordinality n (font, place)
    join font_families f on f.workspace_id = k.workspace_id and not coalesce(f.is_archived, false)
      and lower(coalesce(n.font ->> 'family', n.font #>> '{}')) in (lower(f.family_name), lower(f.name))
    where k.workspace_id = $1 and k.id = $2
    group by f.id order by min(n.place)`
  const rows = await sql.query<{ id: string; sort_order: number }>(named, [workspaceId, kitId])
  return {
    refs: rows.map(({ id: font_family_id, sort_order }) => ({ font_family_id, sort_order })),
    fonts: rows.map(({ sort_order: _place, ...font }) => font),
  }
}

/** The kits of a workspace's brand, as far as the caller may see and change them. */
export default edgeFunction(async ({ request, asCaller }) => {
  const wanted = await readBody(request, wish)
  const { workspace_id } = wanted
  if (wanted.action === 'list') {
    const kits = 'select * from brand_kits where workspace_id = $1 order by created_at, id'
    return { data: await asCaller((sql) => sql.query<Kit>(kits, [workspace_id])) }
  }
  if (wanted.action === 'list_refs') {
    const assets = `
      select id, asset_class, name, file_url, mime_type, data from brand_assets
      where workspace_id = $1 and brand_kit_id = $2 order by sort_order, created_at, id`
    return {
      data: { assets: await asCaller((sql) => sql.query<KitAsset>(assets, [workspace_id, wanted.brand_kit_id])) },
    }
  }
  if (wanted.action === 'list_font_refs') {
    return { data: await asCaller((sql) => fontsOf(sql, workspace_id, wanted.brand_kit_id)) }
  }
  if (wanted.action !== 'set_default') {
    const { name, colors, fonts } = wanted
    const values = [workspace_id, name, JSON.stringify(colors), JSON.stringify(fonts)]
    const [kept] = await asCaller((sql) =>
      wanted.action === 'create'
        ? sql.query<Kit>(
            `insert into brand_kits (workspace_id, name, colors, fonts)
             select $1::uuid, $2, $3::jsonb, $4::jsonb where $1::uuid in (select my_workspaces('assets', 'contribute')) returning *`,
            values,
          )
        : sql.query<Kit>(
            `update brand_kits set name = $2, colors = $3::jsonb, fonts = $4::jsonb
             where workspace_id = $1 and id = $5 returning *`,
            [...values, wanted.id],
          ),
    )
    if (!kept) throw new FunctionProblem(403, mayNot)
    return { data: kept }
  }
  const change = 'update brand_kits set is_default = true where workspace_id = $1 and id = $2 returning *'
  const [kit] = await asCaller((sql) => sql.query<Kit>(change, [workspace_id, wanted.id]))
  if (!kit) throw new FunctionProblem(403, mayNot)
  return { data: kit }
})
