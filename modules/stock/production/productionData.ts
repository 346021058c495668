import { type QueryClient, queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { writeRow } from '~/packages/core/offline/writeQueue'
import type { AnswerOf } from '~/packages/db/answerOf'
import { normalizeBackendError } from '~/packages/db/backendError'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { workList } from './production'

type Tables = Database['public']['Tables']
const item = 'item:erp_inventory_items(id, name, sku, uom)'
const stocked = 'id, qty_on_hand, stock_value, standard_cost'

/** Workshops have no reception everywhere: the list opens there as it was last seen, and so do its orders. */
export const workPageQuery = (workspaceId: string, state: ListState) => {
  const isWhole = state.page === 0 && !state.search && Object.keys(state.filters).length === 0
  const find = () => {
    const found = backendClient
      .rpc('filter_work_orders', { p_workspace_id: workspaceId, p_search: state.search }, { get: true })
      .select(`id, order_number, status, quantity, due_date, item:erp_inventory_items!inner(id, name, sku, uom)`)
    return inOrder(narrow(found, conditionsOf(workList.filters, state.filters)), state.sort)
  }
  return listPageQuery('work-orders', workspaceId, state, find, isWhole)
}
export type ListedWork = AnswerOf<typeof workPageQuery>['data'][number]

const readWorkOrders = () => {
  const part = 'item:erp_inventory_items(id, name, uom, qty_on_hand)'
  const bom = `bom:erp_boms(id, quantity, components:erp_bom_components(id, quantity, line_no, ${part}))`
  const steps = 'erp_routing_operations(id, sequence, name, work_center, setup_minutes, minutes_per_unit)'
  const costs = 'costs:erp_work_order_costs(id, cost_type, amount, created_at, notes)'
  return backendClient
    .from('erp_work_orders')
    .select(`*, ${item}, ${bom}, routing:erp_routings(id, operations:${steps}), ${costs}`)
}

export const workOrderQuery = (workspaceId: string, id: string) =>
  recordQuery('work-orders', workspaceId, id, readWorkOrders, true)
export type WorkOrder = AnswerOf<typeof workOrderQuery>

/** Whoever has seen the list can begin these where there is no reception, also those that they have not opened yet. */
export async function keepWorkOrders(queryClient: QueryClient, workspaceId: string, ids: string[]): Promise<void> {
  const { data } = await readWorkOrders().eq('workspace_id', workspaceId).in('id', ids).throwOnError()
  for (const order of data) {
    const { queryKey } = workOrderQuery(workspaceId, order.id)
    queryClient.setQueryData(queryKey, order)
    void keepForOffline(`work-orders:${order.id}`, queryKey, Promise.resolve(order))
  }
}

export async function insertWorkOrder(row: Tables['erp_work_orders']['Insert']): Promise<void> {
  await backendClient.from('erp_work_orders').upsert(row, { ignoreDuplicates: true, onConflict: 'id' }).throwOnError()
}

/** Now, or as soon as there is a connection. */
export const setWorkStatus = (order: Pick<WorkOrder, 'id' | 'order_number' | 'status'>, status: string) =>
  writeRow({
    kind: 'update',
    resource: 'erp_work_orders',
    label: order.order_number ?? '',
    key: { column: 'id', value: order.id },
    values: { status },
    replaced: { status: order.status },
  })

type Completed = { id: string; quantity: number }

/** Takes the components out of stock and brings the goods in, once. */
export async function completeWorkOrder({ id, quantity }: Completed): Promise<void> {
  await backendClient.rpc('complete_work_order', { p_work_order_id: id, p_quantity: quantity }).throwOnError()
}

type LackingPart = { name: string; needed: number; there: number }

/** The components of which there was too little, where a work order was refused for that. */
export function lackingParts(error: unknown): LackingPart[] {
  const { hint, details } = normalizeBackendError(error)
  return hint?.startsWith('short ') && details ? JSON.parse(details) : []
}

export async function addCost(row: Tables['erp_work_order_costs']['Insert']): Promise<void> {
  await backendClient.from('erp_work_order_costs').upsert(row).throwOnError()
}

/** What was typed by mistake. */
export const removeCost = (id: string): Promise<void> => deleteRow('erp_work_order_costs', id)

/** What is made here: the items with a bill of materials. */
export const recipesQuery = (workspaceId: string) =>
  backendQuery(['recipes', workspaceId], () =>
    backendClient
      .from('erp_boms')
      .select(`id, quantity, ${item}, components:erp_bom_components(quantity, item:erp_inventory_items(${stocked}))`)
      .eq('workspace_id', workspaceId)
      .eq('is_active', true)
      .order('created_at')
      .limit(1000),
  )
export type ListedRecipe = AnswerOf<typeof recipesQuery>[number]

export const recipeQuery = (workspaceId: string, itemId: string) =>
  queryOptions({
    queryKey: ['recipes', workspaceId, 'one', itemId],
    queryFn: async ({ signal }) => {
      const newest = { ascending: false }
      const [found, boms, routings] = await Promise.all([
        backendClient
          .from('erp_inventory_items')
          .select('id, name, uom')
          .eq('workspace_id', workspaceId)
          .eq('id', itemId)
          .abortSignal(signal)
          .maybeSingle()
          .throwOnError(),
        backendClient
          .from('erp_boms')
          .select(
            'id, quantity, components:erp_bom_components(id, quantity, line_no, item:erp_inventory_items(id, name))',
          )
          .eq('item_id', itemId)
          .eq('is_active', true)
          .order('created_at', newest)
          .limit(1)
          .abortSignal(signal)
          .throwOnError(),
        backendClient
          .from('erp_routings')
          .select('id, operations:erp_routing_operations(*)')
          .eq('item_id', itemId)
          .eq('is_active', true)
          .order('created_at', newest)
          .limit(1)
          .abortSignal(signal)
          .throwOnError(),
      ])
      return found.data && { item: found.data, bom: boms.data[0], routing: routings.data[0] }
    },
    enabled: workspaceId !== '' && itemId !== '',
  })
export type Recipe = AnswerOf<typeof recipeQuery>

export type WrittenRecipe = {
  quantity: number
  components: { item_id: string; quantity: number }[]
  operations: {
    name: string
    work_center: string | null
    setup_minutes: number
    minutes_per_unit: number
    hourly_rate: number
  }[]
}
type SavedRecipe = WrittenRecipe & { workspaceId: string; itemId: string; before: WrittenRecipe }

/** Stores a recipe as a whole, unless a colleague has changed it since the person began with `before`. */
export async function saveRecipe({ workspaceId, itemId, before, ...written }: SavedRecipe): Promise<void> {
  const wish = {
    p_workspace_id: workspaceId,
    p_item_id: itemId,
    p_quantity: written.quantity,
    p_components: written.components,
    p_operations: written.operations,
    p_before: before,
  }
  await backendClient.rpc('save_recipe', wish).throwOnError()
}
