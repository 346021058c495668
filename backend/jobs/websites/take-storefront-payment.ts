import * as v from 'valibot'
import { settleOrder } from '~/backend/functions/websites/sites/orders'
import { serviceJob } from '~/backend/server/jobs/job'

const told = v.object({
  type: v.picklist([
    'checkout.session.completed',
    'checkout.session.expired',
    'checkout.session.async_payment_succeeded',
    'checkout.session.async_payment_failed',
  ]),
  data: v.object({ object: v.object({ metadata: v.object({ storefront_order_id: v.pipe(v.string(), v.uuid()) }) }) }),
})

/** An order that somebody has paid while their page was closed. The provider is asked: what is told may be old. */
export default serviceJob('stripe', told, async ({ data }, { backend }) => {
  await settleOrder(backend, data.object.metadata.storefront_order_id)
})
