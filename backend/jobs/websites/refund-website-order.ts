import * as v from 'valibot'
import { refundOrder, type StorefrontOrder } from '~/backend/functions/websites/sites/orders'
import { isFunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'

/** Gives back what was paid for a cancelled order. Where the card service refuses, whoever runs the shop has to do it. */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, backend, finish }) => {
  const [order] = await asService((sql) =>
    sql.query<StorefrontOrder>(`select * from storefront_orders where id = $1 and status = 'cancelled'`, [id]),
  )
  if (!order) return
  const isBack = await refundOrder(backend, order).then(
    () => true,
    (error: unknown) => {
      // No other try changes a refusal.
      if (isFunctionProblem(error) && error.status < 500) return false
      throw error
    },
  )
  await finish(async (sql) => {
    if (isBack) {
      await sql.query('select internal.unpost_site_order($1)', [id])
      await sql.query(`select internal.run_later('thank-buyer', $1, now(), $2)`, [
        JSON.stringify({ id, about: 'cancelled' }),
        `cancelled ${id}`,
      ])
      return
    }
    await sql.query('select internal.tell_of_unpaid_refund($1)', [id])
  })
})
