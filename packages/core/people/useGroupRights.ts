import { useUserId } from '~/packages/core/identity/useUserId'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { itemRights, strongestRole, type ItemRights } from './groups'
import { useUserGroupsForUser } from './useUserGroups'

/** All that can be done with something, or nothing. */
export const allOrNothing = (may: boolean): ItemRights => ({
  canEdit: may,
  canDelete: may,
  canMove: may,
  canArchive: may,
})

/** Tells what the person may do with something that is for these groups alone; undefined until their own groups are known. */
export function useGroupRights(): (groupIds: string[]) => ItemRights | undefined {
  const { isAdmin, role } = useUserRole()
  const { data: groups } = useUserGroupsForUser(useUserId())
  return (groupIds) => {
    if (!groups) return undefined
    const held = groups.filter(({ id }) => groupIds.includes(id)).map((group) => group.role)
    return itemRights(role, isAdmin, false, strongestRole(held))
  }
}
