/*
 * Turns the workspace's shared folders into links for the navigation, each with its mark, lock and
 * file count. The flat list keeps parentId on each entry, from which FolderLinks can build the
 * levels. The open folder is read from the 'folder' parameter of the address, so the tree holds no
 * selection of its own.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { FolderLock, FolderMark } from '~/modules/files/services/FolderMark'
import { totalCounts } from '~/modules/files/services/folders'
import { foldersQuery, useAssetCounts } from '~/modules/files/services/foldersData'
import { folderAddress } from '~/modules/files/services/libraryFile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FolderLinks } from '~/shared/nav/FolderLinks'

/** The folders that the team shares, below the entry "Files". */
export function FolderTree() {
  const { t } = useTranslation('files')
  const { data = [] } = useQuery(foldersQuery(useWorkspaceId()))
  const folders = data.filter((folder) => !folder.is_personal)
  // Personal folders are gone before the counts are added up, so they cannot enter a total. A
  // folder without a total shows 0.
  const totals = totalCounts(folders, useAssetCounts().folderCounts)
  return (
    <FolderLinks
      label={t('folders', 'Folders')}
      open={useSearchParams()[0].get('folder') ?? undefined}
      folders={folders.map((folder) => ({
        id: folder.id,
        label: folder.name,
        parentId: folder.parent_id,
        href: folderAddress(folder.id),
        mark: <FolderMark folder={folder} />,
        end: <FolderLock folder={folder} />,
        count: totals.get(folder.id) ?? 0,
      }))}
    />
  )
}
