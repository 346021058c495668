import { settlingJob } from '~/backend/functions/finance/stripe/settlingJob'
import { settleOrder } from '~/backend/functions/websites/sites/orders'

export default settlingJob({
  name: 'settle-storefront-order',
  settle: async (backend, id) => (await settleOrder(backend, id, true))?.status === 'pending',
  release: 'select internal.release_storefront_order($1)',
})
