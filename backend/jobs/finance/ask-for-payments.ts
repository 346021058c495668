import { openStripe } from '~/backend/functions/finance/stripe/openStripe'
import { settle } from '~/backend/functions/finance/stripe/stripeInvoice'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Not always the same ones, where there are more than one round can ask for. */
const open = `
  select i.workspace_id, (array_agg(i.stripe_invoice_id order by random()))[:50] as ids
  from invoices i join workspace_integrations s on s.workspace_id = i.workspace_id and s.integration_type = 'stripe' and s.is_active
  where i.stripe_invoice_id is not null and i.status not in ('draft', 'paid', 'voided', 'cancelled') group by 1`

/** Asks Stripe for the invoices that are still open: it may not have been able to call, and each call can get lost. */
export default repeatedJob(10, async ({ asService, backend }) => {
  const workspaces = await asService((sql) => sql.query<{ workspace_id: string; ids: string[] }>(open))
  for (const { workspace_id, ids } of workspaces) {
    try {
      // oxlint-disable-next-line no-await-in-loop -- one workspace after the other is gentle enough
      const stripe = await openStripe(backend, workspace_id)
      // oxlint-disable-next-line no-await-in-loop
      for (const id of ids) await settle(stripe, backend, workspace_id, id)
    } catch (error) {
      // The key may be gone, or one invoice: the others have their turn all the same.
      if (!(error instanceof FunctionProblem)) throw error
    }
  }
})
