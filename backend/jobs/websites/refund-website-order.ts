import * as v from 'valibot'
import { refundOrder, type StorefrontOrder } from '~/backend/functions/websites/sites/orders'
import { isFunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'
import { centsOf } from '~/packages/core/storefront/taxesIn'

type Ended = StorefrontOrder & { unsent: StorefrontOrder['items'] }

/** Gives back what was paid for a cancelled order, or for what was not sent of a closed one. Where the card service refuses, whoever runs the shop has to do it. */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, backend, finish }) => {
  const [order] = await asService((sql) =>
    sql.query<Ended>(
      `select o.*, internal.unsent_items(id) as unsent from storefront_orders o where id = $1 and status in ('cancelled', 'sent')`,
      [id],
    ),
  )
  if (!order) return
  const isWhole = order.status === 'cancelled'
  const cents = isWhole ? order.total_cents : centsOf(order.unsent)
  const isBack = await refundOrder(backend, order, cents).then(
    () => true,
    (error: unknown) => {
      // No other try changes a refusal.
      if (isFunctionProblem(error) && error.status < 500) return false
      throw error
    },
  )
  await finish(async (sql) => {
    if (isBack) {
      const leavesBooks = isWhole ? 'unpost_site_order' : 'post_unsent_items'
      if (cents > 0) await sql.query(`select internal.${leavesBooks}($1)`, [id])
      await sql.query(`select internal.run_later('thank-buyer', $1, now(), $2)`, [
        JSON.stringify({ id, about: isWhole ? 'cancelled' : 'part' }),
        `cancelled ${id}`,
      ])
      return
    }
    await sql.query('select internal.tell_of_unpaid_refund($1)', [id])
  })
})
