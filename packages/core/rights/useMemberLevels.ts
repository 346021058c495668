import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { readSupportViewSession } from '~/packages/core/workspace/supportView'
import { jsonObject } from '~/packages/db/jsonObject'
import { isLevelAtLeast, resolveModulePermissions, type AccessLevel, type ModuleKey } from './modulePermissions'
import { permissions, type Permission } from './permissions'

/** The signed-in person's level in every module of the current workspace. */
export function useMemberLevels() {
  const { currentMembership, currentWorkspace, loading } = useCurrentWorkspace()
  const simulatedRole = readSupportViewSession()?.simulatedRole
  const modulePermissions = resolveModulePermissions({
    role: simulatedRole ?? currentMembership?.role,
    base: simulatedRole ? undefined : jsonObject(currentMembership?.custom_role?.permissions),
    moduleDefaults: jsonObject(currentWorkspace?.settings.module_defaults),
    appOverrides: jsonObject(currentWorkspace?.settings.app_overrides),
    overrides: simulatedRole ? undefined : jsonObject(currentMembership?.module_permissions ?? undefined),
  })
  const isMember = currentMembership !== null || Boolean(simulatedRole)
  const canAccess = (module: ModuleKey, level: AccessLevel = 'view') =>
    isMember && isLevelAtLeast(modulePermissions[module], level)
  const can = (permission: Permission) => {
    const [module, level] = permissions[permission]
    return canAccess(module, level)
  }
  return { modulePermissions, canAccess, can, loading }
}
