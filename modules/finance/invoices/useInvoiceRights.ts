import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** Who sells writes and sends invoices; money, credit and voiding belong to who keeps the books. The database decides the same. */
export function useInvoiceRights() {
  const { canAccess } = useModuleAccess()
  const keepsBooks = canAccess('finance', 'contribute')
  return { canEdit: canAccess('sales', 'contribute') || keepsBooks, keepsBooks }
}
