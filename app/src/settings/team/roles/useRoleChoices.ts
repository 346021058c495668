import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { roleChoices } from '~/shared/people/roles/roleChoices'
import type { Option } from '~/shared/ui/options'
import { useCustomRoles } from './useCustomRoles'

/** The roles that the signed-in person may give. */
export function useRoleChoices({ withOwner = false, withOwn = true } = {}): Option[] {
  const { t } = useTranslation('ui-settings')
  const { isOwner } = useUserRole()
  const own = useCustomRoles()
  return roleChoices(t, withOwner && isOwner, withOwn ? own : [])
}
