import { hasBounced } from '~/backend/functions/finance/stripe/hasBounced'
import { hearFromStripe } from '~/backend/functions/finance/stripe/hearFromStripe'
import { openStripe } from '~/backend/functions/finance/stripe/openStripe'
import { stripeAmount } from '~/backend/functions/finance/stripe/stripeAmount'
import type { Backend } from '~/backend/server/backend'
import { service, type Sql } from '~/backend/server/database/database'
import { markOf } from '~/backend/server/links/marks'
import { runLater } from '~/backend/server/jobs/runLater'

export type WishLine = {
  item_id: string
  name: string
  quantity: number
  price: number
  total: number
  tax_rate: number | null
  minutes: number | null
}

/** What a guest ordered, as it was priced then. */
export type Wish = {
  type: string
  source: string
  table_id: string | null
  /** Its number, as it stands on its code. */
  table: string | null
  name: string
  phone: string
  email: string | null
  address: string | null
  postcode: string | null
  customer_id: string | null
  discount: number
  lines: WishLine[]
}

export type GuestOrder = {
  id: string
  workspace_id: string
  venue_id: string
  venue: string
  slug: string
  status: 'open' | 'placed' | 'over'
  version: number
  wish: Wish
  total: number
  currency: string
  /** Of this version. */
  priced_at: string
  payment_session: string | null
  payment_url: string | null
}

type Session = {
  id: string
  url: string | null
  status: 'open' | 'complete' | 'expired'
  payment_status: string
  payment_intent: string | null
}

const run = <T>({ database }: Backend, work: (sql: Sql) => Promise<T>) => database.transaction(service, work)

export async function readOrder(sql: Sql, id: string): Promise<GuestOrder | undefined> {
  const [order] = await sql.query<GuestOrder>(
    `select o.*, o.total::float8 as total, v.name as venue, v.slug from epos_guest_orders o join epos_venues v on v.id = o.venue_id where o.id = $1`,
    [id],
  )
  return order
}

/** The address of an order, which nobody can guess from its number. */
export const keyOf = ({ secrets }: Backend, id: string): string => markOf(secrets, 'guest order', id)

/** The provider takes at least half an hour. */
const patience = 32 * 60

/** Where an order is paid. The same version asked for twice has one payment. */
export async function openPayment(backend: Backend, order: GuestOrder): Promise<string | undefined> {
  if (order.payment_url) return order.payment_url
  const { id, version, workspace_id, currency, total, wish, venue, slug } = order
  const stripe = await openStripe(backend, workspace_id)
  await hearFromStripe(stripe, backend, workspace_id)
  const words = wish.lines.map(({ name, quantity }) => `${quantity} × ${name}`).join(', ')
  const session = await stripe.post<Session>(
    'checkout/sessions',
    {
      mode: 'payment',
      customer_email: wish.email ?? undefined,
      client_reference_id: id,
      metadata: { guest_order_id: id },
      success_url: `${backend.address}/order/${slug}/track/${keyOf(backend, id)}`,
      cancel_url: `${backend.address}/order/${slug}/checkout${wish.table ? `?table=${encodeURIComponent(wish.table)}` : ''}`,
      expires_at: Math.floor(new Date(order.priced_at).getTime() / 1000) + patience,
      line_items: [
        {
          quantity: 1,
          price_data: {
            currency: currency.toLowerCase(),
            unit_amount: stripeAmount(total, currency),
            product_data: { name: `${venue}: ${words}`.slice(0, 250) },
          },
        },
      ],
    },
    `${id} ${version}`,
  )
  const [known] = await run(backend, async (sql) => {
    await runLater(sql, 'settle-guest-order', { id }, { at: new Date(Date.now() + 35 * 60_000), key: id })
    return sql.query<{ payment_url: string | null }>(
      `update epos_guest_orders set payment_session = $3, payment_url = $4 where id = $1 and version = $2 and status = 'open' returning payment_url`,
      [id, version, session.id, session.url],
    )
  })
  return known?.payment_url ?? undefined
}

/**
 * Asks the provider how an order stands, and hands a paid one to the venue. With `isOver` one that nobody has paid can no
 * longer be, as when its guest changes it.
 */
export async function settleGuestOrder(
  backend: Backend,
  id: string,
  isOver = false,
): Promise<GuestOrder['status'] | undefined> {
  const order = await run(backend, (sql) => readOrder(sql, id))
  if (order?.status !== 'open') return order?.status
  if (order.payment_session) {
    const stripe = await openStripe(backend, order.workspace_id)
    const path = `checkout/sessions/${order.payment_session}`
    const session = await stripe.find<Session>(path)
    if (session?.payment_status === 'paid') {
      await run(backend, (sql) =>
        sql.query('select internal.place_guest_order($1, $2)', [id, session.payment_intent ?? session.id]),
      )
      return 'placed'
    }
    if (session?.status === 'open' && !isOver) return 'open'
    // What is complete and not paid yet, such as a transfer, is on its way.
    if (session?.status === 'complete' && !(await hasBounced(stripe, session.payment_intent))) return 'open'
    if (session?.status === 'open') await stripe.post(`${path}/expire`, {}, `${id} ${order.version}`)
  } else if (!isOver) return 'open'
  await run(backend, (sql) => sql.query('select internal.release_guest_order($1)', [id]))
  return 'over'
}
