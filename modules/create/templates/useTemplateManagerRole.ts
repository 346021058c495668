import { useCapabilityCheck } from '~/packages/core/rights/useCapabilityCheck'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useUserRole } from '~/packages/core/rights/useUserRole'

/** Who keeps the templates in order: administrators, and members who were given that task. The database asks for the same. */
export function useTemplateManagerRole() {
  const { isAdmin, loading } = useUserRole()
  const { can, loading: isReading } = useCapabilityCheck()
  const mayWork = useModuleAccess().canAccess('create', 'contribute')
  const role = isAdmin ? 'admin' : can('template_manager') ? 'template_manager' : 'member'
  return { role, isManager: role !== 'member' && mayWork, loading: loading || isReading } as const
}
