import { backendClient } from '~/packages/db/backendClient'
import type { Sale, SaleLine } from '~/modules/retail/services/sale/sale'

/** What was given for free in a sale, also where the answer got lost. */
export async function allowedFor(saleId: string): Promise<Sale['allowed']> {
  const { data } = await backendClient
    .from('epos_overrides')
    .select('amount, reason')
    .eq('sale_id', saleId)
    .gt('amount', 0)
    .throwOnError()
  return data.map(({ amount, reason }) => ({ amount, reason: reason ?? '' }))
}

/** The lines of a sale without those that were paid under its id. */
export async function unpaidLines({ id, lines }: Sale): Promise<SaleLine[]> {
  const { data } = await backendClient
    .from('epos_order_items')
    .select('menu_item_id, quantity, order:epos_orders!inner(sale_id)')
    .eq('order.sale_id', id)
    .throwOnError()
  const paid = new Map(data.map((line) => [line.menu_item_id, line.quantity]))
  return lines
    .map((line) => ({ ...line, quantity: line.quantity - (paid.get(line.itemId) ?? 0) }))
    .filter(({ quantity }) => quantity > 0)
}
