import { useTranslation } from '~/packages/core/languages/useTranslation'
import { normalizeRole } from '~/packages/core/rights/roles'
import { roleLooks } from '~/shared/people/roles/roleLooks'

/** What stands below a field for a role: what somebody with it may do. Of a workspace's own roles their names say that. */
export function useRoleHelp(chosen: string): string | undefined {
  const { t } = useTranslation('common')
  const role = normalizeRole(chosen)
  return role && t(roleLooks[role].description.key, roleLooks[role].description.english)
}
