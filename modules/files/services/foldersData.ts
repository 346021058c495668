import { queryOptions, useQuery } from '@tanstack/react-query'
import { recordEvent } from '~/packages/core/activity/recordEvent'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { LibraryFolder } from './folders'

export const folderQueries = ['folders', 'asset-counts']

/** All folders that the person may see, from A to Z. */
export function foldersQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['folders', workspaceId],
    queryFn: ({ signal, queryKey }): Promise<LibraryFolder[]> => {
      const read = fetchAllRows(() =>
        backendClient
          .from('folders')
          .select('id, name, color, parent_id, is_personal, is_restricted, restrictions, user_id')
          .eq('workspace_id', workspaceId)
          .is('deleted_at', null)
          .order('name')
          .order('id')
          .abortSignal(signal),
      )
      return keepForOffline(`folders:${workspaceId}`, queryKey, read)
    },
    enabled: workspaceId !== '',
  })
}

/** Tells files that lie among the person's own, where nobody else sees them. */
export function useIsPersonal(): (file: { folder_id: string | null }) => boolean {
  const { data = [] } = useQuery(foldersQuery(useWorkspaceId()))
  const personal = new Set(data.filter((folder) => folder.is_personal).map(({ id }) => id))
  return ({ folder_id: folderId }) => personal.has(folderId ?? '')
}

export type AssetCounts = {
  folderCounts: Record<string, number>
  typeCounts: Record<string, number>
  totalCount: number
  rootCount: number
}

/** What could not be counted stays out; the rest still shows. */
async function countAssets(p_workspace_id: string): Promise<AssetCounts> {
  const [folders, types] = await Promise.all([
    fetchAllRows(() => backendClient.rpc('get_folder_asset_counts', { p_workspace_id }).order('folder_id')).catch(
      () => [],
    ),
    backendClient.rpc('get_asset_type_counts', { p_workspace_id }),
  ])
  const counts = folders.map((row): [string | null, number] => [row.folder_id, Number(row.asset_count)])
  return {
    folderCounts: Object.fromEntries(counts.filter(([id]) => id !== null)),
    typeCounts: Object.fromEntries((types.data ?? []).map((row) => [row.asset_type, Number(row.type_count)])),
    totalCount: counts.reduce((sum, [, count]) => sum + count, 0),
    rootCount: counts.find(([id]) => id === null)?.[1] ?? 0,
  }
}

const nothing: AssetCounts = { folderCounts: {}, typeCounts: {}, totalCount: 0, rootCount: 0 }

export function useAssetCounts(): AssetCounts {
  const workspaceId = useWorkspaceId()
  const { data = nothing } = useQuery({
    queryKey: ['asset-counts', workspaceId],
    queryFn: () => countAssets(workspaceId),
    enabled: workspaceId !== '',
    staleTime: 5 * 60_000,
    gcTime: 10 * 60_000,
  })
  return data
}

type NewFolder = {
  id?: string
  workspaceId: string
  name: string
  parentId: string | null
  color?: string | null
  /** Those who see it; left out, as with the one above. */
  visibleToGroups?: string[]
}

/** Makes a folder. It is personal, or for certain groups, as the one above it. */
export async function createFolder({
  workspaceId,
  name,
  parentId,
  color,
  id,
  visibleToGroups,
}: NewFolder): Promise<LibraryFolder> {
  const place = { workspace_id: workspaceId, parent_id: parentId }
  const body = { operation: 'create', id, name, color, visible_to_groups: visibleToGroups, ...place }
  const { data, error } = await backendClient.functions.invoke<{ folder: LibraryFolder }>('dam-folder-operations', {
    body,
  })
  if (error || !data) throw error ?? new Error('The folder could not be created')
  const { folder } = data
  const actorId = getOmnarSession()?.user_id
  const payload = { folder_name: name, parent_id: parentId }
  if (actorId) void recordEvent({ workspaceId, eventType: 'FOLDER_CREATED', actorId, payload })
  return folder
}
