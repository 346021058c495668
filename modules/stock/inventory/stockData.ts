import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import type { Database } from '~/packages/db/database.types'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { criteriaOf } from '~/shared/records/filters'
import { listPageQuery } from '~/shared/records/listPageQuery'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { itemList } from './stock'

const movementsAtOnce = 50

type Tables = Database['public']['Tables']
export type Item = Tables['erp_inventory_items']['Row']

function findItems(workspaceId: string, state: ListState) {
  const wanted = {
    p_workspace_id: workspaceId,
    p_search: state.search,
    p_criteria: JSON.stringify(criteriaOf(itemList.filters, state.filters)),
  }
  const found = backendClient
    .rpc('filter_items', wanted, { get: true })
    .select(
      'id, name, sku, uom, category, item_type, reorder_point, qty_on_hand, qty_committed, qty_on_order, stock_value',
    )
  return found.order(...orderBy(state.sort)).order('id')
}

export const itemsPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery('items', workspaceId, state, () => findItems(workspaceId, state))

/** The whole list, as it is narrowed and sorted. */
export const readAllItems = (workspaceId: string, state: ListState): Promise<ListedItem[]> =>
  fetchAllRows(() => findItems(workspaceId, state))

export type ListedItem = AnswerOf<typeof itemsPageQuery>['data'][number]

export const itemQuery = (workspaceId: string, id: string) =>
  recordQuery('items', workspaceId, id, () =>
    backendClient
      .from('erp_inventory_items')
      .select('*, product:products(id, name, image_url), recipes:erp_boms(id)')
      .eq('recipes.is_active', true),
  )

/** Those that end first are used first. */
export const lotsQuery = (itemId: string) =>
  queryOptions({
    queryKey: ['items', 'lots', itemId],
    queryFn: async ({ signal }) => {
      const lots = backendClient.from('erp_inventory_lots').select().eq('item_id', itemId).gt('qty_on_hand', 0)
      const { data } = await lots
        .order('expiry_date', { nullsFirst: false })
        .order('created_at', { ascending: false })
        .limit(500)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })

/** The latest movements first, some at a time: an item may have had thousands. */
export const movementsQuery = (itemId: string) =>
  infiniteQueryOptions({
    queryKey: ['items', 'movements', itemId],
    initialPageParam: 0,
    queryFn: async ({ signal, pageParam }) => {
      const { data } = await backendClient
        .from('erp_inventory_movements')
        .select(
          'id, occurred_at, movement_type, qty_delta, unit_cost, balance, ref_type, ref_id, notes, lot:erp_inventory_lots(lot_number, serial_number), location:erp_inventory_locations(name)',
        )
        .eq('item_id', itemId)
        .order('occurred_at', { ascending: false })
        .order('id')
        .range(pageParam, pageParam + movementsAtOnce - 1)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    getNextPageParam: (last, pages) => (last.length === movementsAtOnce ? pages.length * movementsAtOnce : undefined),
  })

export async function insertItem(row: Tables['erp_inventory_items']['Insert']): Promise<void> {
  await backendClient
    .from('erp_inventory_items')
    .upsert(row, { ignoreDuplicates: true, onConflict: 'id' })
    .throwOnError()
}

export const updateItem = (id: string, changes: Tables['erp_inventory_items']['Update']): Promise<void> =>
  changeRow('erp_inventory_items', id, changes)

/** Makes a product of the catalogue from an item, once. */
export async function offerItem(p_item_id: string, p_product_id: string): Promise<void> {
  await backendClient.rpc('offer_item', { p_item_id, p_product_id }).throwOnError()
}

export const deleteItem = (id: string): Promise<void> => deleteRow('erp_inventory_items', id)

/** `before` is what the person saw when they began, and `id` that of the correction. */
type Count = { id: string; itemId: string; quantity: number; before: number; notes: string }

export async function correctStock({ id, itemId, quantity, before, notes }: Count): Promise<void> {
  const count = { p_id: id, p_item_id: itemId, p_quantity: quantity, p_before: before }
  const wish = { ...count, ...(notes.trim() && { p_notes: notes.trim() }) }
  await backendClient.rpc('correct_stock', wish).throwOnError()
}

/** When the goods of a lot expire, or those that belong to none yet. */
export async function dateStock(itemId: string, expiry: string | null, lotId?: string): Promise<void> {
  // The types do not know that a day may be taken back.
  const wish = { p_item_id: itemId, p_expiry: expiry!, ...(lotId && { p_lot_id: lotId }) }
  await backendClient.rpc('date_stock', wish).throwOnError()
}

/** Runs only when somebody asks for it, and afresh each time. */
export async function planRequirements(p_workspace_id: string) {
  return (await backendClient.rpc('plan_requirements', { p_workspace_id }).throwOnError()).data
}
export type Requirement = Awaited<ReturnType<typeof planRequirements>>[number]

export const stockSettingsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['erp-settings', workspaceId],
    queryFn: async ({ signal }) => {
      const settings = backendClient
        .from('erp_settings')
        .select('id, has_item_tracking')
        .eq('workspace_id', workspaceId)
      return (await settings.abortSignal(signal).maybeSingle().throwOnError()).data
    },
    enabled: workspaceId !== '',
  })

export async function saveStockSettings(workspace_id: string, has_item_tracking: boolean): Promise<void> {
  const row = { workspace_id, has_item_tracking }
  await backendClient.from('erp_settings').upsert(row, { onConflict: 'workspace_id' }).throwOnError()
}

export const overviewQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['erp-overview', workspaceId],
    queryFn: async ({ signal }) => {
      const company = 'company:hub_companies(name)'
      const [sums, sales, purchases] = await Promise.all([
        backendClient.rpc('get_stock_overview', { p_workspace_id: workspaceId }).abortSignal(signal).throwOnError(),
        rememberShown(
          ['erp-overview'],
          backendClient
            .from('erp_sales_orders')
            .select(`id, order_number, customer_name, status, expected_ship_date, total, currency, ${company}`),
        )
          .eq('workspace_id', workspaceId)
          .in('status', ['confirmed', 'in_fulfillment'])
          .order('expected_ship_date')
          .limit(6)
          .abortSignal(signal)
          .throwOnError(),
        backendClient
          .from('erp_purchase_orders')
          .select(`id, po_number, supplier_name, status, expected_date, total, currency, ${company}`)
          .eq('workspace_id', workspaceId)
          .in('status', ['sent', 'partially_received'])
          .order('expected_date')
          .limit(6)
          .abortSignal(signal)
          .throwOnError(),
      ])
      return { sums: sums.data, sales: sales.data, purchases: purchases.data }
    },
    enabled: workspaceId !== '',
  })
