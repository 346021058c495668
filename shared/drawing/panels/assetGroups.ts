import type { AssetFolder, BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'

type Group = { key: string; name: string; assets: BrandAssetRow[] }

/** Logos, then what lies in no folder, then each folder: as the assets arrive, so that nothing moves when more come. */
export function assetGroups(assets: BrandAssetRow[], folders: AssetFolder[], logos: string): Group[] {
  const names = new Map(folders.map(({ id, name }) => [id, name]))
  const groups = new Map<string, Group>()
  for (const asset of assets) {
    const isLogo = asset.asset_class === 'logo'
    const key = isLogo ? 'logos' : (asset.folder_id ?? '')
    const group = groups.get(key) ?? { key, name: isLogo ? logos : (names.get(key) ?? ''), assets: [] }
    group.assets.push(asset)
    groups.set(key, group)
  }
  return [...groups.values()]
}

/** Of rows with three tiles each, so that their place has its size before they are drawn. */
const shapes = ['aspect-[3/1]', 'aspect-[3/2]', 'aspect-[3/3]', 'aspect-[3/4]']
const mostTiles = shapes.length * 3

export function rowsOfTiles(assets: BrandAssetRow[]): { tiles: BrandAssetRow[]; shape: string }[] {
  return Array.from({ length: Math.ceil(assets.length / mostTiles) }, (_, at) => {
    const tiles = assets.slice(at * mostTiles, (at + 1) * mostTiles)
    return { tiles, shape: shapes[Math.ceil(tiles.length / 3) - 1] ?? '' }
  })
}
