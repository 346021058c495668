import { rememberLast } from '~/packages/core/rememberLast'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { readSupportViewSession } from '~/packages/core/workspace/supportView'
import type { MyMembership, Workspace } from '~/packages/core/workspace/workspacesData'
import { jsonObject } from '~/packages/db/jsonObject'
import { isLevelAtLeast, resolveModulePermissions, type AccessLevel, type ModuleKey } from './modulePermissions'
import { permissions, type Permission } from './permissions'

const levelsOf = rememberLast(
  (
    membership: MyMembership | null,
    workspace: Workspace | null,
    loading: boolean,
    roleOfVisit: string | null | undefined,
  ) => {
    const modulePermissions = resolveModulePermissions({
      role: membership?.role ?? roleOfVisit,
      base: jsonObject(membership?.custom_role?.permissions),
      moduleDefaults: jsonObject(workspace?.settings.module_defaults),
      appOverrides: jsonObject(workspace?.settings.app_overrides),
      overrides: jsonObject(membership?.module_permissions ?? undefined),
    })
    const isMember = membership !== null || Boolean(roleOfVisit)
    const canAccess = (module: ModuleKey, level: AccessLevel = 'view') =>
      isMember && isLevelAtLeast(modulePermissions[module], level)
    const can = (permission: Permission) => {
      const [module, level] = permissions[permission]
      return canAccess(module, level)
    }
    return { modulePermissions, canAccess, can, loading }
  },
)

/** The signed-in person's level in every module of the current workspace. */
export function useMemberLevels() {
  const { currentMembership, currentWorkspace, loading } = useCurrentWorkspace()
  const visit = currentMembership ? null : readSupportViewSession()
  return levelsOf(currentMembership, currentWorkspace, loading, visit?.simulatedRole)
}
