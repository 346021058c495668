import type { AssetFolder } from '~/shared/brand/assets/BrandAssetsClient'

/** The folders of one level. Those in which nothing of the wanted kind lies, however deep, are left out where that is asked. */
export function folderRows(folders: AssetFolder[], parentId: string | undefined, withEmpty: boolean): AssetFolder[] {
  const below = (id: string | undefined) => folders.filter(({ parent_id }) => (parent_id ?? undefined) === id)
  const seen = new Set<string>()
  const holds = ({ id, item_count = 0 }: AssetFolder): boolean => {
    if (item_count > 0) return true
    if (seen.has(id)) return false
    seen.add(id)
    return below(id).some(holds)
  }
  return below(parentId).filter((folder) => withEmpty || holds(folder))
}
