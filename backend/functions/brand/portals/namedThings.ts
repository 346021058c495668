import type { Sql } from '~/backend/server/database/database'
import {
  referencesOf,
  type PortalBlock,
  type PortalReference,
  type ReferenceKind,
} from '~/packages/core/portals/portal'

/** Something that a portal may hand out, with the collection in which it lies. */
export type NamedThing = { kind: ReferenceKind; id: string; parent: string | null }
export type NamedThings = { [blockId: string]: NamedThing[] | undefined }

export type Naming = {
  things: NamedThings
  /** Files that may not be handed to people outside. */
  withheld: { block: string; id: string; name: string; needsApproval: boolean }[]
  /** What the blocks name, by id, for those who choose. */
  names: { [id: string]: string | undefined }
}

const named = `
  named as materialized (
    select b ->> 'id' as block, item.place, item.said ->> 'kind' as kind, (item.said ->> 'id')::uuid as id
    from jsonb_array_elements($2::jsonb) b, jsonb_array_elements(b -> 'items') with ordinality item (said, place)
  )`

/* Folders and collections stand for what lies in them at the moment, the newest first. */
const everything = `
  with ${named}, files as materialized (
    select n.block, n.place, a.id, null::uuid as parent, a.name, a.created_at from named n join assets a on n.kind = 'file' and a.id = n.id
    where a.workspace_id = $1 and a.state <> 'deleted' and a.design_id is null
    union all
    select n.block, n.place, a.id, null, a.name, a.created_at from named n join assets a on n.kind = 'folder' and a.folder_id = n.id
    where a.workspace_id = $1 and a.state <> 'deleted' and a.design_id is null
    union all
    select n.block, n.place, a.id, n.id, a.name, i.created_at from named n join collection_items i on n.kind = 'collection' and i.collection_id = n.id
      join assets a on a.id = i.asset_id
    where a.workspace_id = $1 and a.state <> 'deleted' and a.design_id is null
  ), open as materialized (
    select id from shareable_files(array(select id from files where id not in (
      select a.id from assets a where a.folder_id in (select binned_folders($1))))) id
  )
  select block, place, 'file' as kind, id, parent, name, created_at, id in (select id from open) as is_open from files
  union all
  select n.block, n.place, 'collection', c.id, null, c.name, null, true from named n join collections c on n.kind = 'collection' and c.id = n.id
  where c.workspace_id = $1
  union all
  select n.block, n.place, 'brand', b.id, null, b.name, b.created_at, true
  from named n join brand_hub_assets b on n.kind = 'brand' and b.id = n.id or n.kind = 'brand_folder' and b.folder_id = n.id
  where b.workspace_id = $1 and b.asset_class <> 'font'
  union all
  select n.block, n.place, 'template', t.id, null, coalesce(t.title_en, t.name), t.created_at, true
  from named n join design_templates t on n.kind = 'template' and t.id = n.id
  where (t.workspace_id = $1 or t.scope = 'master') and t.status is distinct from 'draft' and t.status is distinct from 'binned'
  union all
  select n.block, n.place, 'template_collection', c.id, null, c.name, null, true
  from named n join workspace_template_collections c on n.kind = 'template_collection' and c.id = n.id where c.workspace_id = $1
  union all
  select n.block, n.place, 'template', t.id, c.id, coalesce(t.title_en, t.name), t.created_at, true
  from named n join workspace_template_collections c on n.kind = 'template_collection' and c.id = n.id
    join design_templates t on t.workspace_id = $1 and t.scope = 'tenant' and c.name in (t.category, t.subcategory)
  where t.status is distinct from 'draft' and t.status is distinct from 'binned'
  union all
  select n.block, n.place, 'product', p.id, null, p.name, null, true
  from named n join products p on n.kind = 'product' and p.id = n.id where p.workspace_id = $1 and p.is_active is not false
  order by place, created_at desc nulls first, id`

const namesOfFolders = `
  with ${named}
  select n.id, coalesce(f.name, b.name) as name from named n
    left join folders f on n.kind = 'folder' and f.id = n.id left join brand_hub_folders b on n.kind = 'brand_folder' and b.id = n.id
  where n.kind in ('folder', 'brand_folder') and $1 in (f.workspace_id, b.workspace_id)`

const logosOfKit = `
  select b.id from brand_kit_asset_refs r join brand_hub_assets b on b.id = r.asset_id
  where r.brand_kit_id = $1 and b.asset_class = 'logo' and b.file_url <> '' order by r.sort_order, b.id`

/** Tells files that somebody may still approve from those that are never shared. */
async function findApprovals(sql: Sql, { withheld }: Naming): Promise<void> {
  if (withheld.length === 0) return
  const asked = await sql.query<{ asset_id: string }>(
    `select r.asset_id from get_asset_rules($1) r join assets a on a.id = r.asset_id
     where r.share <> 'deny' and r.publish <> 'deny' and a.state not in ('draft', 'outdated', 'obsolete', 'archived')
       and (r.share = 'require_approval' or a.id in (select internal.unapproved_files($1, true)))`,
    [withheld.map(({ id }) => id)],
  )
  const ids = new Set(asked.map(({ asset_id }) => asset_id))
  for (const file of withheld) file.needsApproval = ids.has(file.id)
}

type Found = NamedThing & { block: string; name: string; is_open: boolean }

/** All that blocks name, as far as the caller sees it and may hand it on. Run it under the caller's rules. */
export async function nameThings(
  sql: Sql,
  workspaceId: string,
  kitId: string | null,
  blocks: PortalBlock[],
): Promise<Naming> {
  const logos = kitId ? await sql.query<{ id: string }>(logosOfKit, [kitId]) : []
  const itemsOf = (block: PortalBlock): PortalReference[] =>
    block.block_type === 'brand_kit' ? logos.map(({ id }) => ({ kind: 'brand', id })) : referencesOf(block)
  const items = blocks.map((block) => ({ id: block.id, items: itemsOf(block) }))
  const wanted = JSON.stringify(items)
  const isNamed = new Set(items.flatMap((block) => block.items.map(({ id }) => id)))
  const found = await sql.query<Found>(everything, [workspaceId, wanted])
  const folders = await sql.query<{ id: string; name: string }>(namesOfFolders, [workspaceId, wanted])
  const naming: Naming = { things: {}, withheld: [], names: {} }
  const seen = new Set<string>()
  for (const { block, kind, id, parent, name, is_open } of found) {
    if (isNamed.has(id)) naming.names[id] = name
    const key = `${block} ${parent} ${id}`
    if (seen.has(key)) continue
    seen.add(key)
    if (is_open) (naming.things[block] ??= []).push({ kind, id, parent })
    else naming.withheld.push({ block, id, name, needsApproval: false })
  }
  await findApprovals(sql, naming)
  for (const { id, name } of folders) naming.names[id] = name
  return naming
}
