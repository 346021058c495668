import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** What the signed-in person may do with campaigns and segments. The database decides by the same levels. */
export function useMarketingRights() {
  const { canAccess } = useModuleAccess()
  return { canSend: canAccess('marketing', 'contribute'), canSeeContacts: canAccess('crm', 'view') }
}
