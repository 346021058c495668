import type { OpenOrder } from '~/modules/retail/services/ordersData'
import { localText, readJson } from '~/packages/db/textStore'
import { isEmpty, newSale, type Customer, type Sale, type WaitingOrder } from './sale'

/** Where a device keeps the sale that is rung up there. */
export const saleKey = (venueId: string) => `zorvex:sale:${venueId}`

export const waitingOrder = ({ id, order_number, table, items, discount_amount }: OpenOrder): WaitingOrder => ({
  id,
  number: order_number,
  tableNumber: table?.table_number ?? null,
  discount: discount_amount,
  lines: items.map(({ id: itemId, name, unit_price, quantity, tax_rate }) => ({
    itemId,
    name,
    price: unit_price,
    quantity,
    taxRate: tax_rate,
  })),
})

/** Who ordered, to pay with their points and to earn some. */
export function customerOf(orders: OpenOrder[]): Customer | null {
  const customer = orders.find((order) => order.customer)?.customer
  if (!customer) return null
  const { id, name, email, loyalty_points } = customer
  return { id, name: name ?? '', email: email ?? '', loyalty_points: loyalty_points ?? 0 }
}

/** Brings orders to the counter of this device to be paid. False while something else is rung up there. */
export function bringToCounter(venueId: string, orders: OpenOrder[]): boolean {
  const now = readJson<Sale>(localText.get(saleKey(venueId)))
  if (now && !isEmpty(now)) return false
  return localText.set(
    saleKey(venueId),
    JSON.stringify({ ...newSale(), customer: customerOf(orders), orders: orders.map(waitingOrder) }),
  )
}
