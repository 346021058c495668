import type { Sql } from '~/backend/server/database/database'
import { namedFiles } from '~/backend/functions/files/uses/marksIn'
import { brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import { colorKey, familyKey } from '~/packages/core/brand/brandUses'
import type { Json } from '~/packages/db/database.types'

export type Worn = {
  assetId?: string | null
  assetUrl?: string | null
  /** Colours and families by their value, as those of kits have no id. */
  colors?: string[]
  fonts?: string[]
  /** What lies in the brand, and its folders with all that is in them. */
  assetIds?: string[]
  folderIds?: string[]
  /** The same in the library. */
  fileIds?: string[]
  fileFolderIds?: string[]
}

type Asset = { id: string; asset_class: string | null; file_url: string | null; data: Json }

const assetQuery = `
  with recursive below as (
    select id from brand_hub_folders where id = any ($3) union select f.id from brand_hub_folders f join below b on f.parent_id = b.id)
  select id, asset_class, file_url, data from brand_hub_assets
  where workspace_id = $1 and (id = any ($2) or folder_id in (select id from below))`
const familyQuery =
  'select coalesce(family_name, name) as family from font_families where workspace_id = $1 and id = $2'
const fileQuery = `
  with recursive below as (select id from folders where id = any ($3) union select f.id from folders f join below b on f.parent_id = b.id)
  select v.storage_key as name from assets a join asset_versions v on v.asset_id = a.id
  where a.workspace_id = $1 and (a.id = any ($2) or a.folder_id in (select id from below))`

/** By which marks designs show that they wear something of the brand. The rows are read as the caller may. */
export async function marksOf(sql: Sql, workspaceId: string, worn: Worn) {
  const {
    assetId,
    assetUrl,
    colors = [],
    fonts = [],
    assetIds = [],
    folderIds = [],
    fileIds = [],
    fileFolderIds = [],
  } = worn
  const wanted = [...assetIds, ...(assetId ? [assetId] : [])]
  const assets = await sql.query<Asset>(assetQuery, [workspaceId, wanted, folderIds])
  const [family] =
    assetId && assets.length === 0 ? await sql.query<{ family: string }>(familyQuery, [workspaceId, assetId]) : []
  const files = await sql.query<{ name: string }>(fileQuery, [workspaceId, fileIds, fileFolderIds])
  const names = [
    ...[assetUrl, ...assets.map((asset) => asset.file_url)].flatMap((url) => namedFiles(url ?? '')),
    ...files.map(({ name }) => name),
  ]
  const palettes = assets.filter((asset) => asset.asset_class === 'color_palette')
  const hexes = [...colors, ...palettes.flatMap(({ data }) => brandColorsOf(data).map(({ hex }) => hex))]
  const families = [...fonts, ...(family ? [family.family] : [])]
  return [
    ...new Set([...wanted, ...assets.map(({ id }) => id)].map((id) => `asset:${id}`)),
    ...names.flatMap((name) => [`file:${name}`, `named:${name}`]),
    ...hexes.map((hex) => `color:${colorKey(hex)}`),
    ...families.map((name) => `font:${familyKey(name)}`),
  ]
}
