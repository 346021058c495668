import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { itemRights, strongestRole, type ItemRights } from '~/packages/core/people/groups'
import { useUserGroupsForUser } from '~/packages/core/people/useUserGroups'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { folderPath } from './folders'
import { foldersQuery } from './foldersData'

type Limited = { user_id?: string | null; restrictions?: Json }
type Placed = Limited & { folder_id?: string | null }

const groupsOf = ({ restrictions }: Limited): Json[] => {
  const { visible_to_groups: groups } = jsonObject(restrictions)
  return Array.isArray(groups) ? groups : []
}
const rights = (may: boolean): ItemRights => ({ canEdit: may, canDelete: may, canMove: may, canArchive: may })

/**
 * Tells what the person may do with a file or folder: by their right to the library, and where it is limited to groups by their role there.
 * What they brought is theirs.
 */
export function useLibraryRights(): (thing: Placed) => ItemRights {
  const userId = useUserId()
  const { isAdmin, role } = useUserRole()
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const { data: folders = [] } = useQuery(foldersQuery(useWorkspaceId()))
  const { data: groups } = useUserGroupsForUser(userId)
  return (thing) => {
    const limits = [...folderPath(folders, thing.folder_id ?? undefined), thing].filter(
      (one) => groupsOf(one).length > 0,
    )
    // Until the groups are known it is as everywhere.
    if (limits.length === 0 || !groups) return rights(canEdit)
    const given = limits.map((one) => {
      if (one.user_id === userId) return rights(true)
      const held = groups.filter(({ id }) => groupsOf(one).includes(id))
      return itemRights(role, isAdmin, false, held.length > 0 ? strongestRole(held.map((group) => group.role)) : null)
    })
    const may = (act: keyof ItemRights) => thing.user_id === userId || given.every((one) => one[act])
    return {
      canEdit: may('canEdit'),
      canDelete: may('canDelete'),
      canMove: may('canMove'),
      canArchive: may('canArchive'),
    }
  }
}
