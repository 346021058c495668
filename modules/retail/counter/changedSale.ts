import type { QueryClient } from '@tanstack/react-query'
import { isUnpaid, openOrdersQuery } from '~/modules/retail/services/ordersData'
import { corrected, keepPayments, type Sale, type SaleLine } from '~/modules/retail/services/sale/sale'
import { waitingOrder } from '~/modules/retail/services/sale/waitingSale'
import type { Venue } from '~/modules/retail/services/venue'
import { menuQuery, soldMenu } from '~/modules/retail/services/venuesData'
import { backendClient } from '~/packages/db/backendClient'

/** What was given for free in a sale, also where the answer got lost. */
async function allowedFor(saleId: string): Promise<Sale['allowed']> {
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

/** Takes over what has changed meanwhile. The money that was given counts, also by the card that was charged last. */
export async function asKnownNow({ id, payments }: Sale, venue: Venue, queryClient: QueryClient) {
  const place = [venue.workspace_id, venue.id] as const
  const [menu, open, allowed] = await Promise.all([
    queryClient.fetchQuery({ ...menuQuery(...place), staleTime: 0 }),
    queryClient.fetchQuery({ ...openOrdersQuery(...place), staleTime: 0 }),
    allowedFor(id),
  ])
  const known = { items: soldMenu(menu).items, orders: open.filter(isUnpaid).map(waitingOrder), allowed }
  return (now: Sale): Sale =>
    now.id === id ? keepPayments({ ...corrected(now, known), payments }, venue.currency) : now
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
