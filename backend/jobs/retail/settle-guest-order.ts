import * as v from 'valibot'
import { settleGuestOrder } from '~/backend/functions/retail/guests/orders'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { job } from '~/backend/server/jobs/job'

/** Once the time for paying is over, the venue has the order or others may have the goods. */
export default job(v.object({ id: v.string() }), async ({ id }, { backend, finish }) => {
  try {
    await settleGuestOrder(backend, id, true)
  } catch (error) {
    // Without a key nobody can pay any more.
    if (!(error instanceof ConnectionProblem && error.trouble === 'missing')) throw error
    await finish((sql) => sql.query('select internal.release_guest_order($1)', [id]))
  }
})
