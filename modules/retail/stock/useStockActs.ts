import { useMutation } from '@tanstack/react-query'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { deleteRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import type { InventoryItem, StockForm } from './stock'
import { stockCorrection } from './stock'

type NewItem = StockForm & { id: string; name: string }

/** Everything that changes what the shop counts. */
export function useStockActs(venue: Venue) {
  const { t } = useTranslation('shop')
  const refresh = useTableRefresh()
  const refreshStock = () => refresh('epos_menu_items', 'epos_inventory_logs')

  const updateInventoryItem = useMutation({
    /** `movement` stays while the editor is open, so that a second try after a lost answer changes nothing more. */
    mutationFn: async (edited: { shown: InventoryItem; form: StockForm; movement: string; note: string }) => {
      const { change, values } = stockCorrection(edited.shown, edited.form)
      if (change === 0 && Object.keys(values).length === 0) return
      const item = { p_item_id: edited.shown.id, p_movement_id: edited.movement }
      const wish = { ...item, p_change: change, p_values: values, p_note: edited.note }
      await backendClient.rpc('adjust_stock', wish).throwOnError()
    },
    onSuccess: () => {
      showToast({ title: t('inventoryPage.toast.updated', 'Item updated') })
      return refreshStock()
    },
    meta: { failureTitle: t('inventoryPage.toast.updateFailed', 'Failed to update') },
  })

  const untrackInventoryItem = useMutation({
    mutationFn: async ({ id }: InventoryItem) => {
      await backendClient.rpc('untrack_item', { p_item_id: id }).throwOnError()
    },
    onSuccess: (_, { name }) => {
      showToast({
        title: t('inventoryPage.toast.removed', 'Removed from inventory'),
        text: t('inventoryPage.toast.removedDesc', '{{name}} is no longer tracked', { name }),
      })
      return refreshStock()
    },
    meta: { failureTitle: t('inventoryPage.toast.removeFailed', 'Failed to remove') },
  })

  const addInventoryItem = useMutation({
    mutationFn: async ({ id, name, sku, ...form }: NewItem) => {
      const { error } = await backendClient.from('epos_menu_items').upsert(
        {
          id,
          venue_id: venue.id,
          workspace_id: venue.workspace_id,
          name: name.trim(),
          sku: sku.trim() || null,
          price: null,
          stock_tracking: true,
          stock_quantity: form.current_stock ?? 0,
          low_stock_alert: form.min_stock_level,
          cost_price: form.cost_per_unit,
        },
        { ignoreDuplicates: true },
      )
      if (error) throw error
    },
    onSuccess: (_, { name }) => {
      showToast({
        title: t('inventoryPage.toast.added', 'Item added'),
        text: t('inventoryPage.toast.addedDesc', '{{name}} added to inventory', { name: name.trim() }),
      })
      return refreshStock()
    },
    meta: { failureTitle: t('inventoryPage.toast.addFailed', 'Failed to add item') },
  })

  const importProductsToInventory = useMutation({
    mutationFn: async ({ ids, isCounted }: { ids: string[]; isCounted: boolean }) =>
      (
        await backendClient
          .rpc('take_over_products', { p_venue_id: venue.id, p_product_ids: ids, p_is_counted: isCounted })
          .throwOnError()
      ).data,
    onSuccess: (count, { isCounted }) => {
      const title = t('inventoryPage.toast.added', 'Item added')
      showToast(
        isCounted
          ? {
              title,
              text: t('tookOver', '{{count}} items are counted now', {
                count,
                defaultValue_one: '{{count}} item is counted now',
              }),
            }
          : { title },
      )
      return refreshStock()
    },
    meta: { failureTitle: t('inventoryPage.toast.addFailed', 'Failed to add item') },
  })

  return { updateInventoryItem, untrackInventoryItem, addInventoryItem, importProductsToInventory }
}

export type NewSupplier = { id: string; name: string; email?: string; phone?: string }
type NewOrder = {
  id: string
  lines: { item_id: string; quantity: number; unit_cost: number }[]
  supplierId: string | null
  expected: string | null
  notes: string
}

/** Everything that is done with suppliers and what is ordered from them. */
export function usePurchasing(venue: Venue) {
  const { t } = useTranslation('shop')
  const refresh = useTableRefresh()

  const addSupplier = useMutation({
    mutationFn: async ({ id, name, email, phone }: NewSupplier) => {
      const row = { id, venue_id: venue.id, workspace_id: venue.workspace_id, name: name.trim() }
      const ways = { email: email?.trim() || null, phone: phone?.trim() || null, is_active: true }
      const { error } = await backendClient
        .from('epos_suppliers')
        .upsert({ ...row, ...ways }, { ignoreDuplicates: true })
      if (error) throw error
    },
    onSuccess: (_, { name }) => {
      showToast({
        title: t('inventoryPage.toast.supplierAdded', 'Supplier added'),
        text: t('inventoryPage.toast.supplierAddedDesc', '{{name}} added', { name: name.trim() }),
      })
      return refresh('epos_suppliers')
    },
    meta: { failureTitle: t('inventoryPage.toast.addSupplierFailed', 'Failed to add supplier') },
  })

  const createPurchaseOrder = useMutation({
    mutationFn: async ({ id, lines, supplierId, expected, notes }: NewOrder) =>
      (
        await backendClient
          .rpc('order_goods', {
            p_id: id,
            p_venue_id: venue.id,
            p_lines: lines,
            p_supplier_id: supplierId ?? undefined,
            p_expected_date: expected ?? undefined,
            p_notes: notes,
          })
          .throwOnError()
      ).data,
    onSuccess: (number) => {
      showToast({ title: t('orders.created', 'Purchase order created'), text: number })
      return refresh('epos_purchase_orders')
    },
    meta: { failureTitle: t('orders.notCreated', 'Could not create the order') },
  })

  const receivePurchaseOrder = useMutation({
    mutationFn: async ({ id }: { id: string; po_number: string }) => {
      await backendClient.rpc('receive_goods', { p_order_id: id }).throwOnError()
    },
    onSuccess: (_, { po_number: number }) =>
      showToast({
        title: t('orders.received', 'Order received'),
        text: t('orders.receivedText', 'Stock updated for {{number}}', { number }),
      }),
    // Somebody else may have received it, which the list then shows.
    onSettled: () => refresh('epos_purchase_orders', 'epos_menu_items', 'epos_inventory_logs'),
    meta: { failureTitle: t('orders.notReceived', 'Could not receive the order') },
  })

  const deletePurchaseOrder = useMutation({
    mutationFn: (id: string) => deleteRow('epos_purchase_orders', id),
    onSettled: () => refresh('epos_purchase_orders'),
    meta: { failureTitle: t('orders.notDeleted', 'The order could not be deleted') },
  })

  return { addSupplier, createPurchaseOrder, receivePurchaseOrder, deletePurchaseOrder }
}
