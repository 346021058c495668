import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { readSupportViewSession } from '~/packages/core/workspace/supportView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { groupRights, itemRights, strongestRole } from './groups'
import { userGroupsQuery } from './groupsData'

export function useUserGroupsForUser(userId: string | undefined) {
  const workspaceId = useWorkspaceId()
  const isKnown = Boolean(userId) && workspaceId !== ''
  return useQuery({ ...userGroupsQuery(userId ?? '', workspaceId), enabled: isKnown })
}

/** The signed-in person's strongest role among some groups. */
function useRoleInGroups(groupIds: string[]) {
  const { data, isPending } = useUserGroupsForUser(useUserId())
  const held = data?.filter((group) => groupIds.includes(group.id)) ?? []
  return { groupRole: strongestRole(held.map((group) => group.role)), isPending }
}

/** What the signed-in person may do with content that belongs to some groups. */
export function useContentGroupPermissions(groupIds: string[]) {
  const { isAdmin, loading } = useUserRole()
  const { groupRole, isPending } = useRoleInGroups(groupIds)
  const isGlobalContent = groupIds.length === 0
  return {
    effectiveRole: groupRole,
    isGlobalContent,
    ...groupRights(isAdmin, isGlobalContent, groupRole),
    loading: loading || (isPending && !isGlobalContent),
  }
}

/** What the signed-in person may do with one item. */
export function useContentPermissions({ visibleToGroups }: { visibleToGroups?: string[] | null }) {
  const groupIds = visibleToGroups ?? []
  const { role, isAdmin, loading } = useUserRole()
  const { groupRole, isPending } = useRoleInGroups(groupIds)
  const isGlobalContent = groupIds.length === 0
  return {
    ...itemRights(role, isAdmin, isGlobalContent, groupRole),
    isGlobalContent,
    loading: loading || (isPending && !isGlobalContent),
  }
}

/** Whose groups decide what a list shows: one's own, or those of the member or group that an administrator previews. */
export function useGroupFilter() {
  const view = readSupportViewSession()
  const preview = view?.initiatorType === 'workspace_admin' ? view : null
  const userId = useUserId()
  const effectiveUserId = preview?.userId ?? userId
  const { isAdmin, loading } = useUserRole()
  const { data: memberships = [], isPending } = useUserGroupsForUser(effectiveUserId)
  const previewGroupId = preview?.groupId ?? null
  return {
    bypassGroupFilter: isAdmin && !previewGroupId && !preview?.userId,
    previewGroupId,
    memberships,
    effectiveUserId,
    effectiveGroupIds: previewGroupId ? [previewGroupId] : memberships.map((group) => group.id),
    roleLoading: loading,
    membershipsLoading: isPending,
  }
}
