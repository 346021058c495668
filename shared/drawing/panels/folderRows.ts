import type { AssetFolder } from '~/shared/brand/assets/BrandAssetsClient'

/**
 * The folders of one level in which, however deep, something of the counted classes lies. With `madeFor` also the empty ones that
 * were made for one of these, or for nothing in particular.
 */
export function folderRows(folders: AssetFolder[], parentId: string | undefined, madeFor?: string): AssetFolder[] {
  const below = (id: string | undefined) => folders.filter(({ parent_id }) => (parent_id ?? undefined) === id)
  const classes = madeFor?.split(',')
  const seen = new Set<string>()
  const belongs = ({ id, item_count = 0, asset_class, is_used }: AssetFolder): boolean => {
    if (item_count > 0) return true
    if (seen.has(id)) return false
    seen.add(id)
    const isMeant = asset_class ? classes?.includes(asset_class) : classes && !is_used && below(id).length === 0
    return Boolean(isMeant) || below(id).some(belongs)
  }
  return below(parentId).filter(belongs)
}
