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
    canViewCredentials: isAdAdmin,
    canReconnectAccounts: isAdAdmin,
    canDisconnectAccounts: isAdAdmin,
    canCreateCampaigns: isAdEditor,
    canEditCampaigns: isAdEditor,
    canPauseCampaigns: isAdEditor,
    canDuplicateCampaigns: isAdEditor,
    canDeleteCampaigns: isAdAdmin,
    canEditBudgets: isAdEditor,
    canSetBudgetCaps: isAdAdmin,
    /** The largest raise of a budget in one step, in percent. */
    budgetChangeLimit: isAdAdmin ? 100 : 50,
    canCreateRules: isAdEditor,
    canEditRules: isAdEditor,
    canEnableRules: isAdEditor,
    canDeleteRules: isAdAdmin,
    canCreateAlerts: isAdEditor,
    canEditAlerts: isAdEditor,
    canDeleteAlerts: isAdAdmin,
    canTriggerSync: isAdEditor,
    canConfigureSync: isAdAdmin,
    canViewAuditLogs: isAdViewer,
    canViewReports: isAdViewer,
    canExportAuditLogs: isAdAdmin,
    canConfigureGovernance: isAdAdmin,
    canConfigureReports: isAdAdmin,
    canChangeSafetySettings: isAdAdmin,
    canExportReports: isAdEditor,
    canDraft: isAdEditor,
  }
}
