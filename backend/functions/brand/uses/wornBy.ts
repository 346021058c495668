import type { Sql } from '~/backend/server/database/database'
import { brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import { colorKey, familyKey } from '~/packages/core/brand/brandUses'
import type { Json } from '~/packages/db/database.types'

export type Worn = {
  assetId?: string | null
  assetUrl?: string | null
  /** Colours and families by their value, as those of kits have no id. */
  colors?: string[]
  fonts?: string[]
}

type Asset = { asset_class: string | null; file_url: string | null; data: Json }

const assetQuery = 'select asset_class, file_url, data from brand_hub_assets where workspace_id = $1 and id = $2'
const familyQuery =
  'select coalesce(family_name, name) as family from font_families where workspace_id = $1 and id = $2'
const fileIn = (url: string) => /\/brand-assets\/([^?#]+)/.exec(url)?.[1]

/** By which marks designs show that they wear something of the brand. The rows are read as the caller may. */
export async function marksOf(sql: Sql, workspaceId: string, { assetId, assetUrl, colors = [], fonts = [] }: Worn) {
  const [asset] = assetId ? await sql.query<Asset>(assetQuery, [workspaceId, assetId]) : []
  const [family] = assetId && !asset ? await sql.query<{ family: string }>(familyQuery, [workspaceId, assetId]) : []
  const isPalette = asset?.asset_class === 'color_palette'
  const files = [assetUrl, asset?.file_url].flatMap((url) => (url && fileIn(url)) || [])
  const hexes = [...colors, ...(isPalette ? brandColorsOf(asset.data).map(({ hex }) => hex) : [])]
  const families = [...fonts, ...(family ? [family.family] : [])]
  return [
    ...(assetId ? [`asset:${assetId}`] : []),
    ...files.map((file) => `file:${file}`),
    ...hexes.map((hex) => `color:${colorKey(hex)}`),
    ...families.map((name) => `font:${familyKey(name)}`),
  ]
}
