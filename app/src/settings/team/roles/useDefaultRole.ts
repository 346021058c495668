import { standardRole } from '~/packages/core/rights/heldRole'
import type { WorkspaceRole } from '~/packages/core/rights/roles'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'

/** The role that new people get unless somebody chooses another one. */
export function useDefaultRole(): WorkspaceRole {
  const { settings } = useWorkspaceSettings()
  return standardRole(typeof settings.default_role === 'string' ? settings.default_role : null)
}
