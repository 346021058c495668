import * as v from 'valibot'
import { openStripe } from '~/backend/functions/finance/stripe/openStripe'
import { endStripeInvoice, type StripeInvoice } from '~/backend/functions/finance/stripe/stripeInvoice'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { job } from '~/backend/server/jobs/job'

/** An invoice that was paid in another way, voided or deleted must not be paid again by card. */
export default job(
  v.object({ workspace_id: v.string(), stripe_invoice_id: v.string() }),
  async ({ workspace_id, stripe_invoice_id }, { backend }) => {
    try {
      const stripe = await openStripe(backend, workspace_id)
      await endStripeInvoice(stripe, await stripe.get<StripeInvoice>(`invoices/${stripe_invoice_id}`))
    } catch (error) {
      // Without a key nobody can do it from here.
      if (!(error instanceof ConnectionProblem && error.trouble === 'missing')) throw error
    }
  },
)
