import * as v from 'valibot'
import { takePayment } from '~/backend/functions/finance/stripe/stripeInvoice'
import { serviceJob } from '~/backend/server/jobs/job'

const paid = v.object({
  type: v.literal('invoice.paid'),
  data: v.object({
    object: v.object({
      id: v.string(),
      status: v.literal('paid'),
      currency: v.string(),
      total: v.number(),
      amount_paid: v.number(),
      hosted_invoice_url: v.nullable(v.string()),
    }),
  }),
})

/** Books an invoice that was paid at Stripe. */
export default serviceJob('stripe', paid, async ({ data }, { workspaceId, finish }) => {
  if (workspaceId) await finish((sql) => takePayment(sql, workspaceId, data.object))
})
