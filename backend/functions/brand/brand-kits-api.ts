/*
 * Lists, creates and changes brand kits and the assets that belong to them, with the database used
 * as the caller. The action in the body picks the branch; create, update and set_default share
 * changeKit, and a result without a kit becomes a 403. The longest path is update: it locks the
 * kit, applies edits to the stored lists, writes the row and then carries changed colours over to
 * palettes and combinations. These last steps need the row that the write gave back, so they come
 * after it.
 */
import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import {
  applyBrandColorEdits,
  applyBrandFontEdits,
  brandColorsOf,
  brandFontsOf,
  type BrandKitEditAction,
  textStyleKeys,
  withTextStyles,
} from '~/packages/core/brand/brandKitEdits'
import { colorChanges, withColors, withGradients } from '~/packages/core/brand/colorChanges'
import type { Database, Json } from '~/packages/db/database.types'

const id = v.pipe(v.string(), v.uuid())
const name = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200))
/** As the editors keep them: a list of colours or fonts, or colours with their palettes. */
const parts = v.union([v.array(v.any()), v.record(v.string(), v.any())])
/** Who sees it; everyone does where none is named. */
const group_ids = v.optional(v.array(id))

const hex = v.pipe(v.string(), v.regex(/^#[\da-f]{6}$/i))
const words = v.optional(v.pipe(v.string(), v.maxLength(200)))
const percent = v.pipe(v.number(), v.minValue(0), v.maxValue(100))
const stop = v.object({ color: hex, position: percent, opacity: v.optional(percent) })
/**
 * One shape for six actions: apart from the action each field is optional, so this does not check
 * whether an edit has what its action needs.
 */
const edit = v.object({
  action: v.picklist(['add_color', 'remove_color', 'update_color', 'add_font', 'remove_font', 'update_font']),
  targetName: words,
  targetId: words,
  colorName: words,
  colorType: v.optional(v.picklist(['solid', 'gradient'])),
  hexValue: v.optional(hex),
  usage: v.nullish(v.pipe(v.string(), v.maxLength(200))),
  gradientType: v.optional(v.picklist(['linear', 'radial'])),
  gradientAngle: v.optional(v.pipe(v.number(), v.minValue(0), v.maxValue(360))),
  gradientStops: v.optional(v.pipe(v.array(stop), v.maxLength(50))),
  cmyk: v.nullish(v.object({ c: percent, m: percent, y: percent, k: percent })),
  fontFamily: words,
  fontRole: v.nullish(v.pipe(v.string(), v.maxLength(200))),
})
/**
 * The weight is text: 400 passes as a string, 450 or a number does not.
 */
const textStyle = v.object({
  fontFamily: words,
  fontWeight: v.optional(v.pipe(v.string(), v.regex(/^[1-9]00$/))),
  fontSize: v.optional(v.pipe(v.number(), v.minValue(1), v.maxValue(2000))),
  lineHeight: v.optional(v.pipe(v.number(), v.minValue(0.1), v.maxValue(10))),
  letterSpacing: v.optional(v.pipe(v.number(), v.minValue(-1), v.maxValue(5))),
  textTransform: v.optional(v.picklist(['uppercase', 'lowercase', 'capitalize', 'none'])),
  italic: v.optional(v.boolean()),
  color: v.optional(hex),
})
/** Assets that a kit gets, and those that it no longer has. */
const references = v.object({ added: v.optional(v.array(id), []), removed: v.optional(v.array(id), []) })
const wish = v.variant('action', [
  v.object({
    action: v.literal('create'),
    workspace_id: id,
    id: v.optional(id),
    name,
    colors: parts,
    fonts: parts,
    group_ids,
    asset_ids: v.optional(v.array(id)),
  }),
  v.object({
    action: v.literal('update'),
    workspace_id: id,
    id,
    name: v.optional(name),
    /** Whole lists take the place of those before. Edits leave alone what others changed meanwhile. */
    colors: v.optional(parts),
    fonts: v.optional(parts),
    edits: v.optional(v.pipe(v.array(edit), v.maxLength(500)), []),
    /** By their keys; null takes a style away. */
    text_styles: v.optional(v.record(v.picklist(textStyleKeys), v.nullable(textStyle))),
    group_ids,
    assets: v.optional(references),
  }),
  v.object({ action: v.literal('list'), workspace_id: id }),
  v.object({ action: v.literal('set_default'), workspace_id: id, id }),
  v.object({ action: v.literal('list_refs'), workspace_id: id, brand_kit_id: id }),
  v.object({ action: v.literal('set_refs'), workspace_id: id, brand_kit_id: id, ...references.entries }),
  v.object({ action: v.literal('list_font_refs'), workspace_id: id, brand_kit_id: id }),
])
/**
 * Narrows the union to the member of one action, so that each function sees just the fields of its
 * own.
 */
type Wish<Action> = Extract<v.InferOutput<typeof wish>, { action: Action }>

type Kit = Database['public']['Tables']['brand_kits']['Row']
type KitAsset = { id: string; name: string } & Pick<
  Database['public']['Views']['brand_assets']['Row'],
  'asset_class' | 'file_url' | 'mime_type' | 'data'
>

const mayNot = 'You may not change the brand kits of this workspace'

/** The uploaded typefaces that a kit names, in its order. */
async function fontsOf(sql: Sql, workspaceId: string, kitId: string) {
  // Unfolds the fonts of the kit with their places and joins them by lower-case name with the
  // families of the workspace. An entry may be an object with a family or a bare string, for which
  // the first lookup is null and the second gives the string itself. A family named twice keeps
  // its first place. Places count from one, hence the minus one: a family named second gets
  // sort_order 1, even if the first has no uploaded family and is left out. Fonts that are no
  // array count as empty.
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

/**
 * Puts assets behind those the kit has: highest sort_order, or -1 in an empty kit, plus a place
 * that counts from one. Two assets get 0 and 1 in an empty kit, and 5 and 6 where the highest is
 * 4. Rows that would break a unique rule are skipped without failing the call.
 */
const addAssets = `
  insert into brand_kit_asset_refs (brand_kit_id, asset_id, sort_order)
  select $1, asset, (select coalesce(max(sort_order), -1) from brand_kit_asset_refs where brand_kit_id = $1) + place::int
  from unnest($2::uuid[]) with ordinality named (asset, place) on conflict do nothing`

async function create(
  sql: Sql,
  { workspace_id, id: made, name: called, colors, fonts, group_ids: groups, asset_ids: assets }: Wish<'create'>,
) {
  // The select yields its one row only if the caller may contribute to the workspace. Otherwise
  // nothing is inserted, kit stays undefined, the steps below are skipped and the caller gets a
  // 403.
  const [kit] = await sql.query<Kit>(
    `insert into brand_kits (id, workspace_id, name, colors, fonts)
     select coalesce($5::uuid, gen_random_uuid()), $1::uuid, $2, $3::jsonb, $4::jsonb
     where $1::uuid in (select my_workspaces('assets', 'contribute')) returning *`,
    [workspace_id, called, JSON.stringify(colors), JSON.stringify(fonts), made ?? null],
  )
  // An empty list is passed on too; only a missing one leaves the groups untouched.
  if (kit && groups) await sql.query('select set_brand_kit_groups($1, $2::uuid[])', [kit.id, groups])
  if (kit && assets) await sql.query(addAssets, [kit.id, assets])
  return kit
}

/**
 * Removes before it adds, so an asset in both lists ends up in the kit, behind the others. The
 * other way round it would be gone.
 */
async function changeReferences(sql: Sql, kitId: string, { added, removed }: v.InferOutput<typeof references>) {
  const remove = 'delete from brand_kit_asset_refs where brand_kit_id = $1 and asset_id = any ($2::uuid[])'
  await sql.query(remove, [kitId, removed])
  await sql.query(addAssets, [kitId, added])
}

/**
 * Takes the palettes and combinations of the kit and, where $3 says that it is the default one,
 * also those that lie in no kit. The and binds closer than the or, so the last condition belongs
 * to $3. The rows stay locked, so nobody changes their data between this read and the write that
 * follows.
 */
const othersOfKit = `
  select a.id, a.data from brand_hub_assets a
  where a.workspace_id = $1 and a.asset_class in ('color_combination', 'color_palette') and (
    exists (select from brand_kit_asset_refs r where r.asset_id = a.id and r.brand_kit_id = $2)
    or $3 and not exists (select from brand_kit_asset_refs r where r.asset_id = a.id))
  for update`

/** Combinations and palettes of a kit follow its colours; those that lie in none follow the default one. */
async function followColors(sql: Sql, kit: Kit, colors: Record<string, string>): Promise<void> {
  // Without a changed colour nothing is read or locked.
  if (Object.keys(colors).length === 0) return
  const stored = await sql.query<{ id: string; data: Json }>(othersOfKit, [kit.workspace_id, kit.id, kit.is_default])
  for (const { id: asset, data } of stored) {
    // The comparison below is by identity: a row is written only if withColors gives back another
    // object than it was handed.
    const next = withColors(data, colors)
    // oxlint-disable-next-line no-await-in-loop -- a handful, in one transaction
    if (next !== data)
      await sql.query('update brand_hub_assets set data = $2 where id = $1', [asset, JSON.stringify(next)])
  }
}

/** Applies changes to the kit as it is now: what colleagues changed meanwhile stays. */
async function update(sql: Sql, wanted: Wish<'update'>) {
  const { workspace_id, id: kitId, name: called, edits, text_styles: styles, group_ids: groups, assets } = wanted
  // The lock makes two updates of the same kit wait for each other, so the second one applies its
  // edits to what the first one left.
  const one = 'select * from brand_kits where workspace_id = $1 and id = $2 for update'
  const [before] = await sql.query<Kit>(one, [workspace_id, kitId])
  if (!before) return undefined
  const isOfFonts = (each: BrandKitEditAction) => each.action.endsWith('font')
  // The three actions that end in font go to the fonts, the other three to the colours. Within
  // each group the order of the edits stays.
  const ofColors = edits.filter((each) => !isOfFonts(each))
  const ofFonts = edits.filter(isOfFonts)
  const { colors: newColors, fonts: newFonts } = wanted
  // A whole list that was sent is the ground on which the edits are applied; without one it is the
  // stored list.
  const knownColors = brandColorsOf(newColors ?? before.colors)
  const edited = applyBrandColorEdits(knownColors, ofColors)
  // Compares the colours before and after the edits. A list sent whole is not compared with the
  // stored one, so it is the edits that palettes and texts follow.
  const changes = colorChanges(knownColors, edited)
  // Without colour edits the sent list goes on unchanged, or undefined, which leaves the column as
  // it is. The fonts below work alike.
  const colors = ofColors.length ? withGradients(knownColors, edited) : newColors
  const fonts = ofFonts.length ? applyBrandFontEdits(brandFontsOf(newFonts ?? before.fonts), ofFonts) : newFonts
  // New styles go in first, so that changed colours reach them too. The detour through JSON drops
  // undefined members but keeps null, which takes a style away.
  const texts = withColors(
    styles ? withTextStyles(before.texts, JSON.parse(JSON.stringify(styles))) : before.texts,
    changes,
  )
  // Null stands for no change, as the coalesce below then keeps the stored value. An empty list is
  // still written, as [].
  const written = (list: object | undefined) => (list ? JSON.stringify(list) : null)
  // The texts are sent only if they are another object than the one read above.
  const [kit] = await sql.query<Kit>(
    `update brand_kits set name = coalesce($3, name), colors = coalesce($4::jsonb, colors), fonts = coalesce($5::jsonb, fonts),
       texts = coalesce($6::jsonb, texts)
     where workspace_id = $1 and id = $2 returning *`,
    [
      workspace_id,
      kitId,
      called ?? null,
      written(colors),
      written(fonts),
      written(texts === before.texts ? undefined : Object(texts)),
    ],
  )
  // The returned row tells whether the kit is the default one, which decides if palettes outside
  // of any kit follow as well.
  if (kit) await followColors(sql, kit, changes)
  if (kit && groups) await sql.query('select set_brand_kit_groups($1, $2::uuid[])', [kitId, groups])
  if (kit && assets) await changeReferences(sql, kitId, assets)
  return kit
}

async function setReferences(sql: Sql, { workspace_id, brand_kit_id, ...change }: Wish<'set_refs'>) {
  // Asked beforehand, because neither the delete nor the insert that follow would tell that the
  // kit is missing or may not be changed. The throw comes before any reference is touched.
  const mayChange = `select id from brand_kits where workspace_id = $1 and id = $2 and workspace_id in (select my_workspaces('assets', 'contribute'))`
  const [kit] = await sql.query(mayChange, [workspace_id, brand_kit_id])
  if (!kit) throw new FunctionProblem(403, mayNot)
  await changeReferences(sql, brand_kit_id, change)
}

async function assetsOf(sql: Sql, workspaceId: string, kitId: string) {
  const assets = `
    select id, asset_class, name, file_url, mime_type, data from brand_assets
    where workspace_id = $1 and brand_kit_id = $2 order by sort_order, created_at, id`
  return { assets: await sql.query<KitAsset>(assets, [workspaceId, kitId]) }
}

async function changeKit(sql: Sql, wanted: Wish<'create'> | Wish<'update'> | Wish<'set_default'>) {
  if (wanted.action === 'create') return create(sql, wanted)
  if (wanted.action === 'update') return update(sql, wanted)
  // Gives no row if the workspace has no such kit or the caller cannot change it; undefined then
  // means the same as in the two cases above.
  const change = 'update brand_kits set is_default = true where workspace_id = $1 and id = $2 returning *'
  return (await sql.query<Kit>(change, [wanted.workspace_id, wanted.id]))[0]
}

/** The kits of a workspace's brand, as far as the caller may see and change them. */
export default edgeFunction(async ({ request, asCaller }) => {
  const wanted = await readBody(request, wish)
  const { workspace_id } = wanted
  switch (wanted.action) {
    case 'list': {
      const kits = 'select * from brand_kits where workspace_id = $1 order by created_at, id'
      return { data: await asCaller((sql) => sql.query<Kit>(kits, [workspace_id])) }
    }
    case 'list_refs':
      return { data: await asCaller((sql) => assetsOf(sql, workspace_id, wanted.brand_kit_id)) }
    // The change and the read after it share one call, so the answer shows the assets as this
    // change left them.
    case 'set_refs':
      return {
        data: await asCaller(async (sql) => {
          await setReferences(sql, wanted)
          return assetsOf(sql, workspace_id, wanted.brand_kit_id)
        }),
      }
    case 'list_font_refs':
      return { data: await asCaller((sql) => fontsOf(sql, workspace_id, wanted.brand_kit_id)) }
    // What remains is create, update and set_default. A kit that does not exist and one that the
    // caller may not change get the same answer.
    default: {
      const kit = await asCaller((sql) => changeKit(sql, wanted))
      if (!kit) throw new FunctionProblem(403, mayNot)
      return { data: kit }
    }
  }
})
