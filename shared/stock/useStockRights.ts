import { useQueryClient } from '@tanstack/react-query'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** Who sells keeps orders and stock; the bill of an order belongs to who keeps the books. The database decides the same. */
export function useStockRights() {
  const { canAccess } = useModuleAccess()
  return { canEdit: canAccess('sales', 'contribute'), keepsBooks: canAccess('finance', 'contribute') }
}

/** After a step that changes orders or stock everything that shows them is read again. */
export function useRefreshStock() {
  const queryClient = useQueryClient()
  const lists = [
    'sales-orders',
    'purchase-orders',
    'work-orders',
    'items',
    'erp-overview',
    'bills',
    'bill-sums',
    'invoices',
    'invoices-totals',
  ]
  const refreshTables = useTableRefresh()
  return () => {
    void refreshTables('products', 'hub_crm_activities')
    for (const name of lists) void queryClient.invalidateQueries({ queryKey: [name] })
  }
}
