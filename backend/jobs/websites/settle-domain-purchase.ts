import * as v from 'valibot'
import { settlePurchase } from '~/backend/functions/websites/domains/purchases'
import { job } from '~/backend/server/jobs/job'

/** Buys a domain whose payment arrived after its page was closed, and ends what nobody pays. */
export default job(v.object({ id: v.string() }), async ({ id }, { backend, finish }) => {
  const isWaiting = await settlePurchase(backend, id, true)
  if (!isWaiting) return
  await finish((sql) =>
    sql.query(`select internal.run_later('settle-domain-purchase', $1, now() + interval '5 minutes', $2)`, [
      JSON.stringify({ id }),
      id,
    ]),
  )
})
