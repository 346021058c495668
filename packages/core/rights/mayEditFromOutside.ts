import { isLevelAtLeast, resolveModulePermissions, type StoredLevels } from './modulePermissions'

type Access = { role?: string | null; module_permissions?: StoredLevels }

/** Whether an access for somebody without an account lets them change its project, or only look. */
export function mayEditFromOutside({ role, module_permissions }: Access): boolean {
  const { create } = resolveModulePermissions({ role, overrides: module_permissions })
  return isLevelAtLeast(create, 'contribute')
}
