import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { readSupportViewSession } from '~/packages/core/workspace/supportView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { userGroupsQuery } from './groupsData'

export function useUserGroupsForUser(userId: string | undefined) {
  const workspaceId = useWorkspaceId()
  const isKnown = Boolean(userId) && workspaceId !== ''
  return useQuery({ ...userGroupsQuery(userId ?? '', workspaceId), enabled: isKnown })
}

/** The groups as whose member an administrator looks at the workspace; undefined for everybody else, for whom the database decides. */
export function usePreviewGroupIds(): string[] | undefined {
  const view = readSupportViewSession()
  const preview = view?.initiatorType === 'workspace_admin' ? view : null
  const userId = useUserId()
  const { data: memberships = [] } = useUserGroupsForUser(preview ? (preview.userId ?? userId) : undefined)
  return preview ? (preview.groupId ? [preview.groupId] : memberships.map((group) => group.id)) : undefined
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
