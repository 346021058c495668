import type { Sql } from '~/backend/server/database/database'
import { brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import { colorKey, familyKey } from '~/packages/core/brand/brandUses'
import type { Json } from '~/packages/db/database.types'
import { namedFiles } from './marksIn'

/** What a record shows now, and what it showed when it was read before. */
export type Placing = {
  workspace_id: string
  relation: string
  record_id: string
  saved_by: string | null
  before: string[]
  uses: string[]
}

type BrandThing = {
  id: string
  name: string
  asset_class: string | null
  file_url: string | null
  colors: Json | null
  family: string | null
}

const projects = /^(video_projects|workspace_\w+_projects)$/
const isOfBrand = /^(asset|file|named|color|font):/
/** Black and white are in every design, whatever its palette. */
const anybodys = new Set(['#000000', '#FFFFFF'])

const brand = `
  select id, coalesce(title, name) as name, asset_class, file_url, case asset_class when 'color_palette' then data end as colors,
    case asset_class when 'font' then name end as family
  from brand_hub_assets where workspace_id = $1
  union all
  select id, coalesce(name, family_name), 'font', null, null, coalesce(family_name, name)
  from font_families where workspace_id = $1 and is_archived is not true`

/** Files that the team shares. Whoever uploads a picture to place it has used nothing that was there. */
const library = `
  select distinct a.id, a.name from asset_versions v join assets a on a.id = v.asset_id
  where a.workspace_id = $1 and v.storage_key = any ($2) and a.design_id is null and project_of_file(a.source_integration) is null
    and a.created_at < now() - interval '1 hour' and internal.is_open_place(a.folder_id)`

/** What came with templates that somebody has just used, they have not placed. */
const broughtAlong = `
  select distinct unnest(u.uses) as mark from brand_asset_uses u where u.relation = 'design_templates' and u.record_id in (
    select template_id from studio_template_events where workspace_id = $1 and user_id = $2 and created_at > now() - interval '10 minutes'
      and (action = 'template_used' or action = 'project_created_from_template' and project_id = $3))`

/** All members read these events: what lies in a folder for some people stands there without its name. */
const note = `
  insert into analytics_events (workspace_id, module, entity_type, entity_id, action, source, actor_user_id, metadata)
  select workspace_id, 'studio', 'asset', asset, 'asset_used', 'design', saved_by, jsonb_strip_nulls(jsonb_build_object(
    'project_id', record_id, 'asset_name', case when not exists (
      select from brand_hub_assets a cross join lateral brand_folders_above(a.folder_id) above
        join brand_folder_visibility_groups g on g.folder_id = above
      where a.id::text = asset) then name end))
  from jsonb_to_recordset($1::jsonb) placed (workspace_id uuid, asset text, saved_by uuid, name text, record_id text)`

const marksOf = ({ id, file_url, colors, family }: BrandThing) => [
  `asset:${id}`,
  ...namedFiles(file_url ?? '').flatMap((name) => [`file:${name}`, `named:${name}`]),
  ...brandColorsOf(colors ?? undefined).flatMap(({ hex }) => {
    const color = colorKey(hex)
    return anybodys.has(color) ? [] : [`color:${color}`]
  }),
  ...(family ? [`font:${familyKey(family)}`] : []),
]

/** What of the brand stands in a project that did not show it before. */
export function placedIn(things: BrandThing[], { before, uses }: Pick<Placing, 'before' | 'uses'>): BrandThing[] {
  const [former, present] = [new Set(before), new Set(uses)]
  return things.filter((thing) => {
    const marks = marksOf(thing)
    return marks.some((mark) => present.has(mark)) && !marks.some((mark) => former.has(mark))
  })
}

/** Counts the files, palettes and typefaces of the brand that people have placed in projects, once for each project. */
export async function countPlaced(sql: Sql, records: Placing[]): Promise<void> {
  const known = new Map<string, BrandThing[]>()
  const placed: object[] = []
  for (const record of records) {
    const { workspace_id, relation, record_id, saved_by, uses } = record
    const former = new Set(record.before)
    const isNew = uses.some((mark) => isOfBrand.test(mark) && !former.has(mark))
    if (!saved_by || !projects.test(relation) || !isNew) continue
    // oxlint-disable-next-line no-await-in-loop -- one transaction asks one after the other
    for (const { mark } of await sql.query<{ mark: string }>(broughtAlong, [workspace_id, saved_by, record_id]))
      former.add(mark)
    // oxlint-disable-next-line no-await-in-loop
    const things = known.get(workspace_id) ?? (await sql.query<BrandThing>(brand, [workspace_id]))
    known.set(workspace_id, things)
    const files = uses.flatMap((mark) => (mark.startsWith('file:') && !former.has(mark) ? mark.slice(5) : []))
    // oxlint-disable-next-line no-await-in-loop
    const shared = files.length > 0 ? await sql.query<{ id: string; name: string }>(library, [workspace_id, files]) : []
    for (const { id, name } of [...placedIn(things, { before: [...former], uses }), ...shared]) {
      placed.push({ workspace_id, asset: id, saved_by, name, record_id })
    }
  }
  if (placed.length > 0) await sql.query(note, [JSON.stringify(placed)])
}
