import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** What the page offers. The database decides by the same levels. */
export function useSigningRights() {
  const { canAccess } = useModuleAccess()
  return { canView: canAccess('esignature', 'view'), canSend: canAccess('esignature', 'contribute') }
}
