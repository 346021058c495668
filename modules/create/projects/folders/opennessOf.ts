import type { ProjectKind } from '~/modules/create/services/projectKinds'
import { folderPath, type LibraryFolder } from '~/modules/files/services/folders'

const isForGroups = ({ restrictions }: LibraryFolder) => {
  const groups =
    restrictions && typeof restrictions === 'object' && !Array.isArray(restrictions)
      ? restrictions.visible_to_groups
      : undefined
  return Array.isArray(groups) && groups.length > 0
}

/** Who sees a project in a folder: 0 its owner alone, 1 some colleagues, 2 all. Outside of folders documents are personal. */
export function opennessOf(folders: LibraryFolder[], kind: ProjectKind, folderId: string | null = null): 0 | 1 | 2 {
  if (!folderId) return kind === 'document' ? 0 : 2
  const path = folderPath(folders, folderId)
  if (path.some(({ is_personal }) => is_personal)) return 0
  return path.some(isForGroups) ? 1 : 2
}
