/*
 * Shows a badge with the files at the root plus the totals of the shared top folders, and nothing
 * until the folders have loaded.
 */
import { useQuery } from '@tanstack/react-query'
import { totalCounts } from '~/modules/files/services/folders'
import { foldersQuery, useAssetCounts } from '~/modules/files/services/foldersData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'

/** The files that the team shares: those at the top and in its folders. */
export function FileCount() {
  const { data: folders } = useQuery(foldersQuery(useWorkspaceId()))
  const { folderCounts, rootCount } = useAssetCounts()
  if (!folders) return null
  const shared = folders.filter((folder) => !folder.is_personal)
  const totals = totalCounts(shared, folderCounts)
  const tops = shared.filter(({ parent_id }) => parent_id === null)
  // The root count is the starting value: 3 files there and totals of 5 and 2 give 10. A folder
  // without a total adds 0.
  return <CountBadge count={tops.reduce((sum, { id }) => sum + (totals.get(id) ?? 0), rootCount)} />
}
