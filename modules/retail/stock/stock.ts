import type { Database } from '~/packages/db/database.types'

export const stockAddress = '/retail/stock'
export const ordersAddress = '/retail/stock/orders'

type Row = Database['public']['Tables']['epos_menu_items']['Row']
type StockRow = Pick<
  Row,
  'id' | 'name' | 'sku' | 'stock_quantity' | 'low_stock_alert' | 'cost_price' | 'price' | 'is_low' | 'product_id'
>

/** An item of the menu as the stock shows it. */
export type InventoryItem = {
  id: string
  name: string
  sku: string
  current_stock: number
  /** Running low begins here. */
  min_stock_level: number
  unit: 'units'
  cost_per_unit: number
  isLow: boolean
  /** It is offered at the counter once it has a price. */
  isPriced: boolean
  /** The same thing in the catalogue. */
  productId: string | null
}

export const inventoryItem = (row: StockRow): InventoryItem => ({
  id: row.id,
  name: row.name,
  sku: row.sku ?? '',
  current_stock: row.stock_quantity ?? 0,
  min_stock_level: row.low_stock_alert || 5,
  unit: 'units',
  cost_per_unit: row.cost_price ?? 0,
  isLow: row.is_low ?? false,
  isPriced: row.price !== null,
  productId: row.product_id,
})

export type StockForm = {
  sku: string
  current_stock: number | null
  min_stock_level: number | null
  cost_per_unit: number | null
}

/** What somebody has changed of an item, with its count as a difference: sales meanwhile are not undone. */
export function stockCorrection(shown: InventoryItem, form: StockForm) {
  const values: { sku?: string | null; low_stock_alert?: number | null; cost_price?: number | null } = {}
  if (form.sku.trim() !== shown.sku) values.sku = form.sku.trim() || null
  if (form.min_stock_level !== shown.min_stock_level) values.low_stock_alert = form.min_stock_level
  if ((form.cost_per_unit ?? 0) !== shown.cost_per_unit) values.cost_price = form.cost_per_unit
  return { change: form.current_stock === null ? 0 : form.current_stock - shown.current_stock, values }
}

export type OrderLine = { item_id: string; name: string; quantity: number | null; unit_cost: number | null }

/** What an order comes to. */
export const valueOf = (lines: OrderLine[]): number =>
  lines.reduce((sum, { quantity, unit_cost }) => sum + Math.round((quantity ?? 0) * (unit_cost ?? 0) * 1000) / 1000, 0)
