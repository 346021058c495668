/*
 * Tells a guest how far an order is, given the key from the order's address. The key is turned
 * into an id, the guest's order is read, and an open one is first settled if the payment provider
 * may be asked. Then the guest's order is read again together with the venue's own order of the
 * same id, and the state is worked out from both: the venue's order counts if it exists, otherwise
 * the guest's.
 */
import * as v from 'valibot'
import { mayAsk } from '~/backend/functions/finance/stripe/mayAsk'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { readMark } from '~/backend/server/links/marks'
import { perMinute } from '~/backend/server/links/openLink'
import type { GuestOrderState, TrackedOrder } from '~/packages/core/ordering/guestVenue'
import { readOrder, settleGuestOrder } from './guests/orders'

const tries = perMinute(60)
const body = v.object({ key: v.pipe(v.string(), v.maxLength(200)) })

type Placed = { status: string; kitchen_state: string | null; number: number; table: TrackedOrder['table'] }

/**
 * Kitchen states as the guest sees them. A state that is missing here, or null, is shown as
 * 'received'.
 */
const states: Record<string, GuestOrderState> = {
  new: 'received',
  preparing: 'preparing',
  ready: 'ready',
  served: 'served',
}

/** How far an order is, for whoever has its address. Names, phones and addresses stay in the venue. */
export default edgeFunction(async (call): Promise<TrackedOrder> => {
  const { key } = await readBody(call.request, body)
  const id = readMark(call.backend.secrets, 'guest order', key)
  // The limit comes before the check of the id, so keys that cannot be read are counted too,
  // together for each call.from.
  if (!tries.take(`${id} ${call.from}`)) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  if (!id) throw new FunctionProblem(404, 'This order opens on the phone that it was made with')
  const known = await call.asService((sql) => readOrder(sql, id))
  // Whoever comes back from paying is here before the provider has told of it.
  if (known?.status === 'open' && (await mayAsk(call.backend, id))) {
    // A failure is only logged: the guest then still gets the state as it is stored, such as
    // 'unpaid'.
    await settleGuestOrder(call.backend, id).catch((error: unknown) =>
      console.warn('A payment could not be asked for:', error),
    )
  }
  return call.asService(async (sql) => {
    // Read anew, because settling may have changed the order since the first reading.
    const order = await readOrder(sql, id)
    if (!order) throw new FunctionProblem(404, 'This order no longer exists')
    const [placed] = await sql.query<Placed>(
      `select o.status, o.kitchen_state, o.order_number as number,
         case when t.id is not null then jsonb_build_object('number', t.table_number, 'name', t.name) end as table
       from epos_orders o left join epos_tables t on t.id = o.table_id where o.id = $1`,
      [id],
    )
    // The end of an order outranks the kitchen: one that is cancelled while 'preparing' is shown
    // as cancelled.
    const isOver = placed?.status === 'cancelled' || placed?.status === 'refunded'
    const state = placed
      ? isOver
        ? (placed.status as 'cancelled' | 'refunded')
        : (states[placed.kitchen_state ?? ''] ?? 'received')
      : order.status === 'open'
        ? 'unpaid'
        : 'cancelled'
    return {
      number: placed?.number ?? null,
      state,
      type: order.wish.type as TrackedOrder['type'],
      table: placed?.table ?? null,
      items: order.wish.lines.map(({ name, quantity }) => ({ name, quantity })),
      total: order.total,
      currency: order.currency,
      ...(state === 'unpaid' && order.payment_url && { payAt: order.payment_url }),
    }
  })
})
