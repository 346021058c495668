import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useUserRole } from '~/packages/core/rights/useUserRole'

/** What the signed-in person may do with tickets. The database decides by the same levels. */
export function useTicketRights() {
  const { canAccess } = useModuleAccess()
  return {
    canEdit: canAccess('support', 'contribute'),
    canManage: canAccess('support', 'manage'),
    canDelete: useUserRole().isAdmin,
  }
}
