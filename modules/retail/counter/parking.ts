import { isUnpaid, type OpenOrder } from '~/modules/retail/services/ordersData'
import type { SoldItem } from '~/modules/retail/services/venuesData'
import { newSale, type Sale, type SaleLine } from '~/modules/retail/services/sale/sale'
import { customerOf, waitingOrder } from '~/modules/retail/services/sale/waitingSale'

/** Orders that somebody still has to pay, those of one table together. */
export function parkedGroups(orders: OpenOrder[]): OpenOrder[][] {
  const groups = new Map<string, OpenOrder[]>()
  for (const order of orders.filter(isUnpaid)) {
    const place = order.table_id ?? order.id
    groups.set(place, [...(groups.get(place) ?? []), order])
  }
  return [...groups.values()]
}

/**
 * A parked order back at the counter. What the kitchen has stays as it is and is paid with whatever is added; all else goes
 * on as it was left, at today's prices.
 */
export function resume(sale: Sale, orders: OpenOrder[], items: SoldItem[]): Sale {
  const [only] = orders
  const customer = sale.customer ?? customerOf(orders)
  // What is no longer sold was ordered all the same, and is paid as it was.
  const isSold = only?.items.every((line) => items.some((item) => item.id === line.menu_item_id && item.is_available))
  const isOpen = orders.length === 1 && only?.status === 'pending' && !only.kitchen_state && isSold
  if (!only || !isOpen || sale.lines.length > 0 || sale.orders.length > 0) {
    const taken = new Set(sale.orders.map(({ id }) => id))
    return {
      ...sale,
      customer,
      orders: [...sale.orders, ...orders.filter(({ id }) => !taken.has(id)).map(waitingOrder)],
    }
  }
  const lines = only.items.flatMap((line): SaleLine[] => {
    const item = items.find(({ id }) => id === line.menu_item_id)
    const { name, quantity, tax_rate: taxRate } = line
    return item ? [{ itemId: item.id, name, quantity, taxRate, price: item.price }] : []
  })
  return { ...newSale(), orderId: only.id, linesBefore: lines, customer, lines }
}
