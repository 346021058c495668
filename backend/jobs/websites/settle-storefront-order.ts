import * as v from 'valibot'
import { settleOrder } from '~/backend/functions/websites/sites/orders'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { job } from '~/backend/server/jobs/job'

/** Once the time for paying is over, an order is paid or its goods are back on the shelf. */
export default job(v.object({ id: v.string() }), async ({ id }, { backend, finish }) => {
  try {
    await settleOrder(backend, id, true)
  } catch (error) {
    // Without a key nobody can pay any more.
    if (!(error instanceof ConnectionProblem && error.trouble === 'missing')) throw error
    await finish((sql) => sql.query('select internal.release_storefront_order($1)', [id]))
  }
})
