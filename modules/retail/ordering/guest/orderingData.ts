import { queryOptions } from '@tanstack/react-query'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { guestTotals, peakPrice } from '~/packages/core/ordering/guestPrices'
import type { GuestMenu, OrderAnswer, OrderType, TrackedOrder } from '~/packages/core/ordering/guestVenue'
import { promotionsNow } from '~/packages/core/ordering/promotions'

/** `ahead` is how much later it is at the server than on this phone. */
export type OpenedMenu = GuestMenu & { ahead: number }

export const menuQueryOf = (slug: string, table: string | null) =>
  queryOptions({
    queryKey: ['guest-menu', slug, table],
    queryFn: async (): Promise<OpenedMenu> => {
      const menu = await callAsVisitor<GuestMenu>('/functions/v1/public-venue', { slug, table })
      return { ...menu, ahead: Date.parse(menu.now) - Date.now() }
    },
    staleTime: 30_000,
    // What sells out while somebody reads shows by itself.
    refetchInterval: 120_000,
    retry: (count, error) => count < 2 && !('status' in error && error.status === 404),
  })

/** The ways in which a venue gives out orders. Whoever sits at a table is served there. */
export function orderTypesOf({ table, settings }: OpenedMenu): OrderType[] {
  if (table) return ['table']
  return [
    ...(settings.takes_collection === false ? [] : (['collection'] as const)),
    ...(settings.takes_delivery ? (['delivery'] as const) : []),
  ]
}

export type CartLine = { id: string; name: string; quantity: number; price: number; left: number | null }

/** What a menu asks at a moment in the venue: the prices with a peak time, and the sum with the best offer. */
export function pricesAt(menu: OpenedMenu, now: Date, quantities: Record<string, number>) {
  const { peak, discount: offer } = promotionsNow(menu.promotions, now, menu.zone)
  const priceOf = (price: number) => peakPrice(price, peak?.percent, menu.currency)
  const lines: CartLine[] = menu.items.flatMap(({ id, name, price, left }) => {
    const quantity = quantities[id] ?? 0
    return quantity > 0 ? [{ id, name, quantity, price: priceOf(price), left }] : []
  })
  const count = lines.reduce((sum, { quantity }) => sum + quantity, 0)
  return { peak, offer, priceOf, lines, count, ...guestTotals(lines, offer, menu.currency) }
}

export const sendOrder = (wish: object) => callAsVisitor<OrderAnswer>('/functions/v1/place-order', wish)

const isOver = (order: TrackedOrder | undefined) =>
  order !== undefined && ['served', 'cancelled', 'refunded'].includes(order.state)

export const trackedOrderQuery = (key: string) =>
  queryOptions({
    queryKey: ['guest-order', key],
    queryFn: () => callAsVisitor<TrackedOrder>('/functions/v1/track-order', { key }),
    refetchInterval: ({ state }) => (isOver(state.data) ? false : 8000),
    retry: (count, error) => count < 2 && !('status' in error && error.status === 404),
  })

export type Board = {
  venue: Pick<GuestMenu, 'name' | 'slug' | 'workspace' | 'settings'>
  preparing: number[]
  ready: number[]
  called: number[]
}

/** `key` is that of the guest's order, which they follow also once the store is closed. */
export const boardQuery = (slug: string, key?: string) =>
  queryOptions({
    queryKey: ['venue-board', slug, key],
    queryFn: () => callAsVisitor<Board>('/functions/v1/venue-board', { slug, key }),
    refetchInterval: 5000,
    // A screen on the wall has no focus.
    refetchIntervalInBackground: true,
  })
