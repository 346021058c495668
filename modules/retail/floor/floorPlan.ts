/*
 * Works out what the floor plan draws: the state of each table, the extent of each area and the
 * spot for a new table. Nothing here loads or stores; all of it is computed from the lists passed
 * in. Sizes and positions share one grid unit.
 */
import { isUnpaid, type OpenOrder } from '~/modules/retail/services/ordersData'
import type { VenueTable } from '~/modules/retail/services/tablesData'
import type { FloorAlert } from './floorData'

/** In steps of the grid. */
export const sizeOf = ({ shape }: Pick<VenueTable, 'shape'>) =>
  shape === 'rectangle' ? { width: 9, height: 5 } : { width: 5, height: 5 }

export type TableState = 'free' | 'seated' | 'new' | 'preparing' | 'ready' | 'served' | 'no_order' | 'late'

/** What a table needs, and since when. */
export function stateOf(
  table: VenueTable,
  orders: OpenOrder[],
  alerts: FloorAlert[],
): { state: TableState; since: string | null } {
  const here = orders.filter(({ table_id }) => table_id === table.id)
  // food_ready is passed over because the orders themselves lead to 'ready' below. Any other alert
  // outranks the orders.
  const alert = alerts.find(({ table_id, kind }) => table_id === table.id && kind !== 'food_ready')
  if (alert?.kind === 'no_order') return { state: 'no_order', since: table.occupied_at }
  if (alert) return { state: 'late', since: here[0]?.created_at ?? alert.created_at }
  // The order of this list is the priority: with one order preparing and another ready, the table
  // is 'ready'.
  for (const state of ['ready', 'new', 'preparing'] as const) {
    const order = here.find(({ kitchen_state }) => kitchen_state === state)
    if (order) return { state, since: order.kitchen_at }
  }
  // Something unpaid that matched none of the states above counts as served.
  const open = here.find(isUnpaid)
  if (open) return { state: 'served', since: open.kitchen_at ?? open.created_at }
  return table.status === 'occupied' ? { state: 'seated', since: table.occupied_at } : { state: 'free', since: null }
}

export type PlanArea = { id: string; name: string; tables: VenueTable[]; columns: number; rows: number }

/** The areas in their order, each as large as its tables need. */
export function areasOf(tables: VenueTable[], spare = 0): PlanArea[] {
  // Tables without an area share the key ''. A group exists only through a table, so Math.max
  // below has values: a rectangle at column 4 gives 4 + 9 + 1 = 14 columns.
  const areas = new Map<string, VenueTable[]>()
  for (const table of tables) areas.set(table.area?.id ?? '', [...(areas.get(table.area?.id ?? '') ?? []), table])
  return Array.from(areas, ([id, own]) => ({
    id,
    name: own[0]?.area?.name ?? '',
    tables: own,
    columns: Math.max(...own.map((table) => table.position_x + sizeOf(table).width)) + 1 + spare,
    rows: Math.max(...own.map((table) => table.position_y + sizeOf(table).height)) + 1 + spare,
  })).sort((one, other) => placeOf(one) - placeOf(other))
}

/**
 * Infinity puts tables without an area last.
 */
const placeOf = ({ tables }: PlanArea) => tables[0]?.area?.sort_order ?? Infinity

/** A place for a new table, below all others of its area. */
export const freePlace = (tables: VenueTable[]) => ({
  position_x: 0,
  position_y: Math.max(0, ...tables.map((table) => table.position_y + sizeOf(table).height + 2)),
})
