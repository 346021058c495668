import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** Who sells writes proposals. The database decides by the same level. */
export function useProposalRights() {
  const { canAccess } = useModuleAccess()
  return { canEdit: canAccess('sales', 'contribute') }
}
