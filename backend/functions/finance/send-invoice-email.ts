import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sendInvoice } from './sending/sendInvoice'

const body = v.object({
  invoiceId: v.pipe(v.string(), v.uuid()),
  to: v.optional(v.pipe(v.array(v.pipe(v.string(), v.trim(), v.email())), v.minLength(1), v.maxLength(20))),
  subject: v.optional(v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(300))),
  message: v.optional(v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(20_000))),
})

/** Sends an invoice to its customer, for whoever sells or keeps the books. */
export default edgeFunction(async (call) => {
  const { invoiceId, ...written } = await readBody(call.request, body)
  const [may] = await call.asCaller((sql) =>
    sql.query(
      `select from invoices where id = $1
       and workspace_id in (select my_workspaces('sales', 'contribute') union select my_workspaces('finance', 'contribute'))`,
      [invoiceId],
    ),
  )
  if (!may) throw new FunctionProblem(403, 'You may not send this invoice')
  return { email: await call.asService((sql) => sendInvoice(sql, call.backend, invoiceId, written)) }
})
