import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** Who sells writes invoices, and so does who keeps the books. The database decides by the same levels. */
export function useInvoiceRights() {
  const { canAccess } = useModuleAccess()
  return { canEdit: canAccess('sales', 'contribute') || canAccess('finance', 'contribute') }
}
