import * as v from 'valibot'
import { settleGuestOrder } from '~/backend/functions/retail/guests/orders'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { isFunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

/** A bank takes days for a transfer, and the call that tells of it can get lost. */
const asksAgainAfter = 6 * 3_600_000

/** Once the time for paying is over, the venue has the order or others may have the goods. */
export default job(v.object({ id: v.string() }), async ({ id }, { backend, finish }) => {
  try {
    if ((await settleGuestOrder(backend, id, true)) !== 'open') return
  } catch (error) {
    if (error instanceof ConnectionProblem && error.trouble === 'missing') {
      // Without a key nobody can pay any more.
      await finish((sql) => sql.query('select internal.release_guest_order($1)', [id]))
      return
    }
    // A key that is refused is connected again one day: until then nobody knows whether this was paid.
    if (!isFunctionProblem(error) || error.status >= 500) throw error
  }
  const at = new Date(Date.now() + asksAgainAfter)
  await finish((sql) => runLater(sql, 'settle-guest-order', { id }, { at, key: id }))
})
