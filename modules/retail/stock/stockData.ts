/*
 * Reads items, their movements, suppliers and purchase orders from the database and wraps each
 * read as a query. Those of a venue carry the workspace and venue id in their key, so venues never
 * share a cache entry. The supplier and order types are derived from the reads, so a changed
 * select changes the types with it.
 */
import { queryOptions } from '@tanstack/react-query'
import type { Venue } from '~/modules/retail/services/venue'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { inventoryItem } from './stock'

/** What the venue counts, by name. */
export const inventoryQuery = ({ workspace_id, id }: Venue) =>
  queryOptions({
    queryKey: ['epos-inventory', workspace_id, id],
    queryFn: async () => {
      // Sorting by id after name gives items of equal name a fixed order.
      const rows = await fetchAllRows(() =>
        backendClient
          .from('epos_menu_items')
          .select('id, name, sku, stock_quantity, low_stock_alert, cost_price, price, is_low, product_id')
          .eq('venue_id', id)
          .eq('stock_tracking', true)
          .order('name')
          .order('id'),
      )
      return rows.map(inventoryItem)
    },
  })

/** How the count of an item came about, the newest change first. */
export const movementsQuery = (itemId: string) =>
  backendQuery(['epos-inventory-logs', itemId], () =>
    backendClient
      .from('epos_inventory_logs')
      .select('id, change_amount, new_stock, reason, note, created_at')
      .eq('item_id', itemId)
      .order('created_at', { ascending: false })
      .limit(30),
  )

/**
 * Inactive suppliers are left out here, yet an order can still show the name of one through its
 * own join.
 */
export const suppliersQuery = ({ workspace_id, id }: Venue) =>
  backendQuery(['epos-suppliers', workspace_id, id], () =>
    backendClient
      .from('epos_suppliers')
      .select('id, name, email, phone')
      .eq('venue_id', id)
      .eq('is_active', true)
      .order('name')
      .order('id'),
  )
export type Supplier = AnswerOf<typeof suppliersQuery>[number]

/** An order as it was made. What it holds may be gone from the menu by now. */
type OrderedLine = { item_id: string; name?: string; quantity: number; unit_cost?: number }
/**
 * Checks that both keys are present, not what type their values have.
 */
const isLine = (line: unknown): line is OrderedLine =>
  typeof line === 'object' && line !== null && 'item_id' in line && 'quantity' in line

/**
 * A failed request throws, so the query ends in its error state and data is never null below.
 */
async function readOrders(venueId: string) {
  const { data } = await backendClient
    .from('epos_purchase_orders')
    .select(
      'id, po_number, supplier_id, status, total, currency, expected_date, received_date, notes, items, created_at, supplier:epos_suppliers(name)',
    )
    .eq('venue_id', venueId)
    .order('created_at', { ascending: false })
    .order('po_number', { ascending: false })
    .limit(100)
    .throwOnError()
  // Items are loosely typed JSON: anything but an array becomes an empty list, and entries without
  // an item id or quantity are dropped.
  return data.map((order) => ({ ...order, items: Array.isArray(order.items) ? order.items.filter(isLine) : [] }))
}

/** The newest hundred orders from suppliers. */
export const purchaseOrdersQuery = ({ workspace_id, id }: Venue) =>
  queryOptions({ queryKey: ['epos-purchase-orders', workspace_id, id], queryFn: () => readOrders(id) })
export type PurchaseOrder = Awaited<ReturnType<typeof readOrders>>[number]
