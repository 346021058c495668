import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { folderPath, totalCounts } from '~/modules/files/services/folders'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { countsQuery, type HubFolder, hubFoldersQuery } from '~/modules/brand/hub/hubData'
import { foldersFor, usePreviewedGroups } from '~/modules/brand/hub/usePreviewedGroups'

const nothing: HubFolder[] = []

/** The folders of a section, and the one that the address names. */
export function useFolder(assetClass: string) {
  const workspaceId = useWorkspaceId()
  const [params] = useSearchParams()
  const groups = usePreviewedGroups()
  const { data: all = nothing, isSuccess } = useQuery(hubFoldersQuery(workspaceId))
  const { data: counts = [] } = useQuery(countsQuery(workspaceId))
  const folders = foldersFor(all, groups)
  const countsOf = (wanted?: string) => {
    const rows = counts.filter((row) => row.folder_id && (!wanted || row.asset_class === wanted))
    const byFolder: Record<string, number> = {}
    for (const { folder_id, total } of rows) byFolder[folder_id] = (byFolder[folder_id] ?? 0) + total
    return totalCounts(folders, byFolder)
  }
  const [totals, ofAll] = [countsOf(assetClass), countsOf()]
  /** A folder belongs to the section that it was made in, and to those of which it holds something. */
  const belongsHere = ({ id, asset_class }: HubFolder) =>
    Boolean(totals.get(id)) || asset_class === assetClass || (!asset_class && !ofAll.get(id))
  const folderId = params.get('folder')
  const path = folderPath(folders, folderId ?? undefined)
  return {
    folderId,
    /** The address leads to a folder that was deleted, or is for others. */
    isMissing: isSuccess && folderId !== null && path.length === 0,
    path,
    folders: folders.filter(belongsHere),
    subfolders: folders.filter((folder) => folder.parent_id === folderId && belongsHere(folder)),
    totals,
    /** Only some people see what lies in a folder, as they see the folder. */
    isPrivate: (id: string | null) => folderPath(folders, id ?? undefined).some((folder) => folder.groups.length > 0),
    /** While an administrator looks at the brand as a member: whether that member sees a file. */
    isShown: ({ folder_id }: { folder_id: string | null }) =>
      !groups || folder_id === null || folders.some(({ id }) => id === folder_id),
  }
}
