import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { openStripeInvoice } from './stripe/stripeInvoice'

const id = v.pipe(v.string(), v.uuid())

/** Has Stripe take the money for an invoice. Called again it answers the same one. */
export default edgeFunction(async (call) => {
  const { invoiceId, workspaceId } = await readBody(call.request, v.object({ invoiceId: id, workspaceId: id }))
  const [may] = await call.asCaller((sql) =>
    sql.query(
      `select from invoices where id = $1 and workspace_id = $2
       and workspace_id in (select my_workspaces('sales', 'contribute') union select my_workspaces('finance', 'contribute'))`,
      [invoiceId, workspaceId],
    ),
  )
  if (!may) throw new FunctionProblem(403, 'You may not send this invoice')
  const { id: stripeInvoiceId, hosted_invoice_url: url } = await openStripeInvoice(call.backend, invoiceId)
  return { stripeInvoiceId, url }
})
