/*
 * Joins three queries, for folders, document counts and access rows, into what a folder view
 * needs. Counts and access rows are empty until they arrive, so totals start at 0 and no folder is
 * marked as limited before that.
 */
import { useQuery } from '@tanstack/react-query'
import { documentCountsQuery } from '~/modules/knowledge/services/documentCounts'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { aclQuery } from './access/accessData'
import { buildFolderTree, countsBelow, foldersQuery } from './folders'

/** The folders with how much lies in each, and which of them are for certain people. */
export function useFolders() {
  const workspaceId = useWorkspaceId()
  const query = useQuery(foldersQuery(workspaceId))
  const { data: counts = [] } = useQuery(documentCountsQuery(workspaceId))
  const { data: acl = [] } = useQuery(aclQuery(workspaceId))
  const folders = query.data ?? []
  // Documents in no folder are left out here but still count in total below.
  const own = new Map(counts.flatMap(({ folder_id, total }) => (folder_id ? [[folder_id, total] as const] : [])))
  const ofFolders = acl.filter(({ resource_type }) => resource_type === 'folder')
  // A folder is limited if it has access rows and none is for the whole workspace. With f1 open to
  // a person and the workspace, and f2 to a person alone, only f2 is limited.
  const open = new Set(ofFolders.flatMap((row) => (row.principal_type === 'workspace' ? row.resource_id : [])))
  return {
    query,
    folders,
    totals: countsBelow(buildFolderTree(folders), own),
    limited: new Set(ofFolders.map(({ resource_id }) => resource_id).filter((id) => !open.has(id))),
    total: counts.reduce((sum, one) => sum + one.total, 0),
    known: counts.reduce((sum, one) => sum + one.known, 0),
  }
}
