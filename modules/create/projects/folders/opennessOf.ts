import { folderPath, type LibraryFolder } from '~/modules/files/services/folders'

const isForGroups = ({ restrictions }: LibraryFolder) => {
  const groups =
    restrictions && typeof restrictions === 'object' && !Array.isArray(restrictions)
      ? restrictions.visible_to_groups
      : undefined
  return Array.isArray(groups) && groups.length > 0
}

type Placed = { folder_id?: string | null; is_for_team?: boolean | null }

/** Who sees a project: 0 its author alone, 1 some colleagues, 2 all. Its folder decides, and outside of folders the author. */
export function opennessOf(folders: LibraryFolder[], { folder_id, is_for_team }: Placed): 0 | 1 | 2 {
  if (!folder_id) return is_for_team ? 2 : 0
  const path = folderPath(folders, folder_id)
  if (path.some(({ is_personal }) => is_personal)) return 0
  return path.some(isForGroups) ? 1 : 2
}
