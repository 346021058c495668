import { service, type Sql } from '~/backend/server/database/database'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { shownImages } from '~/packages/core/files/isShownImage'
import { portalPageSize, type PortalThing, type ShownBlock, type ShownBlocks } from '~/packages/core/portals/portal'
import type { NamedThing, NamedThings } from './namedThings'

/** Where pictures of a thing lie: a small one, a large one, the file itself. Keys are those of private files. */
type Row = PortalThing & { keys: (string | null)[] | null; pictures: (string | null)[] | null }

/* Files that were forbidden or taken away since the portal was published stay away. */
const details = `
  select 'file' as kind, a.id, a.name, null as description, a.type, a.metadata ->> 'mimeType' as mime_type, a.size::float8 as size,
    null::text[] as pictures, null::jsonb as colors, null::float8 as price, null as currency,
    (a.metadata ->> 'width')::float8 as width, (a.metadata ->> 'height')::float8 as height,
    array[case when a.metadata ->> 'thumbKey' like own.path then a.metadata ->> 'thumbKey' end,
      case when a.metadata ->> 'previewKey' like own.path then a.metadata ->> 'previewKey' end,
      case when a.metadata ->> 'mimeType' ~ '${shownImages.source}' then internal.stored_key(a.id) end] as keys
  from assets a cross join lateral (select a.workspace_id || '/assets/' || a.id || '/%' as path) own
  where a.id = any ($1) and internal.is_file_public(a.id)
  union all
  select 'collection', c.id, c.name, c.description, null, null, null, null, null, null, null, null, null, null
  from collections c where c.id = any ($1)
  union all
  select 'template_collection', c.id, c.name, c.description, null, null, null, null, null, null, null, null, null, null
  from workspace_template_collections c where c.id = any ($1)
  union all
  select 'brand', b.id, b.name, b.description, b.asset_class, b.mime_type, b.file_size,
    case when b.data ->> 'storageKey' is null then array[
      case when b.mime_type not like '%svg%' then '/storage/v1/object/public/brand-assets/' || (b.data ->> 'thumbKey') end,
      case when b.mime_type not like '%svg%' then '/storage/v1/object/public/brand-assets/' || (b.data ->> 'previewKey') end,
      case when b.mime_type ~ '${shownImages.source}' then b.file_url end] end,
    case when b.asset_class in ('color_palette', 'color_combination') then b.data -> 'colors' end, null, null,
    null, null, case when b.data ->> 'storageKey' like own.path then array[
      case when b.data ->> 'thumbKey' like own.path then b.data ->> 'thumbKey' end,
      case when b.data ->> 'previewKey' like own.path then b.data ->> 'previewKey' end,
      case when b.mime_type ~ '${shownImages.source}' then b.data ->> 'storageKey' end] end
  from brand_hub_assets b cross join lateral (select b.workspace_id || '/brand_hub_assets/' || b.id || '/%' as path) own
  where b.id = any ($1)
  union all
  select 'template', t.id, coalesce(t.title_en, t.name), null, t.project_type, null, null,
    array[null, null, coalesce(t.primary_thumbnail_ref, t.thumbnail_url)], null, null, null, t.width, t.height, null
  from design_templates t where t.id = any ($1) and t.status is distinct from 'binned' and t.status is distinct from 'draft'
  union all
  select 'product', p.id, p.name, p.description, p.type, null, null, array[null, null, p.image_url], null, p.price, p.currency, null, null, null
  from products p where p.id = any ($1) and p.is_active is not false`

/** As long as somebody looks at a page. */
const seconds = 4 * 3600

/** What visitors see of some things, by their ids. Those that have much room come with a large picture. */
async function readThings(
  call: FunctionCall,
  ids: string[],
  large = new Set<string>(),
): Promise<Map<string, PortalThing>> {
  if (ids.length === 0) return new Map()
  const rows = await call.asService((sql) => sql.query<Row>(details, [ids]))
  const choose = (id: string, places: (string | null)[] | null) => {
    const [small = null, big = null, whole = null] = places ?? []
    return (large.has(id) ? (big ?? whole ?? small) : (small ?? whole)) ?? undefined
  }
  const keys = rows.flatMap((row) => choose(row.id, row.keys) ?? [])
  const links = await publicLinks({ ...call, caller: service }, 'assets', keys, seconds)
  return new Map(
    rows.map(({ keys: own, pictures, ...thing }) => [
      thing.id,
      { ...thing, picture: choose(thing.id, pictures) ?? links[choose(thing.id, own) ?? ''] ?? null },
    ]),
  )
}

const within = (things: NamedThing[], parent: string | null) => things.filter((thing) => thing.parent === parent)

/** The first things of each block, as visitors see them. */
export async function showBlocks(call: FunctionCall, named: NamedThings): Promise<ShownBlocks> {
  const blocks = Object.entries(named).map(([id, things = []]) => ({ id, things, top: within(things, null) }))
  const first = blocks.flatMap(({ top }) => top.slice(0, portalPageSize).map((thing) => thing.id))
  // A collection shows the first thing that lies in it.
  const covers = new Map(
    blocks
      .flatMap(({ things }) => things.flatMap(({ id, parent }) => (parent ? [[parent, id] as const] : [])))
      .toReversed(),
  )
  const large = blocks.flatMap(({ top }) => (top.length <= 3 ? top.map(({ id }) => id) : []))
  const found = await readThings(call, [...new Set([...first, ...covers.values()])], new Set(large))
  const shown = blocks.map(({ id, things, top }): [string, ShownBlock] => [
    id,
    {
      total: top.length,
      things: top.slice(0, portalPageSize).flatMap((one) => {
        const thing = found.get(one.id)
        if (!thing) return []
        const count = things.filter(({ parent }) => parent === one.id).length
        const isHolder = one.kind === 'collection' || one.kind === 'template_collection'
        return [isHolder ? { ...thing, count, picture: found.get(covers.get(one.id) ?? '')?.picture ?? null } : thing]
      }),
    },
  ])
  return Object.fromEntries(shown)
}

const matching = `
  select id from (
    select id, name from assets where id = any ($1) union all select id, name from brand_hub_assets where id = any ($1)
    union all select id, coalesce(title_en, name) from design_templates where id = any ($1)
    union all select id, name from products where id = any ($1)
    union all select id, name from collections where id = any ($1)
    union all select id, name from workspace_template_collections where id = any ($1)
  ) named where name ilike '%' || literal_pattern($2) || '%'`

const findThings = async (sql: Sql, ids: string[], words: string) =>
  new Set((await sql.query<{ id: string }>(matching, [ids, words])).map(({ id }) => id))

export type Wish = { parent?: string | null; search?: string; offset?: number }

/** Further things of one block or collection, or those whose name has some words. */
export async function showMore(call: FunctionCall, things: NamedThing[], wish: Wish): Promise<ShownBlock> {
  const { parent = null, search = '', offset = 0 } = wish
  const words = search.trim()
  const there = within(things, parent)
  const found = words
    ? await call.asService((sql) =>
        findThings(
          sql,
          there.map(({ id }) => id),
          words,
        ),
      )
    : undefined
  const kept = found ? there.filter(({ id }) => found.has(id)) : there
  const page = kept.slice(offset, offset + portalPageSize)
  const shown = await readThings(
    call,
    page.map(({ id }) => id),
  )
  return { total: kept.length, things: page.flatMap(({ id }) => shown.get(id) ?? []) }
}
