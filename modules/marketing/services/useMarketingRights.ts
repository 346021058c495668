import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** What the signed-in person may do with campaigns and segments. The database decides by the same levels. */
export function useMarketingRights() {
  const { canAccess } = useModuleAccess()
  const canSend = canAccess('marketing', 'contribute')
  return { canSend, canEditLists: canSend || canAccess('crm', 'contribute'), canSeeContacts: canAccess('crm', 'view') }
}
