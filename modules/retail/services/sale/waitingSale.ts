import type { OpenOrder } from '~/modules/retail/services/ordersData'
import { localText, readJson } from '~/packages/db/textStore'
import { isEmpty, newSale, type Sale, type WaitingOrder } from './sale'

/** Where a device keeps the sale that is rung up there. */
export const saleKey = (venueId: string) => `zorvex:sale:${venueId}`

export const waitingOrder = ({ id, order_number, table, items }: OpenOrder): WaitingOrder => ({
  id,
  number: order_number,
  tableNumber: table?.table_number ?? null,
  lines: items.map(({ id: itemId, name, unit_price, quantity, tax_rate }) => ({
    itemId,
    name,
    price: unit_price,
    quantity,
    taxRate: tax_rate,
  })),
})

/** Brings orders to the counter of this device to be paid. False while something else is rung up there. */
export function bringToCounter(venueId: string, orders: OpenOrder[]): boolean {
  const now = readJson<Sale>(localText.get(saleKey(venueId)))
  if (now && !isEmpty(now)) return false
  return localText.set(saleKey(venueId), JSON.stringify({ ...newSale(), orders: orders.map(waitingOrder) }))
}
