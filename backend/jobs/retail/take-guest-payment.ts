import * as v from 'valibot'
import { settleGuestOrder } from '~/backend/functions/retail/guests/orders'
import { serviceJob } from '~/backend/server/jobs/job'

const told = v.object({
  type: v.picklist([
    'checkout.session.completed',
    'checkout.session.expired',
    'checkout.session.async_payment_succeeded',
    'checkout.session.async_payment_failed',
  ]),
  data: v.object({ object: v.object({ metadata: v.object({ guest_order_id: v.pipe(v.string(), v.uuid()) }) }) }),
})

/** An order that a guest has paid while their page was closed. The provider is asked: what is told may be old. */
export default serviceJob('stripe', told, async ({ data }, { backend }) => {
  await settleGuestOrder(backend, data.object.metadata.guest_order_id)
})
