import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** What the signed-in person may do with ads. The database decides by the same levels. */
export function useAdPermissions() {
  const { canAccess, isLoading } = useModuleAccess()
  const isAdAdmin = canAccess('marketing', 'manage')
  const isAdEditor = canAccess('marketing', 'contribute')
  const isAdViewer = canAccess('marketing', 'view')
  return {
    loading: isLoading,
    isAdAdmin,
    isAdEditor,
    isAdViewer,
    canManageConnections: isAdAdmin,
    canDeleteCampaigns: isAdAdmin,
    canChangeSafetySettings: isAdAdmin,
    /** The largest raise of a budget in one step, in percent. */
    budgetChangeLimit: isAdAdmin ? 100 : 50,
  }
}
