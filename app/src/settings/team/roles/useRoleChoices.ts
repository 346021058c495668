import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { roleChoices } from '~/shared/people/roles/roleChoices'
import type { Option } from '~/shared/ui/options'
import { useCustomRoles } from './useCustomRoles'

/** The roles that the signed-in person may give. */
export function useRoleChoices({ withOwner = false, withOwn = true } = {}): Option[] {
  const { t } = useTranslation('ui-settings')
  const { isOwner } = useUserRole()
  const own = useCustomRoles()
  const { settings } = useWorkspaceSettings()
  const choices = roleChoices(t, withOwner && isOwner, withOwn ? own : [])
  // The platform decides whether a workspace has roles that count in groups only.
  const isOffered = (role: string) => settings.group_scoped_roles_enabled !== false || !role.startsWith('group_')
  return choices.filter(({ value }) => isOffered(value))
}
