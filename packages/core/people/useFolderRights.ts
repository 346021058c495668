import { useQuery } from '@tanstack/react-query'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { itemRights, type GroupRole, type ItemRights } from './groups'

/** Folders that are limited to groups, with all that lie in them, and how far the person may go there. */
const limitedFoldersQuery = (workspaceId: string) =>
  backendQuery(['folders', workspaceId, 'limited'], () =>
    backendClient.rpc('my_limited_folders', undefined, { get: true }),
  )

const roles: (GroupRole | null)[] = [null, 'member', 'contributor', 'admin']

/** Tells what the person's roles in groups let them do in a folder; undefined where no group limits it. */
export function useFolderRights(): (folderId: string | null | undefined) => ItemRights | undefined {
  const { isAdmin, role } = useUserRole()
  const { data: limited = [] } = useQuery(limitedFoldersQuery(useWorkspaceId()))
  return (folderId) => {
    const folder = folderId ? limited.find(({ id }) => id === folderId) : undefined
    return folder && itemRights(role, isAdmin, false, roles[folder.level] ?? null)
  }
}
