import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { readSupportViewSession } from '~/packages/core/workspace/supportView'
import { isRoleAtLeast, normalizeRole, type WorkspaceRole } from './roles'
import { useMemberLevels } from './useMemberLevels'

/**
 * The signed-in person's role in the current workspace, and what it lets them do. As long as the role could not be
 * read this is loading, never "no role".
 */
export function useUserRole() {
  const { currentMembership, loading } = useCurrentWorkspace()
  const { can } = useMemberLevels()
  const role = normalizeRole(currentMembership?.role ?? readSupportViewSession()?.simulatedRole)
  const isAtLeast = (least: WorkspaceRole) => isRoleAtLeast(role, least)
  return {
    role,
    loading,
    isAtLeast,
    can,
    isOwner: role === 'owner',
    isAdmin: isAtLeast('admin'),
    canEdit: isAtLeast('editor'),
    isHRAdmin: role === 'hr_admin',
  }
}
