import * as v from 'valibot'
import { openStripe } from '~/backend/functions/finance/stripe/openStripe'
import { endStripeInvoice, settle } from '~/backend/functions/finance/stripe/stripeInvoice'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { job } from '~/backend/server/jobs/job'

/** What was paid in another way, voided, deleted or credited must not be paid by card any more. Whoever still pays gets a new one. */
export default job(
  v.object({ workspace_id: v.string(), stripe_invoice_id: v.string() }),
  async ({ workspace_id, stripe_invoice_id }, { backend }) => {
    try {
      const stripe = await openStripe(backend, workspace_id)
      const invoice = await settle(stripe, backend, workspace_id, stripe_invoice_id)
      if (invoice) await endStripeInvoice(stripe, invoice)
    } catch (error) {
      // Without a key nobody can do it from here.
      if (!(error instanceof ConnectionProblem && error.trouble === 'missing')) throw error
    }
  },
)
