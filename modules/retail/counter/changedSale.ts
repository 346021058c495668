import { backendClient } from '~/packages/db/backendClient'
import type { Sale, SaleLine } from '~/modules/retail/services/sale/sale'

/** What was given for free in a sale, also where the answer got lost. */
export async function allowedFor(saleId: string): Promise<Sale['allowed']> {
  const { data } = await backendClient
    .from('epos_overrides')
    .select('action, amount, reason')
    .eq('sale_id', saleId)
    .gt('amount', 0)
    .throwOnError()
  return data.map(({ action, amount, reason }) => ({
    amount,
    reason: reason ?? '',
    isDiscount: action === 'price_override',
  }))
}

type Stored = { menu_item_id: string | null; quantity: number }

/** What was rung up beyond that. */
function linesBeyond(lines: SaleLine[], stored: Stored[]): SaleLine[] {
  const known = new Map(stored.map((line) => [line.menu_item_id, line.quantity]))
  return lines
    .map((line) => ({ ...line, quantity: line.quantity - (known.get(line.itemId) ?? 0) }))
    .filter(({ quantity }) => quantity > 0)
}

/** The lines of a sale without those that were paid under its id. */
export async function unpaidLines({ id, lines }: Sale): Promise<SaleLine[]> {
  const { data } = await backendClient
    .from('epos_order_items')
    .select('menu_item_id, quantity, order:epos_orders!inner(sale_id)')
    .eq('order.sale_id', id)
    .throwOnError()
  return linesBeyond(lines, data)
}

/** A parked order that has changed meanwhile waits to be opened again. What was added to it stays at the counter. */
export async function withoutOrder({ id, orderId, lines }: Sale): Promise<(now: Sale) => Sale> {
  if (!orderId) return (now) => now
  const items = backendClient.from('epos_order_items').select('menu_item_id, quantity').eq('order_id', orderId)
  const added = linesBeyond(lines, (await items.throwOnError()).data)
  return (now) =>
    now.id === id && now.payments.length === 0
      ? { ...now, orderId: undefined, linesBefore: undefined, lines: added }
      : now
}
