/*
 * Settles one guest order by its id and names the SQL that releases it, within a settling job.
 */
import { settlingJob } from '~/backend/functions/finance/stripe/settlingJob'
import { settleGuestOrder } from '~/backend/functions/retail/guests/orders'

export default settlingJob({
  name: 'settle-guest-order',
  settle: async (backend, id) => (await settleGuestOrder(backend, id, true)) === 'open',
  release: 'select internal.release_guest_order($1)',
})
