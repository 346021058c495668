import type { Member } from '~/packages/core/people/membersData'
import { resolveModulePermissions, type ModulePermissions } from '~/packages/core/rights/modulePermissions'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { jsonObject } from '~/packages/db/jsonObject'
import { useCustomRoles } from './useCustomRoles'

type Held = { role: string | null; custom_role_id?: string | null }

/** What a role gives in this workspace, and what a member has with their own exceptions. */
export function useLevels() {
  const { currentWorkspace } = useCurrentWorkspace()
  const own = useCustomRoles()
  const moduleDefaults = jsonObject(currentWorkspace?.settings.module_defaults)
  const appOverrides = jsonObject(currentWorkspace?.settings.app_overrides)
  const levelsOfRole = ({ role, custom_role_id }: Held, overrides = {}): ModulePermissions => {
    const base = own.find(({ id }) => id === custom_role_id)?.permissions
    return resolveModulePermissions({ role, base, moduleDefaults, appOverrides, overrides })
  }
  const levelsOf = (member: Member) => levelsOfRole(member, jsonObject(member.module_permissions ?? undefined))
  return { levelsOfRole, levelsOf }
}
